/*
 * Shows a cycling round made of a stage, a climb and a sprint, with results for three riders. The
 * records are made at import; then the three matches get a load that answers with their own
 * records, and RealMatch.load is wrapped so that round 30 is answered here. Both replacements must
 * be in place before an example's element asks for data.
 */
import { match, seasonOf } from "../../kvw/source/lib/testing/match";
import { played } from "../../kvw/source/lib/testing/match-stats";
import { RealMatch } from "../../kvw/source/models/real-match";
import { RealMatchEvent } from "../../kvw/source/models/real-match-event";
import fakeMatch from "../../kvw/source/organisms/fake-match/fake-match";
import individualResults from "../../kvw/source/organisms/individual-results/individual-results";
import type { Control } from "../control";

const ROUND = 30;

const season = seasonOf("cycling");
const teams = ["Vélo Marais", "Team Fjord"];
const stage = match("cycling", {
	teams,
	status: "confirmed",
	gameweek: ROUND,
	bout: 0,
	details: { name: "Grandval-le-Haut / Saint-Orvin", distance: 198 },
});
const climb = match("cycling", {
	teams,
	status: "ended",
	gameweek: ROUND,
	bout: 1,
	details: { matchType: "climb", finishLine: 111, difficulty: 2 },
});
const sprint = match("cycling", {
	teams,
	gameweek: ROUND,
	bout: 2,
	details: { matchType: "sprint", finishLine: 163 },
});

const riders = ["Bassighera", "van den Hoogenband-Castellanos", "Torrindo"];
// For index 1 the rank is 2, the points are 300 / 2 = 150, and the event goes to the climb's
// second team, since 1 % 2 is 1.
for (const [index, name] of riders.entries()) {
	const rank = index + 1;
	const position = ["tempo", "climber", "manager"][index];
	const did = { name, position, totalPoints: 300 / rank, stats: { rank } };
	played(stage, did);
	RealMatchEvent.create({
		id: 98_000 + index,
		realMatchId: climb.id,
		realTeamId: climb.teams[index % 2]?.id,
		realPlayerId: played(climb, did).realPlayerId,
		mainType: `rank${rank}`,
		minute: rank,
		isCycling: true,
	});
}

// The kit has no server.
for (const one of [stage, climb, sprint])
	one.load = async () => ({
		realMatch: one,
		realPlayerMatchStats: one.realPlayerMatchStats,
		realMatchEvents: one.realMatchEvents,
	});
/**
 * Taken before the replacement below, so that other rounds reach the former method instead of
 * calling the wrapper again. The binding keeps its this.
 */
const load = RealMatch.load.bind(RealMatch);
Object.assign(RealMatch, {
	load: async (parameters: { round?: number }) =>
		parameters.round === ROUND
			? { realMatches: [climb, stage, sprint] }
			: load(parameters),
});

export default {
	title: "Stages and their parts",
	examples: {
		"A stage": () => individualResults({ match: stage, season }),
		"A sprint, still to come": () =>
			individualResults({ match: sprint, season }),
		"The live feed of a round": () => fakeMatch({ season, round: ROUND }),
	},
} satisfies Control;
