/*
 * Shows the list of a player's points for a goalkeeper, a cyclist and a substitute. Their records
 * are made once when the module loads, and each call of an example puts a new list into a column
 * of 340.
 */
import { match } from "../../kvw/source/lib/testing/match";
import { played } from "../../kvw/source/lib/testing/match-stats";
import playerStats from "../../kvw/source/molecules/player-stats/player-stats";
import { column } from "../column";
import type { Control } from "../control";

const football = match("football", { teams: ["Wexham Rovers", "Pinara"] });
const keeper = played(football, {
	position: "goalkeeper",
	stats: {
		playtime1: 1,
		playtime60: 1,
		keeper_save: 7,
		conceded_goal: 2,
		yellow_card: 1,
		own_goal: 1,
		impact: -1,
	},
});
/**
 * The sport belongs to the match, so the cyclist needs a match of his own.
 */
const leader = played(match("cycling", { details: {} }), {
	position: "climber",
	stats: { rank: 3, rank3: 1, top49: 1, finished: 1, yellow_shirt: 1 },
});
/**
 * Shares the football match with the goalkeeper, but with no minutes and no stats passed.
 */
const substitute = played(football, { status: "bench", minutesPlayed: 0 });

const list = (fields: object) => () => column(340, playerStats(fields));

export default {
	title: "A player's points in a match",
	examples: {
		"A goalkeeper as captain": list({ stats: keeper, bonus: 1 }),
		"The leader of a tour": list({ stats: leader }),
		"On the bench": list({ stats: substitute }),
	},
} satisfies Control;
