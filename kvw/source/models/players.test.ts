/*
 * Checks how a player's membership in a team finds its price, match, opponent and line-up status
 * within a tournament, and how figures, names and stars are shown. `member`, `contest` and `play`
 * build the records, which find one another through shared ids rather than through direct links.
 * Many tests read a value, create a record with a known id again, and read once more, so a stale
 * cached result would fail. Start times are relative to now, because the round that can be edited
 * depends on the clock.
 */
import "../lib/model/testing";
import { expect, test, vi } from "vitest";
import { server } from "../lib/model/testing";
import { config } from "../services/config";
import { locale } from "../services/texts/translation";
import {
	FavouritePlayer,
	GameweekPrice,
	MatchInCollection,
	RealMatch,
	RealPlayer,
	RealPlayerMatchStat,
	RealTeam,
	RealTeamMembership,
	SeasonPrice,
	Tournament,
} from ".";

// The offline store is the browser's.
vi.mock("idb-keyval", () => ({
	// Nothing is ever found in the store, so texts have to come from `server`.
	get: async () => undefined,
	set: async () => undefined,
	clear: async () => undefined,
}));

const DAY = 24 * 60 * 60 * 1000;
const inDays = (days: number) =>
	new Date(Date.now() + days * DAY).toISOString();

/**
 * Starts well above the ids written out in the tests, such as 5, 71 or 99, so that the two don't
 * meet.
 */
let next = 1000;

/**
 * One number serves as the id of the membership, player, team, season and league. `data` comes
 * last and can replace any of these.
 */
const member = (data: object = {}, gameType = "football") => {
	const id = ++next;
	return RealTeamMembership.create({
		id,
		realPlayerId: id,
		realTeamId: id,
		season: { id, league: { id, gameType } },
		...data,
	});
};

/** A tournament whose first round is over; with one round players are priced by round. */
function contest(rounds = 3, data: object = {}) {
	const id = ++next;
	const gameweeks = Array.from({ length: rounds }, (_, index) => index + 1);
	// Round 1 began a day ago, round 2 begins in 6 days and round 3 in 13, which makes round 2 the
	// next one to edit.
	const starts = gameweeks.map((round) => [round, inDays(round * 7 - 8)]);
	return Tournament.create({
		id,
		matchCollection: {
			id,
			gameweeks,
			startTimes: Object.fromEntries(starts),
			...data,
		},
	});
}

/** Puts a match of the teams into a round of the tournament. */
function play(
	{ matchCollection }: Tournament,
	gameweek: number | null,
	realTeamIds: number[],
	match: object = {},
) {
	// Two numbers are in play: `gameweek` of the entry is the tournament's round, the one inside
	// the match is the season's. Where the entry has null, the season's number is used as the
	// round.
	const realMatch = { id: ++next, realTeamIds, gameweek: 1, ...match };
	MatchInCollection.create({ id: next, matchCollection, gameweek, realMatch });
	// The match was made from the nested data above, under the same number, so it can be fetched
	// by id.
	return RealMatch.instance(next);
}

// --- prices -------------------------------------------------------------------------------------

test("the newest price of the tournament's seasons counts", () => {
	const player = member();
	const { realPlayerId, seasonId } = player;
	const tournament = contest(3, { seasonIds: [5, 6] });
	const price = (value: number, season: number, days: number) =>
		SeasonPrice.create({
			id: ++next,
			realPlayerId,
			seasonId: season,
			price: value,
			createdAt: inDays(days),
		});
	expect(player.price(tournament, 1)).toBe(0);

	// Season 99 isn't one of the tournament's, but its price serves as long as there is no other.
	price(9, 99, -1);
	expect([player.price(tournament), player.seasonPrice?.price]).toEqual([9, 9]);

	// In the tournament's seasons 5 and 6 the price from 10 days ago beats that from 20 days ago,
	// so 6. The player's own season isn't among them, so 6.5 shows in `seasonPrice` alone.
	const early = price(5.5, 6, -20);
	price(6, 5, -10);
	price(6.5, seasonId, -5);
	expect([player.price(tournament), player.seasonPrice?.price]).toEqual([
		6, 6.5,
	]);
	// They stand in the order of their arrival, not of their dates: the 9 is the newest and comes
	// first.
	expect(player.seasonPrices?.map((one) => one.price)).toEqual([
		9, 5.5, 6, 6.5,
	]);

	// News of a record that is there already.
	SeasonPrice.create({ id: early.id, price: "7.2", createdAt: inDays(-2) });
	// The new date, 2 days ago, moves this record ahead of the 6; its price came as text and is
	// read as a number.
	expect(player.price(tournament)).toBe(7.2);
	SeasonPrice.create({ id: early.id, price: 7.4 });
	expect(player.price(tournament)).toBe(7.4);

	// A price given on the membership itself goes before the ones found by season, until it is
	// unset.
	RealTeamMembership.create({ id: player.id, seasonPrice: { price: 3 } });
	expect([player.price(tournament), player.seasonPrice?.price]).toEqual([3, 3]);
	player.seasonPrice = undefined;
	expect(player.price(tournament)).toBe(7.4);
	// Without a tournament, or without any figures, the result is 0 and not undefined or NaN.
	expect([player.price(undefined, 1), member().worth]).toEqual([0, 0]);
});

