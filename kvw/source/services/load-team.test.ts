/*
 * Checks which address `loadTeam` asks for with each set of options, and when it answers from what
 * it remembers instead. The fake server builds its answer from the address and `current`, and
 * `asked` returns the addresses since its last call. Two stores can spare a request, the models'
 * HTTP cache and the memory that `invalidate` drops, so tests clear the first to see the second at
 * work.
 */
import "../lib/model/testing";
import { beforeEach, expect, test } from "vitest";
import { server } from "../lib/model/testing";
import { FantasyTeam, Gameweek, Tournament, User } from "../models";
import { config } from "./config";
import loadTeam, { invalidate, type TeamOptions } from "./load-team";

/**
 * The id sits as base64 JSON between two dots, where a JWT has its payload.
 */
const login = (id: number) => `.${btoa(JSON.stringify({ id }))}.`;

/** The round that the server calls the current one. */
let current = 7;

/** Anna's entry 50 in tournament 5 is her most relevant one; 51 is hers, too, 60 is another's. */
const tournaments: Record<string, number> = { 50: 5, 51: 6, 60: 6 };

const asked = () =>
	server.requests
		.splice(0)
		.map(({ url }) => url.split("/fantasy_teams/")[1]?.replace(/\?$/, ""));

beforeEach(() => {
	config.token = login(9);
	// The login's id 9 is the user's `uid`; entries name their owner by the record's id, 1.
	User.create({ id: 1, uid: 9 });
	current = 7;
	invalidate();
	FantasyTeam.clearHTTPCache();
	server.requests = [];
	server.reply = ({ url }) => {
		const { pathname, searchParams } = new URL(url);
		const name = pathname.split("/").at(-1) ?? "";
		const wanted = searchParams.get("tournament_id") === "6" ? 51 : 50;
		// `relevant` and `new` are no numbers and fall back to the wanted entry, as `editable`
		// falls back to the current round: `50?round=editable` gives team 50 in round 7.
		const team = Number(name) || wanted;
		const round = Number(searchParams.get("round")) || current;
		return {
			fantasyTeam: { id: team, userId: team === 60 ? 2 : 1 },
			gameweek: { id: team * 100 + round, gameweek: round },
			tournament: { id: tournaments[team] },
		};
	};
});

const load = async (options: TeamOptions = {}) => {
	const { fantasyTeam, gameweek } = await loadTeam(options);
	return [fantasyTeam?.id, gameweek?.gameweek];
};

test.each<[string, TeamOptions, string]>([
	["nothing known", {}, "relevant"],
	["a tournament", { tournament: 6 }, "relevant?tournament_id=6"],
	["an entry", { team: 50, tournament: 6 }, "50"],
	["an unsaved entry", { team: FantasyTeam.create() }, "relevant"],
	[
		"a new entry by invitation",
		{ team: "new", tournament: Tournament.create({ id: 8, token: "a.b.c" }) },
		"new?tournament_id=8&token=a.b.c",
	],
	[
		"a round of an entry",
		{ gameweek: Gameweek.create({ id: 3, gameweek: 4, fantasyTeamId: 51 }) },
		"51?round=4",
	],
	["the bare id of a round", { gameweek: 3, team: 50 }, "50"],
	["a stage", { team: 50, round: 7, stage: 9 }, "50?stage=9"],
	["an edit", { team: 50, context: "edit" }, "50?round=editable&context=edit"],
	[
		"an edit of a round",
		{ team: 50, round: 8, context: "edit" },
		"50?round=8&context=edit",
	],
])("asks for %s", async (_, options, address) => {
	await load(options);
	expect(asked()).toEqual([address]);
});

test("screens shown one after another share the relevant entry", async () => {
	expect(await load()).toEqual([50, 7]);
	// Without the HTTP cache, the four loads below can be answered from memory alone.
	FantasyTeam.clearHTTPCache();
	for (const options of [{}, { tournament: 5 }, { team: 50 }, { round: 7 }])
		expect(await load(options)).toEqual([50, 7]);
	expect(asked()).toEqual(["relevant"]);

	// Others, an edit and a stage are other answers, and change nothing of this one.
	await load({ team: 50, context: "edit" });
	await load({ team: 50, stage: 9 });
	await load({ team: 51 });
	expect(asked()).toHaveLength(3);
	await load();
	expect(asked()).toEqual([]);

	await load({ team: 50, round: 6 });
	expect(asked()).toEqual(["50?round=6"]);
	invalidate();
	await load();
	expect(asked()).toEqual(["relevant"]);
});

test("a reload asks again, and its answer is the one that is remembered", async () => {
	await load();
	// The remembered answer has round 7, so 8 can come only from a new request.
	current = 8;
	expect(await load({ team: 50, reload: true })).toEqual([50, 8]);
	asked();
	FantasyTeam.clearHTTPCache();
	expect(await load()).toEqual([50, 8]);
	expect(await load({ team: 50 })).toEqual([50, 8]);
	expect(asked()).toEqual([]);
});

test("a tournament stands for the user's own entry, whomever else's was seen", async () => {
	await load({ team: 60 });
	expect(await load({ tournament: 6 })).toEqual([51, 7]);
	expect(asked()).toEqual(["60", "relevant?tournament_id=6"]);
	await load({ tournament: 5 });
	// Entry 50 has been loaded since, but 51 is still known as the user's own in tournament 6, so
	// it is asked for by its id.
	expect(await load({ tournament: 6 })).toEqual([51, 7]);
	expect(asked()).toEqual(["relevant?tournament_id=5", "51"]);
});

test("nobody gets what was loaded for another user, or before a save", async () => {
	await load();
	config.token = login(10);
	await load();
	expect(asked()).toEqual(["relevant", "relevant"]);

	FantasyTeam.clearHTTPCache();
	invalidate();
	// This load starts before the second `invalidate` and is awaited after it, so its answer must
	// not be remembered: the next load asks again.
	const late = load();
	invalidate();
	await late;
	FantasyTeam.clearHTTPCache();
	await load();
	expect(asked()).toEqual(["relevant", "relevant"]);
});
