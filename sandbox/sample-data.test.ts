/*
 * Checks that the sample data are consistent in themselves and complete for the client. Some tests
 * walk through the collections in memory, looking at keys, times, teams and payouts; others read
 * over HTTP and compare the answers with those collections. The services start once and are shared
 * without a reset, so a change saved by one test is seen by those after it. Many checks gather
 * their findings in a set and compare it with an empty list, so that one run names every fault.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { derivedNames, operations } from "./derived-names";
import { singular } from "./frame/names";
import type { Api, Entry } from "./frame/records";
import { candidates, costOf } from "./game/candidates";
import type { FantasyPlayer } from "./game/fantasy-players";
import type { FantasyTeam } from "./game/fantasy-teams";
import type { GameweekTransfer } from "./game/gameweek-transfers";
import type { Gameweek } from "./game/gameweeks";
import { isLegal } from "./game/line-ups";
import { newestPrices } from "./sports/season-prices";
import { type Services, start } from "./start";
import { call } from "./testing";
import { betFor } from "./wallet/bets";

/**
 * Filled only by `beforeAll`, so helpers that use it must be called inside a test and not while
 * the tests are being declared.
 */
let services: Services;
beforeAll(async () => {
	services = await start({ speed: 0 });
});
afterAll(() => services.stop());

/**
 * Stops a test with a clear message where the data lack what it builds on, and frees the type of
 * `undefined`.
 */
function need<T>(value: T | undefined): T {
	if (value === undefined) throw new Error("The sample data have none");
	return value;
}

const apis = ["game", "wallet", "auth"] as const;

/** Every collection with what it holds. */
function* collections() {
	const { world } = services;
	for (const api of apis) {
		for (const [name, rows] of Object.entries(world[api])) {
			yield { api, name, rows: rows as Iterable<Entry> };
		}
	}
}

test("every foreign key finds its record", () => {
	const { world } = services;
	// A set of field names, not of rows: a key broken in a thousand rows is reported once.
	const lost = new Set<string>();
	for (const { api, name, rows } of collections()) {
		const resource = world.resource(api, name);
		for (const row of rows) {
			for (const [field, value] of Object.entries(row)) {
				// The dot asks for a letter before "Id", so `userId` and `teamIds` count as keys
				// and a plain `id` doesn't.
				if (value == null || !resource || !/.Ids?$/.test(field)) continue;
				if (field.startsWith("$")) continue;
				const target = world.target(resource, field);
				// A field that points to no collection is passed over, but one whose collection is
				// unknown is reported below as lost.
				if (!target) continue;
				// Treats a single id and a list of ids alike.
				for (const id of [value].flat()) {
					const known = world.resource(api, target);
					const found = known && world.rows(api, target).get(id);
					if (!found) lost.add(`${api}/${name}.${field} → ${target}`);
				}
			}
		}
	}
	expect([...lost]).toEqual([]);
});

test("times are times, and ids are numbers above 0", () => {
	const wrong = new Set<string>();
	for (const { name, rows } of collections()) {
		for (const row of rows) {
			if (!(Number.isInteger(row.id) && row.id > 0)) wrong.add(`${name}.id`);
			for (const [field, value] of Object.entries(row)) {
				if (value == null || !/(At|Time)$/.test(field)) continue;
				// Only the full form survives the way there and back: "2024-05-01" would return as
				// "2024-05-01T00:00:00.000Z" and be reported. A text that is no date at all makes
				// `toISOString` throw.
				if (new Date(value).toISOString() !== value) {
					wrong.add(`${name}.${field}: ${value}`);
				}
			}
		}
	}
	expect([...wrong]).toEqual([]);
});

/** What an entry has brought into its owner's wallet. */
function paidTo({ id }: FantasyTeam): number {
	const { world } = services;
	const stake = betFor(world, "fantasy", id);
	// Ids are above 0, so for an entry without a bet the 0 finds no rows and the sum is 0.
	const rows = world.wallet.transactions.where("betId", stake?.id ?? 0);
	return rows.find(({ kind }) => kind === "distribute")?.amount ?? 0;
}