test("a round's price is that of the season's round in which the team plays", () => {
	const player = member();
	const tournament = contest(1);
	const { realPlayerId, seasonId } = player;
	const price = { realPlayerId, seasonId };
	// Just the last row fits: the first is for another week, the second for another season. The
	// season price of 9 below must not step in for a round's price.
	GameweekPrice.create([
		{ id: ++next, ...price, gameweek: 11, price: 1 },
		{ id: ++next, ...price, gameweek: 12, price: 2, seasonId: 6 },
		{ id: ++next, ...price, gameweek: 12, price: "4.5" },
	]);
	SeasonPrice.create({ ...price, price: 9 });
	expect(player.priceModel(tournament, 1)).toBeUndefined();
	// Round 1 of the tournament is week 12 of the season. Until this match exists there is no way
	// from one to the other, hence no price.
	play(tournament, 1, [1, player.realTeamId], { gameweek: 12 });
	expect(player.price(tournament, 1)).toBe(4.5);
	expect(player.price(tournament, 2)).toBe(0);
});

test("the first match of the round counts, with the other team as opponent", () => {
	const player = member();
	const tournament = contest();
	const team = player.realTeamId;
	play(tournament, 2, [team, 1], { startTime: inDays(3) });
	const first = play(tournament, null, [2, team], {
		startTime: inDays(2),
		gameweek: 2,
	});
	// Starts first of the three, yet is passed over, for its week in the season is -1.
	play(tournament, 2, [team, 3], { startTime: inDays(1), gameweek: -1 });
	expect(player.match(tournament, 2)).toBe(first);
	expect(player.opponent(tournament, 2)?.id).toBe(2);
	expect([player.match(tournament, 3), player.match()]).toEqual([
		undefined,
		undefined,
	]);
	// Moved behind the match on day 3, so the opponent changes from team 2 to team 1.
	RealMatch.create({ id: first.id, startTime: inDays(4) });
	expect(player.opponent(tournament, 2)?.id).toBe(1);
});

// --- line-up ------------------------------------------------------------------------------------

test("the status is the best of the round's matches, and follows the news", () => {
	const player = member({ status: "doubtful" });
	const { realPlayerId, realTeamId } = player;
	const tournament = contest();
	const [one, two, later] = [
		play(tournament, 2, [realTeamId]),
		play(tournament, null, [realTeamId], { gameweek: 2 }),
		play(tournament, 3, [realTeamId]),
	];
	// Without an id this is a new record; with one it changes earlier news.
	const news = (match: RealMatch, lineup: string | null, id = ++next) =>
		RealPlayerMatchStat.create({
			id,
			realPlayerId,
			realMatchId: match.id,
			lineup,
		});
	// The second round is the one that can be edited.
	const status = (round?: number, fallback?: string) =>
		player.statusType(tournament, fallback, round);

	// Having no price counts as not taking part, whatever the player's own status says.
	expect(status()).toBe("refuted");
	const price = SeasonPrice.create({ realPlayerId, price: 5 });
	// As there is no news of a match yet, his own status shows, unless the caller gives a
	// fallback.
	expect([status(), status(2, "possible")]).toEqual(["doubtful", "possible"]);

	const first = news(one, "bench");
	expect(status()).toBe("bench");
	news(later, "injured");
	expect([status(), status(3)]).toEqual(["bench", "injured"]);
	const second = news(two, "confirmed");
	// "confirmed" beats "bench" from the other match of the round, and news beats the fallback.
	expect(status(undefined, "possible")).toBe("confirmed");
	expect(player.statusFor(tournament, 2)).toBe(second);

	news(two, "suspended", second.id);
	expect(status()).toBe("bench");
	news(one, null, first.id);
	// The record without news is chosen over the one that says "suspended".
	expect(player.lineup(tournament)).toBe(first);
	expect(player.lineup()).toEqual({});

	// An inactive price outweighs the news as well: round 3 had "injured".
	price.active = false;
	expect(status(3)).toBe("refuted");
	expect(player.statusType(undefined)).toBe("refuted");
});

// --- figures and names --------------------------------------------------------------------------

test("figures are stored in the sport's units", () => {
	// Hockey stores points as tenths, so 37 is 3.7. Minutes per point go the other way, 9 becoming
	// 90, because the points are the divisor. `worth` is points by price: 120.5 / 10 = 12.05.
	const figures = { form: 37, totalPoints: 1205, sum: 60, minutesPerPoint: 9 };
	const player = member({ ...figures, pointsPerGame: 3 }, "hockey");
	SeasonPrice.create({ realPlayerId: player.realPlayerId, price: "10" });
	const { displayForm, totalPoints, sum, pointsPerGame, worth } = player;
	expect([displayForm, totalPoints, sum, pointsPerGame, worth]).toEqual([
		"3.7",
		120.5,
		6,
		0.3,
		12.05,
	]);
	expect(player.minutesPerPoint).toBe(90);
	expect([member({ form: 5 }).displayForm, member().displayForm]).toEqual([
		"5.0",
		"0.0",
	]);
	// Unknown and missing positions get 1000 and so sort last.
	const places = ["goalkeeper", "forward", "nobody", null].map(
		(position) => member({ position }).positionIndex,
	);
	expect(places).toEqual([0, 3, 1000, 1000]);
});

