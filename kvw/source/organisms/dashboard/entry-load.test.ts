/*
 * Runs follow against a fake server and checks how a load ends, which round it shows and what it
 * asks for. The server's reply depends on the round in the address, on refusals and on hasEntry,
 * which beforeEach resets along with the caches. A test changes these, calls load, and may then
 * read the request log through asked.
 */
import "../../lib/model/testing";
import { beforeEach, expect, test } from "vitest";
import { server } from "../../lib/model/testing";
import { tournament } from "../../lib/testing/tournament";
import { FantasyTeam, Gameweek, Tournament } from "../../models";
import { config } from "../../services/config";
import { invalidate } from "../../services/load-team";
import type { Choice } from "./choice";
import { follow } from "./entry-load";

/**
 * The cases below count on round 3 being the current one and 4 the next to be played.
 */
const contest = tournament(
	{ id: 12, status: "in_progress" },
	{ rounds: [1, 2, 3, 4, 5, 6, 7, 8, 9], startsIn: -2 * 168 - 1 },
);
/**
 * Only the middle part of the token is filled in: user id 9 as JSON in base64.
 */
const login = `.${btoa(JSON.stringify({ id: 9 }))}.`;

/** What is refused, by the round that is asked for; "" without one. */
let refusals: Record<string, string> = {};
/** Whether the user has an entry in the tournament. */
let hasEntry = true;

const refuse = (message: string, status = 403) =>
	Response.json({ message }, { status });

/** Entry 55 in a tournament whose third round is being played. */
beforeEach(() => {
	config.token = login;
	refusals = {};
	hasEntry = true;
	// Answers kept from an earlier test would change which requests are made.
	invalidate();
	FantasyTeam.clearHTTPCache();
	Tournament.clearHTTPCache();
	FantasyTeam.create({ id: 55, tournamentId: 12, extra: null });
	server.requests = [];
	server.reply = ({ url }) => {
		const { pathname, searchParams } = new URL(url);
		const round = searchParams.get("round") ?? "";
		const tournament = { id: 12 };
		// A tournament is refused only for a round that isn't found. For a hidden round, or one
		// that fails otherwise, it still loads, so follow can tell these cases apart.
		if (pathname.startsWith("/tournaments"))
			return refusals[round] === "gameweek.not_found"
				? refuse("gameweek.not_found", 404)
				: { tournament };
		if (!hasEntry) return refuse("fantasy_team.not_found", 404);
		if (refusals[round]) return refuse(refusals[round]);
		// Round 4 gives id 904; without a round the number is 0, which gives id 900 and falls back
		// to round 3.
		const gameweek = { id: 900 + Number(round), gameweek: Number(round) || 3 };
		return { fantasyTeam: { id: 55 }, gameweek, tournament };
	};
});

/**
 * Taking the requests out empties the log, so the next call sees only newer ones. Host and a bare
 * trailing question mark are cut off.
 */
const asked = () =>
	server.requests.splice(0).map(({ url }) => url.replace(/.*test\/|\?$/g, ""));

/**
 * Gives the final state, then the round of each answer taken: ["shown", 4] means that only round 4
 * got as far as take.
 */
async function load(choice: Partial<Choice>, isOvertaken = () => false) {
	const shown: (number | undefined)[] = [];
	const { state } = await follow(
		{ tournament: contest, ...choice },
		{
			isFresh: false,
			isOvertaken,
			take: ({ gameweek }) => shown.push(gameweek?.gameweek),
		},
	);
	return [state, ...shown];
}

const team = FantasyTeam.instance(55);

test("the user's own entry opens in the round that is played, and the tournament with it", async () => {
	expect(await load({})).toEqual(["shown", 3]);
	expect(asked()).toEqual([
		"fantasy_teams/relevant?round=3&tournament_id=12",
		"tournaments/12?round=3",
	]);
});

const notFound = "gameweek.not_found";
const hidden = "gameweeks.no_peeking";

// Each row has its title, the round wanted, the refusals, the entry's extra and the expected
// result. In the row about both refusals, round 1 leads to the joined round 3, which is hidden and
// leads to 4; that isn't found and leads back to 3, so the search ends instead of going round
// forever.
test.each<[string, number, Record<string, string>, object, unknown[]]>([
	[
		"the first that the entry has joined",
		1,
		{ 1: notFound },
		{ joined_rounds: { 7: true, 3: true } },
		["shown", 3],
	],
	["the next to be played", 1, { 1: notFound }, {}, ["shown", 4]],
	[
		"none, if that is missing too",
		1,
		{ 1: notFound, 4: notFound },
		{},
		["refused"],
	],
	["none after the last", 9, { 9: notFound }, {}, ["refused"]],
	[
		"the next one of an entry that is known",
		9,
		{ 9: hidden },
		{},
		["shown", 4],
	],
	["none, if that is hidden too", 9, { 9: hidden, 4: hidden }, {}, ["refused"]],
	[
		"none that both refusals lead back to",
		1,
		{ 1: notFound, 3: hidden, 4: notFound },
		{ joined_rounds: { 3: true } },
		["refused"],
	],
	["none after any other failure", 2, { 2: "server.failed" }, {}, ["failed"]],
])(
	"a round that is refused gives way to %s",
	async (_, round, refused, extra, ending) => {
		refusals = refused;
		Gameweek.create({ id: 903, fantasyTeamId: 55, gameweek: 3 });
		team.extra = extra;
		expect(await load({ team, round })).toEqual(ending);
	},
);

test("without an entry the tournament is there all the same, and guests aren't refused first", async () => {
	hasEntry = false;
	expect(await load({})).toEqual(["without entry"]);
	asked();
	// Without a token loadEntry throws before it asks for the entry, so just the tournament is
	// requested.
	config.token = undefined;
	expect(await load({})).toEqual(["without entry"]);
	expect(asked()).toEqual(["tournaments/12"]);
	// An entry that is gone is a failure.
	expect(await load({ team })).toEqual(["failed"]);
});

test("an entry in a private tournament is left to the field, which says so", async () => {
	server.reply = ({ url }) =>
		url.includes("fantasy_teams")
			? Response.json({ reason: "invalid_share_token" }, { status: 403 })
			: { tournament: { id: 12 } };
	expect(await load({ team, round: 3 })).toEqual(["refused"]);
});

test("what was overtaken shows nothing and asks for nothing more", async () => {
	expect(await load({ team, round: 3 }, () => true)).toEqual(["overtaken"]);
	expect(asked()).toEqual(["fantasy_teams/55?round=3"]);
});
