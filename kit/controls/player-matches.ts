/*
 * Makes a football entry and a horse racing entry, picks players into them and gives them matches,
 * all while the module loads. The examples then only hand an entry and one of its players to the
 * list, in a column of 340.
 */
import { entry, pick } from "../../kvw/source/lib/testing/entry";
import { plays } from "../../kvw/source/lib/testing/plays";
import playerMatches from "../../kvw/source/molecules/player-matches/player-matches";
import { column } from "../column";
import type { Control } from "../control";

const football = entry();
const keeper = pick(football, {
	firstName: "Maximilian",
	name: "van den Hoogenband-Castellanos",
	position: "goalkeeper",
	club: "Wexham Rovers",
});
plays(
	football,
	keeper,
	{ teams: ["Pinara"], status: "confirmed", score: [2, 0] },
	{ totalPoints: 11, stats: { playtime60: 1, keeper_save: 4, clean_sheet: 1 } },
);
plays(
	football,
	keeper,
	{ teams: ["Borussia Nordkirchen"], status: "live", score: [0, 1] },
	{ totalPoints: -1, status: "playing", stats: { conceded_goal: 1 } },
);
/**
 * Gets no call of plays, which is what the "No match" example depends on.
 */
const newcomer = pick(football, { club: "Harbour Hawks" });

const races = entry({ sport: "horses" });
const horse = pick(races, {
	firstName: "",
	name: "Nordlys",
	club: "Bakkegård Stable",
	position: "elite",
});
/**
 * Both race matches spread these fields, so they share a start time and differ in their bout. The
 * first is given no points or stats at all.
 */
const day = { startTime: "2027-01-16T18:00:00", status: "confirmed" };
plays(races, horse, { ...day, bout: -1 });
plays(
	races,
	horse,
	{ ...day, bout: 3 },
	{ totalPoints: 14, stats: { rank: 2 } },
);

/**
 * The fields come last, so an example could also replace the context.
 */
const list = (fields: object) => () =>
	column(340, playerMatches({ context: "dashboard", ...fields }));

export default {
	title: "A player's round",
	examples: {
		"Two matches of a captain": list({
			gameweek: football,
			player: keeper,
			bonus: 0.5,
		}),
		"No match": list({ gameweek: football, player: newcomer }),
		"A day at the races": list({ gameweek: races, player: horse }),
	},
} satisfies Control;
