import { $, type VNode } from "../../lib/template";
import type { Gameweek } from "../../models/gameweek";
import { offered } from "../related-tournaments/offered";
import type { RelatedTeams } from "./related-teams";
import css from "./style.css?inline";

const COLUMNS = ["name", "penalty", "fantasy_teams_count", "add"];

function row(offer: RelatedTeams, sibling: Gameweek): VNode {
	const { selected, t } = offer;
	const { tournament } = sibling;
	const { fantasyTeamsCount = 0, maxFantasyTeams } = tournament ?? {};
	const penalty = offer.penaltyOf(sibling);
	return $("kv-row", { key: sibling }, [
		offered(offer, tournament),
		$(
			"kv-col",
			{
				class: ["penalty", penalty ? "negative" : "free"],
				header: t("penalty"),
			},
			[penalty],
		),
		$(
			"kv-col",
			{ class: "fantasy_teams_count", header: t("fantasy_teams_count") },
			[
				maxFantasyTeams
					? `${fantasyTeamsCount}/${maxFantasyTeams}`
					: fantasyTeamsCount,
			],
		),
		$("kv-col", { class: "add hide-label", header: t("add") }, [
			$("kv-toggle", {
				"aria-label": tournament?.name,
				"[checked]": selected.includes(sibling),
				"(toggle)": () => offer.toggle(sibling),
			}),
		]),
	]);
}

export default (offer: RelatedTeams) => {
	const { gameweek, gameweeks, selected, t } = offer;
	const style = $("style", {}, [css]);
	if (!gameweek || !gameweeks?.length) return [style];
	const isSubmitting = Boolean(gameweek.$isSubmitting);
	return [
		style,
		$(
			"h2",
			{
				class: "title",
				"[innerHTML]": t.html("header", { count: gameweeks.length }),
			},
			[],
		),
		$("kv-transfer-preview", { free: 0, penalty: -1 }),
		$("kv-table", {}, [
			$(
				"header",
				{},
				COLUMNS.map((name) =>
					$("kv-col", { class: name, "data-order": name }, [t(name)]),
				),
			),
			gameweeks.map((sibling) => row(offer, sibling)),
		]),
		$("footer", { class: "answers" }, [
			$(
				"kv-button",
				{
					class: "nothanks",
					transparent: true,
					bordered: true,
					"(click)": () => offer.decline(),
				},
				[t("nothanks")],
			),
			$(
				"kv-button",
				{
					class: "apply",
					accent: true,
					disabled: isSubmitting || !selected.length,
					loading: isSubmitting,
					"(click)": () => offer.apply(),
				},
				[
					isSubmitting
						? t("submitting")
						: t("apply", { count: selected.length }),
				],
			),
		]),
	];
};
