/*
 * Builds the virtual nodes of the related-teams dialog from the component's present state. The
 * default function puts a heading above either a loader or a table of gameweeks, and two answers
 * below. It changes no state itself: presses go back to the component through its toggle, decline
 * and apply methods, and the name cell emits its own event.
 */
import { $, type VNode } from "../../lib/template";
import type { Gameweek } from "../../models/gameweek";
import { dialogCross } from "../../services/overlays/dialog-cross";
import { offered } from "../related-tournaments/offered";
import type { RelatedTeams } from "./related-teams";
import css from "./style.css?inline";

/**
 * Each entry is at once the class, the data-order and the text key of a column title. The cells in
 * row() stand in this same order and must move along with it.
 */
const COLUMNS = ["name", "penalty", "fantasy_teams_count", "add"];

function row(offer: RelatedTeams, sibling: Gameweek): VNode {
	const { isSubmitting, selected, t } = offer;
	const { tournament } = sibling;
	// Without a tournament, or without a count, the cell shows 0. A count of 3 shows as "3/10"
	// when the maximum is 10, and as 3 when there is none.
	const { fantasyTeamsCount = 0, maxFantasyTeams } = tournament ?? {};
	const penalty = offer.penaltyOf(sibling);
	return $("kv-row", { key: sibling, role: "row" }, [
		offered(offer, tournament),
		$(
			"kv-col",
			{
				class: ["penalty", penalty ? "negative" : "free"],
				role: "cell",
				header: t("penalty"),
			},
			[penalty],
		),
		$(
			"kv-col",
			{
				class: "fantasy_teams_count",
				role: "cell",
				header: t("fantasy_teams_count"),
			},
			[
				maxFantasyTeams
					? `${fantasyTeamsCount}/${maxFantasyTeams}`
					: fantasyTeamsCount,
			],
		),
		$("kv-col", { class: "add hide-label", role: "cell", header: t("add") }, [
			$("kv-toggle", {
				"aria-label": tournament?.name,
				disabled: isSubmitting,
				"[checked]": selected.includes(sibling),
				"(toggle)": () => offer.toggle(sibling),
			}),
		]),
	]);
}

/**
 * The differing keys keep the two titles apart as elements, since one is filled through innerHTML
 * and the other by a child node.
 */
const heading = ({ gameweeks, t }: RelatedTeams): VNode =>
	$("div", { class: "dialog-head" }, [
		gameweeks?.length
			? $(
					"h2",
					{
						key: "found",
						class: "title",
						"[innerHTML]": t.html("header", { count: gameweeks.length }),
					},
					[],
				)
			: $("h2", { key: "awaited", class: "title" }, [t("title")]),
		dialogCross(t),
	]);

/**
 * The list comes as its own parameter because the caller has already made sure that it isn't
 * empty.
 */
const choice = (offer: RelatedTeams, gameweeks: readonly Gameweek[]) => [
	$("kv-transfer-preview", { free: 0, penalty: -1 }),
	$("kv-table", { role: "table" }, [
		$(
			"header",
			{ role: "row" },
			COLUMNS.map((name) =>
				$("kv-col", { class: name, role: "columnheader", "data-order": name }, [
					offer.t(name),
				]),
			),
		),
		gameweeks.map((sibling) => row(offer, sibling)),
	]),
];

const apply = (offer: RelatedTeams): VNode => {
	const { isSubmitting, selected, t } = offer;
	return $(
		"kv-button",
		{
			class: "apply",
			accent: true,
			disabled: isSubmitting || !selected.length,
			loading: isSubmitting,
			"(click)": () => offer.apply(),
		},
		[isSubmitting ? t("submitting") : t("apply", { count: selected.length })],
	);
};

export default (offer: RelatedTeams) => {
	const { gameweek, gameweeks, isSubmitting, t } = offer;
	const style = $("style", {}, [css]);
	// Without a gameweek there is nothing to decide on, so not even the heading or the answers
	// appear.
	if (!gameweek) return [style];
	return [
		style,
		heading(offer),
		gameweeks?.length
			? choice(offer, gameweeks)
			: $("kv-loader", { class: "wait" }),
		$("footer", { class: "answers" }, [
			$(
				"kv-button",
				{
					class: "nothanks",
					transparent: true,
					bordered: true,
					disabled: isSubmitting,
					"(click)": () => offer.decline(),
				},
				[t("nothanks")],
			),
			apply(offer),
		]),
	];
};
