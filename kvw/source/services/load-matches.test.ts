/*
 * Runs `loadMatches` against a fake server and checks which requests leave and which match gets
 * the focus. The reply follows `current` and `status`, which a test changes to move the season on
 * or to leave no match started. What `loadMatches` remembers of current rounds lives in its module
 * and outlasts `beforeEach`, which empties the HTTP cache and the request log.
 */
import "../lib/model/testing";
import { beforeEach, expect, test } from "vitest";
import { server } from "../lib/model/testing";
import { League, RealMatch, Season, Tournament } from "../models";
import loadMatches from "./load-matches";

/** The round that the server calls the current one; each round has two matches. */
let current = 11;
let status = "confirmed";

/**
 * Empties the log as it reads it, so each check sees the requests since the last one.
 */
const asked = () =>
	server.requests.splice(0).map(({ url }) => url.split("?")[1]);

beforeEach(() => {
	RealMatch.clearHTTPCache();
	server.requests.length = 0;
	current = 11;
	status = "confirmed";
	server.reply = ({ url }) => {
		const { searchParams } = new URL(url);
		const round = Number(searchParams.get("round") ?? current);
		return {
			currentGameweek: current,
			season: { id: 7 },
			realMatches: [1, 2].map((n) => ({
				id: round * 10 + n,
				gameweek: round,
				status: n === 1 ? status : "pending",
			})),
		};
	};
});

const rounds = async (...options: Parameters<typeof loadMatches>) => {
	const { round, realMatches } = await loadMatches(...options);
	return [round, ...(realMatches ?? []).map(({ gameweek }) => gameweek)];
};

test("the current round is one request, with and without its number", async () => {
	const season = Season.instance(7);
	expect(await rounds({ season })).toEqual([11, 11, 11]);
	expect(await rounds({ season, round: 11 })).toEqual([11, 11, 11]);
	expect(asked()).toEqual(["season_id=7"]);
	expect(await rounds({ season, round: 12 })).toEqual([12, 12, 12]);
	expect(asked()).toEqual(["season_id=7&round=12"]);
	// A tournament counts for itself, also when it is played in that season.
	await loadMatches({ season, round: 11, tournament: Tournament.instance(3) });
	// No current round is remembered for the tournament yet, so 11 goes out as a number.
	expect(asked()).toEqual(["tournament_id=3&round=11"]);
});

test("a round that is no longer the current one keeps its own matches", async () => {
	const season = Season.instance(8);
	await loadMatches({ season });
	current = 12;
	RealMatch.clearHTTPCache();
	asked();
	// Round 11 is still remembered as current and asked for without its number; the answer says
	// 12, so a second request names round 11. From then on 12 is the current one, and its answer
	// is already cached.
	expect(await rounds({ season, round: 11 })).toEqual([11, 11, 11]);
	expect(asked()).toEqual(["season_id=8", "season_id=8&round=11"]);
	await loadMatches({ season, round: 12 });
	expect(asked()).toEqual([]);
});

test("the focus is the match asked for, the last started, or the first", async () => {
	const season = Season.instance(7);
	const match = RealMatch.create({ id: 112, seasonId: 7 });
	const focus = async (options: object) =>
		(await loadMatches({ season, ...options })).realMatch?.id;
	expect(await focus({ match })).toBe(112);
	expect(await focus({ match: RealMatch.instance(999) })).toBe(111);
	status = "pending";
	// A round not loaded yet, since a cached answer would still hold the started match 111.
	expect(await focus({ round: 20 })).toBe(201);
	server.reply = () => ({ currentGameweek: 11, realMatches: [] });
	expect(await focus({ round: 21 })).toBeUndefined();
	expect(await rounds({ match, pending: true })).toEqual([11]);
	expect(asked().at(-1)).toBe("season_id=7&pending=true");
});

test("without a season or a tournament nothing is asked", () => {
	League.create({ id: 1, gameType: "football" });
	const season = Season.create({ id: 9, leagueId: 1 });
	// The error is thrown before there is a promise, so a plain `toThrow` catches it.
	for (const options of [
		{},
		{ season: Season.instance(-1) },
		{ season, sport: "hockey" },
	])
		expect(() => loadMatches(options)).toThrow("season or tournament required");
	expect(asked()).toEqual([]);
});
