/*
 * Turns the state of a games list into its elements: a style, then either one line of text when no
 * match is left, or the heads and a kv-player-match for each match. The choice and order of the
 * matches come from selected(), and each match is then paired by id with what the player did in
 * it. In cycling a row also gets the sums that stageRanks() draws from the same records.
 */
import { $, type Child } from "../../lib/template";
import type { RealMatch } from "../../models/real-match";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import { sportRelevancy } from "../../services/sport-relevancy";
import type { PlayerGames } from "./player-games";
import { selected, stageRanks } from "./selection";
import css from "./style.css?inline";

/**
 * The same order as the cells that finishes() in stage-line.ts puts out; change both together, or
 * the figures stand below the wrong heads.
 */
const finishes = [
	"stage_finish",
	"sprint_finish",
	"shirt_won",
	"teammate_won",
	"climbs_finish",
];

/** The heads above the stages of a tour; those to come have nothing but a name. */
function heads({ realTeamMembership, season, t, type }: PlayerGames): Child {
	const isHistory = type === "history";
	// A manager's rows leave out the finishes too, so these heads would have nothing below them.
	const hasFinishes =
		season?.sport === "cycling" && realTeamMembership?.position !== "manager";
	return $("header", { class: "columns" }, [
		$("span", { class: "name" }, [t("stage")]),
		isHistory &&
			hasFinishes &&
			finishes.map((name) =>
				$("span", { key: name, class: "finish" }, [t(name)]),
			),
		isHistory && $("span", { class: "points" }, [t("total")]),
	]);
}

function row(
	{ realPlayerMatchStats, realTeamMembership }: PlayerGames,
	sport: string | undefined,
	match: RealMatch,
	record: RealPlayerMatchStat | undefined,
): Child {
	return $("kv-player-match", {
		key: match,
		match,
		membership: realTeamMembership,
		"match-stats": record,
		"[stageranks]":
			sport === "cycling"
				? stageRanks(realPlayerMatchStats, match.gameweek)
				: undefined,
	});
}

export default (list: PlayerGames) => {
	const { limit, realMatches, realTeamMembership, season, t, type } = list;
	const style = $("style", {}, [css]);
	const sport = season?.sport;
	const position = realTeamMembership?.position;
	const matches = selected(realMatches, { type, limit, sport, position });
	if (matches.length === 0)
		return [
			style,
			$("p", {}, [t(type === "fixtures" ? "no_stats_history" : "no_stats")]),
		];
	// Keyed by match, so a row finds its record without a search; if two records share a match,
	// the later one wins.
	const records = new Map(
		list.realPlayerMatchStats.map((record) => [record.realMatchId, record]),
	);
	return [
		style,
		sportRelevancy(sport).hasStages && heads(list),
		$("div", { class: ["matches", sport] }, [
			matches.map((match) => row(list, sport, match, records.get(match.id))),
		]),
	];
};