test("each tournament can be entered, has legal teams and pays what it has", () => {
	const { world } = services;
	const { game } = world;
	for (const tournament of game.tournaments) {
		const { id, type, status, matchCollectionId, prizePoolAmount } = tournament;
		const collection = game.matchCollections.need(matchCollectionId);
		expect(collection.startTime < collection.endTime, `${id}`).toBe(true);
		const teams = game.fantasyTeams.where("tournamentId", id);
		expect(tournament.fantasyTeamsCount).toBe(teams.length);
		const paid = teams.reduce((sum, team) => sum + team.payout, 0);
		// The small allowance is for sums of fractions, as 0.1 + 0.2 comes out slightly above 0.3.
		expect(paid, `${id} pays more than it has`).toBeLessThanOrEqual(
			prizePoolAmount + 0.001,
		);
		// The wallet is compared only for closed tournaments; for the others just the sum of the
		// payouts is checked.
		if (status === "closed")
			for (const team of teams)
				expect(paidTo(team), `${team.id} in ${id}`).toBe(team.payout);
		// Line-ups are checked only in fantasy tournaments that still wait for their start, and
		// for the first five teams of each, against the players and prices of the first round.
		if (type !== "fantasy" || status !== "waiting") continue;
		const players = candidates(world, tournament, collection.gameweeks[0] ?? 1);
		for (const team of teams.slice(0, 5)) {
			const [gameweek] = game.gameweeks.where("fantasyTeamId", team.id);
			const { $picks } = game.fantasyPlayerCollections.need(
				gameweek?.fantasyPlayerCollectionId,
			);
			expect(isLegal(tournament, [...$picks], players), `${id}`).toBe(true);
			expect(costOf([...$picks], players)).toBeLessThanOrEqual(100);
		}
	}
});

test("all players are done when a tournament is over, those included who were left out", () => {
	const { game } = services.world;
	const closed = game.tournaments.filter(
		({ status, type }) => status === "closed" && type === "fantasy",
	);
	// Without this, an empty list would let the loop pass without checking anything.
	expect(closed.length).toBeGreaterThan(10);
	for (const { id } of closed)
		for (const round of game.gameweeks.where("tournamentId", id)) {
			const { $picks } = game.fantasyPlayerCollections.need(
				round.fantasyPlayerCollectionId,
			);
			// Picks on the bench don't count: with 11 on the field and 4 beside it, the round must
			// show 11 finished players.
			const inTeam = $picks.filter((pick) => pick.benchPosition === "field");
			expect(round.finishedPlayersCount, `${id}`).toBe(inTeam.length);
		}
});

test("entries are ranked by the points of the stage being played", async () => {
	const { tournaments } = services.world.game;
	// Any tournament with stages will do; the first one found is taken.
	const { id } = tournaments.find((one) => "stages" in one.details) ?? {};
	const path = `tournaments/${id}?limit=20&order=stage_score`;
	const answer = await (await fetch(`${services.game}/${path}`)).json();
	const teams: FantasyTeam[] = answer.fantasyTeams;
	const rounds: Gameweek[] = answer.gameweeks;
	// Pairs each team with the round at the same place in the answer, so both lists must come in
	// the same order. The round tells which stage's rank and points to take.
	const ranked = teams.map(({ extra: { stages, stageRanks } }, index) => {
		const stage = rounds[index]?.extra.stage ?? 0;
		return [stageRanks?.[stage], stages?.[stage]];
	});
	const scores = ranked.map(([, score]) => Number(score));
	// Enough different scores are needed, or the check of the order would prove little.
	expect(new Set(scores).size).toBeGreaterThan(10);
	expect(scores).toEqual(scores.toSorted((one, other) => other - one));
	// Equal scores share the better rank, and the next one skips: 30, 20, 20, 10 gives 1, 2, 2, 4,
	// as `indexOf` finds the first of the equals.
	expect(ranked).toEqual(
		scores.map((score) => [scores.indexOf(score) + 1, score]),
	);
});

