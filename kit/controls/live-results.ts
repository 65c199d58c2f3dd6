/*
 * Shows the results of a finished cycling stage. Season, stage and riders are set up at import,
 * and the loading of four models is replaced, so that the component gets these same objects back
 * whichever of them it asks.
 */
import type { Answer } from "../../kvw/source/lib/model";
import { match, seasonOf } from "../../kvw/source/lib/testing/match";
import { played } from "../../kvw/source/lib/testing/match-stats";
import { Banner } from "../../kvw/source/models/banner";
import { RealMatch } from "../../kvw/source/models/real-match";
import { Season } from "../../kvw/source/models/season";
import { Tournament } from "../../kvw/source/models/tournament";
import liveResults from "../../kvw/source/organisms/live-results/live-results";
import type { Control } from "../control";

/**
 * Round 5 recurs below as the stage's gameweek, as the current one in the answer and as the round
 * to show; change them together.
 */
const season = Object.assign(seasonOf("cycling"), {
	firstRound: 1,
	finalRound: 21,
	lastRound: 5,
});
const stage = match("cycling", {
	teams: ["Vélo Marais"],
	status: "confirmed",
	gameweek: 5,
	bout: 0,
	details: { name: "Valdorin / Bellefosse", distance: 24 },
});

// Records five results on the stage, each with a single stat. `as const` keeps the rows as tuples
// for the destructuring.
for (const [name, position, totalPoints, stats] of [
	["Bassighera", "tempo", 300, { rank: 1 }],
	["van den Hoogenband-Castellanos", "climber", 69, { yellowShirt: 1 }],
	["Torrindo", "youth", 92, { youthShirt: 1 }],
	["Kouralier", "manager", 100, { rank: 2 }],
	["Carraveri", "manager", 160, { rank: 1 }],
] as const)
	played(stage, { name, position, totalPoints, stats });

// The kit has no server.
for (const type of [Banner, RealMatch, Season, Tournament])
	Object.assign(type, {
		// One answer serves the four classes, holding both a list of seasons and the single one.
		load: async (): Promise<Partial<Answer>> => ({
			seasons: [season],
			realMatches: [stage],
			season,
			currentGameweek: 5,
		}),
	});
// The loop replaces `load` on the classes only; the stage's is set on the instance.
stage.load = async () => ({});

export default {
	title: "Live results",
	examples: {
		"A finished stage": () =>
			liveResults({ season, round: 5, fakeMatch: true }),
	},
} satisfies Control;