// Case and accents don't matter, "æ" is found as "ae" and "ß" as "ss". An empty search finds
// everyone, and a missing name must not be found as the text "null".
test.each([
	["Søren", null, "Kjær", "soren", true],
	["Søren", null, "Kjær", "KJAER", true],
	["José", "Zé", "Núñez", "ze", true],
	["José", "Zé", "Núñez", "nuñ", true],
	["Łukasz", null, "Weiß", "weiss", true],
	["Anna", null, "Holm", "", true],
	["Anna", null, "Holm", "Anna Holm ", true],
	["Anna", null, "Holm", "holn", false],
	[null, undefined, "Holm", "null", false],
])(
	"%s %s %s is found by %j: %s",
	(firstName, customName, lastName, search, isFound) => {
		const player = member();
		Object.assign(player.realPlayer ?? {}, { firstName, customName, lastName });
		expect(player.matchesName(search)).toBe(isFound);
	},
);

test.each([
	[
		{ firstName: "Jon", lastName: "Berg" },
		"Berg",
		"Jon Berg",
		"J. Berg",
		"Jon  Berg",
	],
	[{ lastName: "Berg", customName: "JB" }, "JB", " Berg", "JB", " JB Berg"],
	[{ firstName: "", lastName: "" }, "???", "???", "???", "  "],
	// Nothing is known of him yet.
	[{}, "", "", "", "  "],
])("%j is shown as %s, %s and %s", (data, name, full, brief, all) => {
	// Empty names are shown as "???", whereas names not loaded yet stay blank. `allNames` keeps a
	// space for each missing part, hence the two in "Jon  Berg".
	const player = RealPlayer.create(data);
	expect([
		player.name,
		player.fullName,
		player.briefName,
		player.allNames,
	]).toEqual([name, full, brief, all]);
});

test("a team has its translated name, its own pictures and its place in a cup", async () => {
	// The reply must be set before `locale` fetches the texts. The key holds the team's id, so
	// team 72, which has no text, keeps its own name.
	server.reply = () => ({ real_team: { name: { team_71: "Nordfeld" } } });
	await locale("en");
	const [north, south] = RealTeam.create([
		{ id: 71, name: "Northfield", shirtId: 4, extra: { tag: "A 2" } },
		{ id: 72, name: "Southfield", abbr: "sou", extra: { tag: "3" } },
	]) as [RealTeam, RealTeam];
	// The tag "A 2" is group A and second place; "3" is a group without a place. The short name
	// comes from the translated one, unless there is an `abbr`.
	expect([north.name, north.short, north.group, north.outcome]).toEqual([
		"Nordfeld",
		"NOR",
		"A",
		"runner_up",
	]);
	expect([south.name, south.short, south.group, south.outcome]).toEqual([
		"Southfield",
		"SOU",
		"3",
		undefined,
	]);
	config.assetHost = "https://pictures.test";
	expect(north.shirt).toBe("https://pictures.test/uploads/assets/4.svg");
	// The white label's own shirt goes before the team's.
	north.whiteLabelRealTeam = { shirtId: 5 } as never;
	expect(north.shirt).toBe("https://pictures.test/uploads/assets/5.svg");
	expect([north.icon, south.shirt]).toEqual([
		"https://pictures.test/placeholders/team_logo_placeholder.svg",
		"https://pictures.test/placeholders/football_shirt_placeholder.svg",
	]);
	expect(RealTeam.create().group).toBeUndefined();
});

test("a player's star is kept by the server; a refusal changes nothing", async () => {
	const player = RealPlayer.create({ id: 81 });
	// Drops requests of earlier tests, as the first one is checked by its index.
	server.requests = [];
	// The star is set by a POST; any other method is refused, which makes the second toggle fail.
	server.reply = ({ method }) =>
		method === "POST"
			? { favouritePlayer: { id: 7, realPlayerId: 81 } }
			: new Response("{}", { status: 403, statusText: "user.not_allowed" });
	await player.toggleFavourite();
	expect(server.requests[0]?.body).toEqual({ real_player_id: 81 });
	expect(player.isFavourite).toBe(true);
	await expect(player.toggleFavourite()).rejects.toThrow("user.not_allowed");
	expect(player.isFavourite).toBe(true);
	server.reply = () => ({});
	// Removal needs the id 7 that the first answer brought, as the address shows.
	await player.toggleFavourite();
	expect([player.isFavourite, server.requests.at(-1)?.url]).toEqual([
		false,
		"http://game.test/favourite_players/7",
	]);
	expect(FavouritePlayer.all).toEqual([]);
});
