/*
 * Shows the statistics table for one side of a football match and for a round of golf. The squad
 * is turned into records of the duel when the module loads. Each example then gives its match a
 * load that answers with the match's own records, and builds a table on it.
 */
import { golfRound } from "../../kvw/source/lib/testing/golf";
import { match } from "../../kvw/source/lib/testing/match";
import { played } from "../../kvw/source/lib/testing/match-stats";
import type { RealMatch } from "../../kvw/source/models/real-match";
import playerStatsTable from "../../kvw/source/organisms/player-stats-table/player-stats-table";
import type { Control } from "../control";

const duel = match("football", {
	teams: ["Wexham Rovers", "Pinara"],
	status: "live",
});
/**
 * With `as const` the positions and statuses keep their literal types on the way to played.
 */
const squad = [
	["Bassombo", "goalkeeper", "playing", { keeper_save: 4, clean_sheet: 1 }],
	["van den Hoogenband", "defender", "finished", { own_goal: 1 }],
	["Marín", "midfielder", "awaiting_confirmation", { assist: 2, impact: 1 }],
	["Lombandri", "forward", "playing", { goal: 3, yellow_card: 1 }],
	["Salombo", "forward", "bench", {}],
] as const;
// Points follow the number of kinds, not their counts: the goalkeeper has two kinds and gets 6
// despite four saves. The empty stats of the bench give 0.
for (const [name, position, status, stats] of squad)
	played(duel, {
		name,
		position,
		status,
		stats,
		minutesPlayed: status === "bench" ? 0 : 71,
		totalPoints: 3 * Object.keys(stats).length,
	});

/** The kit has no server. */
function table(realMatch: RealMatch, fields: object = {}) {
	// Read when an example is called, by which time the loop above has filled the duel.
	const { realPlayerMatchStats, season } = realMatch;
	const load = async () => ({ realMatch, realPlayerMatchStats });
	Object.assign(realMatch, { load });
	return playerStatsTable({ match: realMatch, season, ...fields });
}

export default {
	title: "Match statistics",
	examples: {
		"One side of a duel": () => table(duel, { side: "home" }),
		"A round of golf": () => table(golfRound(30)),
	},
} satisfies Control;
