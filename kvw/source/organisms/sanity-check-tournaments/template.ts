/*
 * Draws the list of tournaments with doubtful prizes, and beside it the chosen one. The columns
 * are built anew at each draw, since their cells and buttons refer to the component. Presses call
 * its methods, which load a list or send a verdict; the next draw reads the outcome from the
 * component and its tasks.
 */
import "../../atoms/button/button";
import { $, type VNode } from "../../lib/template";
import type { Tournament } from "../../models/tournament";
import "../../molecules/tournament-flag/tournament-flag";
import { show, taskFailure } from "../../services/loading/task";
import {
	type Column,
	closeLook,
	nameOf,
	seasonStrip,
	settlementTable,
} from "../../services/tournaments/settlement-parts";
import type { SanityCheckTournaments } from "./sanity-check-tournaments";
import css from "./style.css?inline";

/**
 * Both buttons of a row hang on the tournament's one `$isSubmitting` flag, so while one verdict is
 * being sent the other is disabled too. The label adds the tournament's name because the visible
 * text is the same in each row.
 */
const verdict = (
	{ t }: SanityCheckTournaments,
	tournament: Tournament,
	name: "redistribute" | "ignore",
	send: () => unknown,
): VNode =>
	$(
		"kv-button",
		{
			class: "small",
			accent: name === "redistribute",
			bordered: name === "ignore",
			warning: name === "ignore",
			disabled: tournament.$isSubmitting,
			"aria-label": `${t(name)}: ${tournament.name}`,
			"(click)": send,
		},
		[t(name)],
	);

/**
 * The browser test finds the buttons by the names "action" and "ignore", so they can't be renamed
 * here alone.
 */
function columnsOf(check: SanityCheckTournaments): Column[] {
	const { t } = check;
	return [
		{
			name: "name",
			title: t("name"),
			content: (tournament) => [
				$("kv-tournament-flag", { tournament }),
				nameOf(check, tournament),
			],
		},
		{ name: "id", title: t("id"), content: ({ id }) => id },
		{
			name: "teams",
			title: t("fantasy_teams_count"),
			content: ({ fantasyTeamsCount }) => fantasyTeamsCount,
		},
		{
			name: "action",
			title: t("redistribute"),
			content: (one) =>
				verdict(check, one, "redistribute", () => check.redistribute(one)),
		},
		{
			name: "ignore",
			content: (one) => verdict(check, one, "ignore", () => check.ignore(one)),
		},
	];
}

export default (check: SanityCheckTournaments) => {
	// `isWaiting` is set only while all seasons are loaded; a list for one season loads without
	// that line of text.
	const { isWaiting, kvwConfig, list, seasons, t } = check;
	return [
		$("style", {}, [css]),
		$("section", { class: "list" }, [
			$("kv-button", { bordered: true, "(click)": () => check.showAll() }, [
				t("show_all"),
			]),
			seasonStrip(check, undefined, (season) => check.chooseSeason(season)),
			taskFailure(seasons),
			isWaiting &&
				$("p", { class: "soft", role: "status" }, ["Please wait..."]),
			show(list, () => settlementTable(check, list.state, columnsOf(check))),
		]),
		closeLook(check, list.state === "loaded", {
			financial: kvwConfig.currency,
		}),
	];
};
