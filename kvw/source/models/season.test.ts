/*
 * Checks how seasons, table rows and match collections derive their texts, current rounds and
 * names. The clock is held at one Saturday noon in UTC, and times are written as hours from it, so
 * limits such as half a day can be tested from both sides. Records are linked through ids or
 * nested data, as the models' relations allow. The last test also loads texts and date names, and
 * its steps build on one another.
 */
import "../lib/model/testing";
import type { Dayjs } from "dayjs";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { Base, model, property, time } from "../lib/model";
import { server } from "../lib/model/testing";
import { dateLocale, loadDateLocale } from "../services/texts/dates";
import { locale } from "../services/texts/translation";
import { League } from "./league";
import { MatchCollection } from "./match-collection";
import { MatchInCollection } from "./match-in-collection";
import { Season } from "./season";
import { SeasonParticipation } from "./season-participation";
import "./white-label-season";

// The offline store is the browser's.
vi.mock("idb-keyval", () => ({
	// Finds nothing, whatever is asked for, so no test depends on what was stored before.
	get: async () => undefined,
	set: async () => undefined,
	clear: async () => undefined,
}));

/**
 * Registered under the name that a season's last and next match refer to. The start time is an
 * accessor, so the ISO text given to it is read as a date.
 */
@model("RealMatch")
class Match extends Base {
	declare sport: string;
	@property(time) accessor startTime: Dayjs | undefined;
}

/**
 * The abbreviation is what the name of a collection with two first teams needs.
 */
@model("RealTeam")
class Team extends Base {
	declare short: string;
}

const HOUR = 3_600_000;
const now = Date.parse("2027-03-06T12:00:00Z");
const at = (hours: number) => new Date(now + hours * HOUR).toISOString();

beforeEach(() => {
	// Just the date is faked; real timers go on running, so awaited work is not held up by the
	// frozen clock.
	vi.useFakeTimers({ now, toFake: ["Date"] });
});
afterEach(() => {
	vi.useRealTimers();
});

// The odd rows guard the edges: 0.1 + 0.2 is slightly more than 0.3 and must still read "300k",
// and 5.1 - 5 - 0.1 is a tiny negative number that must not show a minus sign. Null reads as zero,
// while undefined has an empty short text but "0" in full.
test.each([
	// price, factor, text, text in full
	[0.5, 1, "500k", "500.000"],
	[5, 1, "5.0M", "5.000.000"],
	[5.25, 1, "5.25M", "5.250.000"],
	["5.5", 1, "5.5M", "5.500.000"],
	[1500, 1, "1.50B", "1.500.000.000"],
	[-0.3, 1, "-300k", "-300.000"],
	[5, 2, "10.0M", "10.000.000"],
	[0.1 + 0.2, 1, "300k", "300.000"],
	[5.1 - 5 - 0.1, 1, "0k", "0"],
	[null, 1, "0k", "0"],
	[undefined, 1, "", "0"],
])(
	"a price of %s times %s reads %s, in full %s",
	(price, priceFactor, text, full) => {
		const season = Season.create({ config: { priceFactor } });
		expect(season.formatPrice(price)).toBe(text);
		expect(season.formatPrice(price, true)).toBe(full);
	},
);

test("the last match is the current one for half a day, or when none follows", () => {
	const season = Season.create({
		lastMatchId: 1,
		nextMatchId: 2,
		lastMatchStart: at(-11),
		firstRound: 1,
		lastRound: 3,
		nextRound: 4,
		finalRound: 6,
	});
	// The last match started 11 hours ago, within the 12 that keep it current. The ids alone
	// suffice for the relation to give a record.
	expect([season.currentMatch?.id, season.currentRound]).toEqual([1, 3]);
	// One that started 13 hours ago gives way to the next. The cast is there because the field is
	// typed as a date but also takes ISO text.
	season.lastMatchStart = at(-13) as never;
	expect([season.currentMatch?.id, season.currentRound]).toEqual([2, 4]);
	expect([season.rounds?.length, season.upcoming]).toEqual([6, [4, 5, 6]]);
	// With no next match the last one is current again, though its 12 hours are over, and no round
	// is left to come.
	Object.assign(season, { nextMatchId: null, nextRound: null });
	expect([season.currentMatch?.id, season.upcoming]).toEqual([1, []]);
});