test("Marcus's season shows all that may happen to an entry", async () => {
	const { game } = services.world;
	const classic = game.tournaments.find(
		(one) => one.name === "Season Classic" && one.gameType === "football",
	);
	const team = game.fantasyTeams
		.where("userId", 3)
		.find((one) => one.tournamentId === classic?.id);
	const { token } = await post(`${services.control}/tokens`, {
		email: "marcus@example.com",
	});
	const load = async (query: string) => {
		const address = `${services.game}/fantasy_teams/${team?.id}?${query}`;
		const headers = { Authorization: `Bearer kelvane ${token}` };
		return (await fetch(address, { headers })).json();
	};
	// The round is set apart as `gameweek`, since the later steps compare with it; `now` keeps the
	// rest of the answer.
	const { gameweek, ...now } = await load("");
	const types = now.gameweekTransfers.map(
		(one: GameweekTransfer) => one.transferType,
	);
	expect(types).toEqual(["free", "free", "penalized"]);
	expect(now.gameweekSubstitutions).toHaveLength(1);

	const next = await load("round=editable&context=edit");
	expect(next.gameweek.gameweek).toBe(gameweek.gameweek + 1);
	expect(next.wildcards[0].fromGameweek).toBeLessThan(next.gameweek.gameweek);
	expect(next.wildcardActivations).toEqual([]);
	const prices = newestPrices(services.world, 7);
	// Counts the players who cost more today than when they were bought. One without a current
	// price counts as 0, so not as risen.
	const risen = next.initialPrices.filter(
		(one: { realPlayerId: number; price: number }) =>
			(prices.get(one.realPlayerId)?.price ?? 0) > one.price,
	);
	expect(risen.length).toBeGreaterThan(2);

	// He plays the same line-up elsewhere, where a change of it fits as well.
	const players = candidates(services.world, need(classic), gameweek.gameweek);
	const picks: FantasyPlayer[] = next.fantasyPlayers;
	// Not a captain, because the new player takes over the captaincy of the one he replaces.
	const sold = need(
		picks.find(
			(one) => one.captaincy === "non_captain" && one.position === "midfielder",
		),
	);
	// Finds the cheapest player of the same position whose club isn't in the team yet. The low
	// price keeps the team within its budget, and the new club avoids having too many players from
	// one.
	const { realPlayerId, realTeamId } = need(
		[...players.values()]
			.filter(({ member }) => member.position === sold.position)
			.filter(({ member }) =>
				picks.every(
					(one) =>
						one.realPlayerId !== member.realPlayerId &&
						one.realTeamId !== member.realTeamId,
				),
			)
			.sort((one, other) => one.price - other.price)[0],
	).member;
	// Keeps everything else of the sold pick, such as position and captaincy.
	const bought = { ...sold, realPlayerId, realTeamId };
	// The transfer and the new line-up are sent together and must agree. `with` returns a copy
	// with one pick exchanged, so the other picks keep their places.
	const saved = await call(`${services.game}/fantasy_teams/${team?.id}`, {
		method: "PATCH",
		token,
		body: {
			transfers: [[sold.realPlayerId, realPlayerId]],
			fantasyPlayerCollection: {
				fantasyPlayersAttributes: picks.with(picks.indexOf(sold), bought),
			},
		},
	});
	expect(saved.body.error).toBe(undefined);
	const address = `${services.game}/gameweeks/${next.gameweek.id}`;
	const { gameweeks } = (await call(address, { token })).body;
	// After the change is saved, the round's answer names the other entries where it fits too.
	const there = gameweeks.map(
		(one: Gameweek) => game.tournaments.need(one.tournamentId).name,
	);
	expect(there).toEqual(["Three-round shootout"]);
});

