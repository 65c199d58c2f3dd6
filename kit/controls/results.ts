/*
 * Shows the results of matches in several sports and the events of a cycling stage. Short tuples
 * are expanded into event records, which the load of the match then returns. The matches inside a
 * panel are made once, when the module loads, and their clocks are set from that moment. The
 * cycling match is made anew on each call.
 */
import type { SportName } from "../../kelvane-rules";
import { type MatchFields, match } from "../../kvw/source/lib/testing/match";
import { played } from "../../kvw/source/lib/testing/match-stats";
import { Book } from "../../kvw/source/models/betting";
import type { RealMatch } from "../../kvw/source/models/real-match";
import { RealMatchEvent } from "../../kvw/source/models/real-match-event";
import liveEvents from "../../kvw/source/molecules/live-events/live-events";
import results from "../../kvw/source/organisms/results/results";
import { column } from "../column";
import type { Control } from "../control";

const MINUTE = 60_000;
/**
 * Numbers the events of all matches, so no two share an id.
 */
let ids = 97_000;

// The kit has no server.
Object.assign(Book, { load: async () => ({}) });

/** What happened: minute, kind, whose side it was on, and who did it or of which kind it was. */
type Told = [
	minute: number,
	mainType: string,
	side?: 0 | 1,
	more?: string | number,
];

function playedMatch(sport: SportName, fields: MatchFields, told: Told[]) {
	const teams = ["Wexham Rovers", "Borussia Nordkirchen"];
	// The fields come last and may replace the teams, the round or the timer, which otherwise
	// started 24 minutes ago.
	const shown = match(sport, {
		teams,
		gameweek: 11,
		timerReference: new Date(Date.now() - 24 * MINUTE),
		...fields,
	});
	// The type of the last entry decides its use. Text names a player, who is added to the match
	// through played; a number becomes the subType, so [45, "round_end", undefined, 1] has subType
	// 1 and neither team nor player. Side 0 is a real side, hence the test against undefined. The
	// event time follows the place in the list and not the minute, which keeps events of the same
	// minute in order.
	const realMatchEvents = told.map(([minute, mainType, side, more], index) =>
		RealMatchEvent.create({
			id: ids++,
			realMatchId: shown.id,
			realTeamId: side === undefined ? undefined : shown.teams[side]?.id,
			realPlayerId:
				typeof more === "string"
					? played(shown, { name: more, position: "climber" }).realPlayerId
					: undefined,
			mainType,
			subType: typeof more === "number" ? more : 0,
			minute,
			eventTime: new Date(index * MINUTE).toISOString(),
			isCycling: sport === "cycling",
		}),
	);
	shown.load = async () => ({ realMatchEvents });
	return shown;
}

const panel = (shown: RealMatch) => () =>
	column(720, results({ match: shown, season: shown.season }));

/**
 * The goal and the assist share minute 23, so their order here is what tells them apart in time.
 */
const football: Told[] = [
	[0, "match"],
	[9, "yellow_card", 1, "Papadopoulos-Georgiou"],
	[23, "goal", 0, "Ré"],
	[23, "assist", 0, "Featherstonehaugh"],
	[45, "round_end", undefined, 1],
	[46, "round_start", undefined, 2],
	[58, "substitution", 1, "Lind"],
	[58, "own_goal", 0, "van der Hoogenband"],
	[64, "red_card", 1, "Wójcik"],
];

/**
 * The hockey events alternate between the sides from 0, so 13 of them give 7 and 6, as in the
 * score. Every third is a penalty with subType 2, and the others name a player. The curling points
 * also match their score: 2 + 0 + 2 is 4 and 1 + 2 is 3.
 */
export default {
	title: "A match between two sides",
	examples: {
		Football: panel(
			playedMatch(
				"football",
				{ status: "live", period: 2, score: [1, 1] },
				football,
			),
		),
		"A final, with more to unfold": panel(
			playedMatch("hockey", { status: "confirmed", score: [7, 6] }, [
				...Array.from(
					{ length: 13 },
					(_, index): Told => [
						index * 4,
						index % 3 ? "goal" : "penalty",
						index % 2 ? 1 : 0,
						index % 3 ? "Mensah" : 2,
					],
				),
				[60, "team_victory", 0],
			]),
		),
		Cricket: panel(
			playedMatch(
				"cricket",
				{
					status: "live",
					score: [181, 113],
					details: { periods: 20, subScore: [6, 10], phases: [20, 13.4] },
				},
				[],
			),
		),
		Curling: panel(
			playedMatch("curling", { status: "ended", score: [4, 3] }, [
				[1, "points", 0, 2],
				[2, "points", 1, 1],
				[3, "points", 0, 0],
				[4, "points", 1, 2],
				[5, "points", 0, 2],
				[100, "team_victory", 0],
			]),
		),
		"Nothing has happened yet": panel(
			playedMatch("football", { status: "live", score: [0, 0] }, []),
		),
		"The events of a stage": () =>
			liveEvents({
				match: playedMatch("cycling", { status: "ended" }, [
					[0, "match"],
					[1, "rank1", 0, "Bassighera"],
					[2, "rank2", 1, "van den Hoogenband-Castellanos"],
					[100_000, "yellow_shirt", 0, "Torrindo"],
					[0, "match", undefined, 1],
				]),
			}),
	},
} satisfies Control;