test("a season shows the white label's icon before its own", () => {
	const season = Season.create({ id: 70 });
	// Matches a part of the address, so what the asset service puts before the path doesn't
	// matter.
	expect(season.icon).toMatch("/placeholders/league_placeholder.svg");
	season.iconId = 5;
	expect(season.thumb).toMatch("/uploads/assets/5.svg");
	season.whiteLabelSeason = { iconId: 6 } as never;
	expect(season.icon).toMatch("/uploads/assets/6.svg");
});

test("a row of the table reads in points", () => {
	const season = { id: 71, league: { id: 4, gameType: "hockey" } };
	const row = SeasonParticipation.create({
		season,
		homePoints: 125,
		homeAgainst: 30,
		awayPoints: 0,
		awayAgainst: 4,
		homeMatchesCount: 3,
		awayMatchesCount: 0,
	});
	// Hockey totals are divided by 10 here: 125 reads 12.5, and 30 + 4 reads 3.4.
	expect([row.homePoints, row.awayAgainst, row.allAgainst]).toEqual([
		12.5, 0.4, 3.4,
	]);
	// 12.5 points in 3 matches round to 4.17. With no away match the total of 0.4 is divided by 1
	// instead of 0.
	expect([row.homeAveragePoints, row.awayAverageAgainst]).toEqual([
		"4.17",
		"0.40",
	]);
});

// --- rounds -------------------------------------------------------------------------------------

const rounds = (...hours: [start: number, end: number][]) =>
	MatchCollection.create({
		gameweeks: hours.map((_, index) => index + 1),
		startTimes: Object.fromEntries(
			hours.map(([start], index) => [index + 1, at(start)]),
		),
		endTimes: Object.fromEntries(
			hours.map(([, end], index) => [index + 1, at(end)]),
		),
	});

// A finished round can no longer be edited but stays current for a while: at 11 hours after its
// end it still is, at 13 the next one takes over. After the last round nothing is editable, yet
// the other three keep pointing to it.
test.each([
	// hours from now, viewable, ended, editable, current
	[
		"before the start",
		[
			[5, 7],
			[50, 52],
		],
		1,
		undefined,
		1,
		1,
	],
	[
		"11 hours after a round",
		[
			[-13, -11],
			[50, 52],
		],
		1,
		1,
		2,
		1,
	],
	[
		"13 hours after a round",
		[
			[-15, -13],
			[50, 52],
		],
		1,
		1,
		2,
		2,
	],
	[
		"after the last round",
		[
			[-90, -88],
			[-50, -48],
		],
		2,
		2,
		undefined,
		2,
	],
] as const)("%s", (_when, hours, viewable, ended, editable, current) => {
	// The table is declared constant, which makes its tuples readonly, hence the cast.
	const collection = rounds(...(hours as unknown as [number, number][]));
	expect([
		collection.viewableGameweek,
		collection.endedGameweek,
		collection.editableGameweek,
		collection.currentGameweek,
	]).toEqual([viewable, ended, editable, current]);
});

test("a cycling stage stays current for a fifth of the time to the next one's end", () => {
	// The stages end 24 hours apart, so a fifth is 4.8 hours. The first ended 4 hours ago and is
	// still current; 1.5 hours later 5.5 have passed and the second takes over, well before the
	// half day of other rounds.
	const collection = rounds([-10, -4], [14, 20]);
	// The collection learns that it is about cycling from the match linked here.
	MatchInCollection.create({
		matchCollection: collection,
		realMatch: { id: 1, sport: "cycling" },
	});
	expect(collection.currentGameweek).toBe(1);
	vi.setSystemTime(now + 1.5 * HOUR);
	expect(collection.currentGameweek).toBe(2);
});

test("a collection without times or rounds has no round", () => {
	const collection = MatchCollection.create({ startTimes: null });
	expect(collection.currentGameweek).toBeUndefined();
	expect(collection.gameweekBadge).toBe("");
	expect(rounds([1, 2], [3, 4]).gameweekBadge).toBe("GW1-2");
	expect(JSON.stringify(rounds([1, 2]).startTimes)).toBe(
		'{"1":"2027-03-06T13:00:00.000Z"}',
	);
});

