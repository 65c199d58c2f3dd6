/*
 * Turns a match's events into a table with a row for each team and a column for each event that
 * has a team, in order of time. The head and the rows are given the same columns array, which
 * keeps their cells aligned. While there are no events, a loader or the failure message follows,
 * and the teams may already stand above it.
 */
import type { SportName } from "../../../../kelvane-rules";
import { $ } from "../../lib/template";
import { sum } from "../../lib/util";
import type { RealMatch } from "../../models/real-match";
import type { RealMatchEvent } from "../../models/real-match-event";
import type { RealTeam } from "../../models/real-team";
import { matchFailure } from "../../services/tournaments/match-parts";
import type { Scoreboard } from "./scoreboard";
import css from "./style.css?inline";

/** Which event ends a sport's sheet, and from which minute on the columns are no ends. */
const finals: {
	readonly [S in SportName]?: { statName: string; minute: number };
} = { curling: { statName: "team_victory", minute: 100 } };

const finalOf = ({ sport }: RealMatch) => (sport ? finals[sport] : undefined);

/**
 * A time that can't be parsed counts as 0 and sorts first; NaN would leave the order undefined.
 */
const time = ({ eventTime }: RealMatchEvent) => Date.parse(eventTime) || 0;

function head(
	{ isDevice, t }: Scoreboard,
	match: RealMatch,
	columns: readonly RealMatchEvent[],
) {
	// A sport without a final event has no last minute, so each column shows its number. In
	// curling, 8 stays 8 and 100 becomes the final heading.
	const { minute: last = Number.POSITIVE_INFINITY } = finalOf(match) ?? {};
	return $("kv-row", { class: "head", role: "row" }, [
		$("kv-col", { class: "sheet", role: "columnheader" }, [
			isDevice ? "#" : t("sheet"),
		]),
		columns.map(({ id, minute }) =>
			$("kv-col", { key: id, role: "columnheader" }, [
				minute < last ? minute : t("final"),
			]),
		),
	]);
}

function row(
	match: RealMatch,
	team: RealTeam,
	columns: readonly RealMatchEvent[],
) {
	const own = columns.filter(({ realTeamId }) => realTeamId === team.id);
	const final = finalOf(match)?.statName;
	// In the final column each team gets the sum of its own events, whichever team that event
	// belongs to. In other columns a team without the event gets 0.
	const shown = (event: RealMatchEvent) => {
		if (event.statName === final) return sum(own, "subType");
		return own.includes(event) ? event.subType : 0;
	};
	return $("kv-row", { key: team.id, role: "row" }, [
		$("kv-col", { class: "team", role: "rowheader" }, [
			$("img", { src: team.icon, alt: "", draggable: "false" }),
			$("span", {}, [team.name]),
		]),
		columns.map((event) => {
			const points = shown(event);
			return $("kv-col", { key: event.id, role: "cell" }, [
				$("span", { class: [event.statName, !points && "nothing"] }, [points]),
			]);
		}),
	]);
}

export default (board: Scoreboard) => {
	const { loading, match, realMatchEvents } = board;
	// filter makes a new array, so sorting leaves the board's own events in their order.
	const columns = (realMatchEvents ?? [])
		.filter(({ realTeam }) => realTeam)
		.sort((a, b) => time(a) - time(b));
	return [
		$("style", {}, [css]),
		match?.realTeams &&
			$("kv-table", { role: "table" }, [
				head(board, match, columns),
				match.realTeams.map((team) => row(match, team, columns)),
			]),
		!realMatchEvents &&
			(loading.state === "failed" ? matchFailure(board) : $("kv-loader")),
	];
};