/** The reads of the screens; ids are filled in from the data. */
const reads = (): [Api, string][] => {
	// User 5's own tournaments, plus one prediction and one pickem tournament so that these types
	// are read as well. The set keeps a tournament from being read twice.
	const { game } = services.world;
	const own = game.fantasyTeams.where("userId", 5);
	const ids = new Set(own.map((team) => team.tournamentId));
	for (const type of ["prediction", "pickem"] as const) {
		const one = game.tournaments.find((tournament) => tournament.type === type);
		if (one) ids.add(one.id);
	}
	return [
		["game", "users/@me"],
		["game", "notifications/count"],
		["game", "notifications"],
		["game", "white_labels"],
		["game", "white_labels/stats"],
		["game", "seasons/@me"],
		["game", "tournaments/@me"],
		["game", "banners?tab=active&component=kv-tournaments"],
		["game", "chat_rooms/dashboard-41"],
		["game", "books?real_match_id=501&show_all=true"],
		["game", "odds_exchanges?season_id=7&is_exchange=true"],
		["game", "odds_exchanges/1003"],
		["game", "bet_slips"],
		["wallet", "accounts/my"],
		["wallet", "bets"],
		["wallet", "player_activities"],
		...["cricket", "football", "golf"].flatMap((sport): [Api, string][] => [
			["game", `match_collections?sport=${sport}&tab=admin_created`],
			["game", `tournaments?sport=${sport}&tab=draft_and_go`],
			["game", `fantasy_teams/@me?sport=${sport}&tournamentType=fantasy`],
		]),
		...[...ids].flatMap((id): [Api, string][] => [
			["game", `tournaments/${id}`],
			["game", `tournaments/${id}?limit=20`],
			["game", `tournaments/${id}/@me`],
			["game", `tournaments/${id}/payouts`],
			["game", `real_matches?tournament_id=${id}`],
			["game", `fantasy_teams/new?tournament_id=${id}`],
		]),
		...own.map((team): [Api, string] => ["game", `fantasy_teams/${team.id}`]),
	];
};

const post = async (address: string, body: object) =>
	(await fetch(address, { method: "POST", body: JSON.stringify(body) })).json();

// The empty name stands for a visitor who isn't signed in: he sends "-" as his token and may be
// refused, which the two others may not.
test.each(["", "anna", "ada"])('what "%s" reads is complete', async (name) => {
	const { world, control } = services;
	const email = `${name}@example.com`;
	const token = name ? (await post(`${control}/tokens`, { email })).token : "-";
	const headers = { Authorization: `Bearer kelvane ${token}` };
	const derived = new Set<string>();
	// `known` holds the records that were sent, `named` those that some field points to, both
	// written as "game tournaments 41". They are compared only after the last read, since a record
	// may arrive with a different answer than the one naming it.
	const known = new Set<string>();
	const named = new Map<string, string>();
	for (const [api, path] of reads()) {
		const response = await fetch(`${services[api]}/${path}`, { headers });
		const answer = await response.json();
		if (!response.ok) {
			expect(name, `${path}: ${answer.error}`).toBe("");
			// A refusal must be about the visitor's rights; any other error fails the test.
			expect([401, 403]).toContain(response.status);
			continue;
		}
		for (const [key, value] of Object.entries(answer)) {
			// Parts of an answer that are no collection, such as a total, are skipped.
			const resource = world.resource(api, key);
			if (!resource || typeof value !== "object" || value === null) continue;
			const names = derivedNames[api as "game"][singular(resource.name)] ?? "";
			// Fields the client derives, and those beginning with "$", must not be sent.
			const banned = [...names.split(" "), ...operations];
			for (const row of [value].flat() as Entry[]) {
				known.add(`${api} ${resource.name} ${row.id}`);
				for (const [field, held] of Object.entries(row)) {
					if (banned.includes(field) || field.startsWith("$")) {
						derived.add(`${path}: ${key}.${field}`);
					}
					const target = /.Ids?$/.test(field) && world.target(resource, field);
					if (!target || held == null) continue;
					for (const id of [held].flat()) {
						// Keeps the path and field that named the record, so a failure shows where
						// to look.
						named.set(`${api} ${target} ${id}`, `${path}: ${key}.${field}`);
					}
				}
			}
		}
	}
	expect([...derived], "the client works these out itself").toEqual([]);
	// A season's last and next match are never sent with the list of seasons.
	const lost = [...named].filter(
		([record, by]) => !known.has(record) && !by.startsWith("seasons/@me"),
	);
	expect(lost, "named, but never sent").toEqual([]);
});