test("a match counts in its own round where the collection names none", () => {
	const matchCollection = MatchCollection.create({ id: 9 });
	const add = (id: number, gameweek: number | null, match: object) =>
		MatchInCollection.create({
			id,
			matchCollection,
			gameweek,
			realMatch: { id, realTeamIds: [1, id], ...match },
		});
	// The round named by the collection, 2, wins over the match's own 30.
	add(11, 2, { gameweek: 30, startTime: at(2) });
	add(12, null, { gameweek: 2, startTime: at(1) });
	add(13, null, { gameweek: -1 });
	// A match whose own round is -1 stays out, even though the collection names round 2 for it.
	add(14, 2, { gameweek: -1 });
	const ids = (matches: { id: number }[] = []) => matches.map(({ id }) => id);
	expect(ids(matchCollection.matchesIn(2).matches)).toEqual([11, 12]);
	// By team the matches go by start time, so 12 comes before 11; the list of the round keeps the
	// order in which they were added.
	expect(ids(matchCollection.matchesIn(2).byTeam[1])).toEqual([12, 11]);

	// Updates the match that entry 13 already refers to. The round must then include it, which
	// shows that an earlier result isn't reused once a match has changed.
	Match.create({ id: 13, gameweek: 2 });
	expect(ids(matchCollection.matchesIn(2).matches)).toEqual([11, 12, 13]);
	expect(matchCollection.matchesIn(undefined).matches).toEqual([]);
});

// --- names --------------------------------------------------------------------------------------

test("names come from the language, else from what is stored", async () => {
	// Before any texts are loaded the name is empty, not the stored one.
	const league = League.create({ uid: "valley", name: "Valley premier" });
	expect(league.name).toBe("");

	const texts = await import("../../../sandbox/texts/en/match_collection.json");
	// The reply has texts for "hills" but none for "valley", so the second league shows the
	// fallback on stored names.
	server.reply = () => ({
		match_collection: texts.default,
		league: {
			name: { league_hills: "Hill League" },
			short: { league_hills: "HL" },
		},
	});
	await locale("en");
	dateLocale("en");
	expect([league.name, league.short, league.normalized]).toEqual([
		"Valley premier",
		"VP",
		"valleyPremier",
	]);

	Season.create([
		{ id: 81, league },
		{ id: 82, league: { uid: "hills", name: "Hills" } },
	]);
	Team.create([
		{ id: 1, short: "NOR" },
		{ id: 2, short: "HAR" },
	]);
	// Starts from a single round on Saturday from 12:00 to 15:00 UTC; each case overrides just
	// what should change the name.
	const name = (data: object) =>
		MatchCollection.create({
			seasonIds: [82],
			gameweeks: [1],
			startTime: at(0),
			endTime: at(3),
			...data,
		}).name;
	const weeks = { gameweeks: [1, 2], endTime: at(500) };
	expect(name({ seasonIds: [] })).toBeUndefined();
	expect(name({})).toBe("Hill League · Saturday");
	expect(name({ late: true })).toBe("Hill League · Saturday late");
	expect(name({ early: true, late: true })).toBe(
		"Hill League · Saturday midday",
	);
	// 50 hours after Saturday noon is Monday, so the span of days replaces the single day.
	expect(name({ endTime: at(50) })).toBe("Hill League · Sat – Mon");
	// With two leagues their short forms are joined, in the order of the season ids.
	expect(name({ seasonIds: [81, 82], fullRound: true })).toBe(
		"VP & HL · Full round",
	);
	expect(name({ ...weeks, fullSeason: true })).toBe(
		"Hill League · Full season",
	);
	expect(name({ ...weeks, firstTeamIds: [1, 2] })).toBe(
		"Hill League · NOR v HAR",
	);
	expect(name(weeks)).toBe("Hill League");

	await loadDateLocale("no");
	// Only the dates switch to Norwegian; the league's name still comes from the English texts
	// loaded above.
	dateLocale("no");
	expect(name({})).toBe("Hill League · lørdag");
});
