/*
 * Puts together the styles and one body: the failure notice or a loader until the answer for the
 * current match is there, and from then on the players under a title.
 */
import { $ } from "../../lib/template";
import type { RealMatch } from "../../models/real-match";
import screen from "../../services/page/screen";
import { matchFailure } from "../../services/tournaments/match-parts";
import { accordions } from "./accordions";
import { teamOf } from "./filter";
import type { PlayerStatsTable } from "./player-stats-table";
import css from "./style.css?inline";
import { table } from "./table";

/**
 * A side goes before a position: with both set, the title is the team's name, or empty where no
 * team is found.
 */
function title({ position, side, t }: PlayerStatsTable, match: RealMatch) {
	if (side) return teamOf(match, side)?.name ?? "";
	return position ? t(`${position}_header`) : t(match.descriptor, match);
}

export default (element: PlayerStatsTable) => {
	const { loading, match, realMatch } = element;
	const style = $("style", {}, [css]);
	// Until its own answer is there, a new match must not show the players of the one before.
	if (!realMatch || realMatch !== match)
		return [
			style,
			loading.state === "failed"
				? matchFailure(element, "players_failed")
				: $("kv-loader"),
		];
	const draw = screen.isDevice ? accordions : table;
	return [style, draw(element, realMatch, title(element, realMatch))];
};
