/*
 * Lays out the dialog: a header with title, price chips and tabs, the content of the selected tab,
 * and a footer with one button. Clicks on tabs, chips and rounds write to the properties of the
 * component, from which the next render is made. The footer hands its click to goOn, which chooses
 * the event to fire by itself, so label and event are decided in two places that must be kept in
 * step.
 */
import { $, type Child } from "../../lib/template";
import type { Tournament } from "../../models/tournament";
import { dialogCross } from "../../services/overlays/dialog-cross";
import { sumText } from "../../services/texts/money";
import { rounds } from "../tournament-matches/rounds";
import { noticeOf } from "../tournament-status/notice";
import { seatText } from "./seat";
import css from "./style.css?inline";
import type { TournamentPreview } from "./tournament-preview";

const price = ({ t }: TournamentPreview, { cost }: Tournament): string =>
	sumText(t, cost);

/**
 * An absent or unknown tab falls through to the overview.
 */
function content(preview: TournamentPreview, tournament: Tournament): Child {
	switch (preview.tab) {
		case "fixtures":
			// With a least of 1 even a single round gets its chooser, which the default of 2 would
			// leave out. No handler for loaded is needed, as the component sets the round after
			// its own load.
			return rounds({
				tournament,
				round: preview.round,
				least: 1,
				choose: (round) => {
					preview.round = round;
				},
			});
		case "entries":
			return $("kv-participants", { tournament });
		case "prizes":
			return tournament.prizes?.length
				? $("kv-prizes", { tournament })
				: $("kv-prize-distribution", { tournament, "table-head": true });
		case "rules":
			return $("kv-rules", { tournament });
		case "scoring":
			return $("div", { class: "scoring" }, [
				$("kv-sport-rules-predictions", {
					// The rules may come later than the tournament.
					key: tournament.predictionRules.length,
					tournament,
				}),
			]);
		default:
			return $("kv-dashboard-tournament-info", { tournament });
	}
}

function chips(preview: TournamentPreview) {
	const { t, tournament, tournaments } = preview;
	// With fewer than two tournaments there is nothing to switch between.
	if (tournaments.length < 2) return false;
	return $(
		"div",
		{ class: "chips", role: "radiogroup" },
		tournaments.map((one) =>
			$(
				"kv-chip",
				{
					key: one.id,
					type: "radio",
					checked: one === tournament,
					"(toggle)": () => {
						// The same object must come back here, because the checked chip is found
						// by identity and not by id.
						preview.tournament = one;
					},
				},
				[one.cost ? price(preview, one) : t("free")],
			),
		),
	);
}

function header(preview: TournamentPreview, tournament: Tournament) {
	const { t, tab, tabs } = preview;
	// An absent tab becomes an empty text, which is no tab's name, so the first tab is marked.
	const active = tabs.includes(tab ?? "") ? tab : tabs[0];
	const notice = noticeOf(tournament);
	const seat = seatText(tournament, t);
	return $("header", {}, [
		$("div", { class: "dialog-head" }, [
			$("kv-tournament-flag", { tournament }),
			$("div", { class: "names" }, [
				$("h2", { class: "title" }, [tournament.name]),
				seat && $("p", { class: "seat" }, [seat]),
			]),
			notice && $("span", { class: "notice" }, [t(notice)]),
			dialogCross(t),
		]),
		chips(preview),
		$(
			"kv-tabs",
			{},
			tabs.map((name) =>
				$(
					"kv-tab",
					{
						key: name,
						active: name === active,
						"(click)": () => {
							preview.tab = name;
						},
					},
					[t(name)],
				),
			),
		),
	]);
}

function button(preview: TournamentPreview, tournament: Tournament) {
	const { canParticipate, isAdmin, t } = preview;
	// This is false for administrators, who therefore reach the labels below.
	if (canParticipate)
		return $("kv-button", { accent: true, bloat: true }, [
			`${t("participate")} (${price(preview, tournament)})`,
		]);
	// The status changes the label alone: a press by an administrator fires edit:tournament either
	// way.
	const canEdit = isAdmin && tournament.status === "waiting";
	// Who can edit sees an icon only if there is a password; with "view" the icon always shows.
	const icon = canEdit
		? tournament.passwordProtected && "ui--security"
		: "ui--visibility";
	return $("kv-button", { primary: true, bloat: true }, [
		icon && $("kv-icon", { name: icon }),
		t(canEdit ? "edit" : "view"),
	]);
}

export default (preview: TournamentPreview) => {
	const { tournament } = preview;
	const style = $("style", {}, [css]);
	if (!tournament) return [style];
	return [
		style,
		header(preview, tournament),
		$("section", { class: preview.tab }, [content(preview, tournament)]),
		!preview.hideBottomBtn &&
			$("footer", { "(click)": () => preview.goOn() }, [
				button(preview, tournament),
			]),
	];
};
