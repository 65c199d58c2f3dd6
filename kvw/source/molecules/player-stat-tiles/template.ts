/*
 * Draws a player's season as a list of tiles. The totals decide whether there is anything to tell,
 * tilesFor picks the names, and tileValue reads the figure for each, while the label is the text
 * under the name in snake case.
 */
import { $ } from "../../lib/template";
import { snakeCase } from "../../lib/util";
import type { PlayerStatTiles } from "./player-stat-tiles";
import css from "./style.css?inline";
import { isManager, tilesFor } from "./tiles";
import { tileValue } from "./values";

const COLUMNS = 4;

const tile = (name: string, label: string, value: string | number) =>
	$(
		"div",
		{ key: name, class: { total: name === "totalPoints", none: !value } },
		[$("dt", {}, [label]), $("dd", {}, [value])],
	);

/** Completes the last line of the grid. */
const blank = () =>
	$("div", { class: "blank", "aria-hidden": "true" }, [$("dt"), $("dd")]);

export default (element: PlayerStatTiles) => {
	const { realTeamMembership, season, t, totals } = element;
	const style = $("style", {}, [css]);
	// This also shows while the request is still running, as there are no totals until it is
	// answered.
	if (!totals) return [style, $("p", {}, [t("no_stats")])];
	const gameType = season?.gameType;
	const names = tilesFor(gameType, realTeamMembership);
	const isFilled =
		gameType !== "cycling_vm" && !isManager(gameType, realTeamMembership);
	// The mask gives what is lacking to a multiple of four, which works because COLUMNS is a power
	// of two: 11 names give 1 blank, 6 give 2, 12 none.
	const missing = isFilled ? -names.length & (COLUMNS - 1) : 0;
	return [
		style,
		$("dl", { class: gameType }, [
			names.map((name) =>
				tile(name, t(snakeCase(name)), tileValue(totals, name, gameType, t)),
			),
			Array.from({ length: missing }, blank),
		]),
	];
};
