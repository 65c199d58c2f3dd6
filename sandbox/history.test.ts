/*
 * Checks over HTTP and a socket what users see of the past: line-ups by round, the history with
 * its sums, bets, books and chat messages. One set of services runs for all tests, and a reset
 * before each test brings its data back to the start. The tests arrange tournaments through the
 * control port, sign in as seeded people and read the answers as a client would. Some also look
 * into the world behind the services, which runs in the same process.
 */
import { io } from "socket.io-client";
import { afterAll, beforeEach, expect, test } from "vitest";
import type { Assertion } from "./game/assertions";
import type { BetSlip } from "./game/bet-slips";
import type { FantasyPlayer } from "./game/fantasy-players";
import type { FantasyTeam } from "./game/fantasy-teams";
import { start } from "./start";
import { call, client } from "./testing";

const services = await start({ speed: 0 });
afterAll(() => services.stop());
const { control, signIn } = client(services);
/**
 * In seconds, as the control port takes the starts of rounds and matches; sums with `Date.now()`
 * need a factor of 1000.
 */
const HOUR = 3600;
const DAY = 24 * HOUR;

beforeEach(() => control("POST reset"));

/**
 * Gives the body whatever the status was, so a refusal shows as `error` in it.
 */
const read = async (token: string, path: string) =>
	(await call(`${services.game}/${path}`, { token })).body;

/**
 * The players get the ids 101 to 106, and in round 3 each scores his place in the list, from 0 to
 * 5. Marcus's entry thus has 0, 1, 2, 3 and 4 points, and with the 3 of captain 104 doubled it
 * comes to 13.
 */
const players = [
	{ position: "goalkeeper", club: 1 },
	{ position: "defender", club: 1 },
	{ position: "midfielder", club: 2 },
	{ position: "forward", club: 2 },
	{ position: "forward", club: 1 },
	{ position: "forward", club: 3 },
].map((one, index) => ({
	...one,
	id: 101 + index,
	price: 6,
	scores: { 1: 2, 2: 4, 3: index },
}));

/** Marcus's entry 55 in tournament 12, with the third of six rounds being played. */
const cup = () =>
	control("POST tournaments", {
		sport: "football",
		players,
		rounds: Object.fromEntries(
			[-14, -7, -0.02, 7, 14, 21].map((days, index) => [index + 1, days * DAY]),
		),
		offers: [{ id: 12, gameType: "five_a_side", budget: 40, captains: 1 }],
		teams: [
			{ id: 55, name: "marcus", lineUp: { c: 104, f: [101, 102, 103, 105] } },
		],
	});

test("an entry can be seen in every round, and its later ones follow an edit", async () => {
	// Round 3 began 0.02 days ago, about 29 minutes, so it is being played while rounds 4 to 6 can
	// still be changed.
	await cup();
	const token = await signIn("marcus");
	const now = await read(token, "fantasy_teams/relevant?tournament_id=12");
	expect([now.fantasyTeam.id, now.gameweek.gameweek]).toEqual([55, 3]);
	// The captain counts twice.
	expect(now.gameweek.score).toBe(0 + 1 + 2 + 3 * 2 + 4);
	expect(now.gameweek.activePlayersCount).toBe(5);

	// The plain sort compares as text, which is in order for these ids because all have three
	// digits.
	const inTeam = async (round: number) => {
		const answer = await read(token, `fantasy_teams/55?round=${round}`);
		expect(answer.gameweek.gameweek).toBe(round);
		const all: FantasyPlayer[] = answer.fantasyPlayers;
		return all.map((one) => one.realPlayerId).sort();
	};
	expect(await inTeam(6)).toEqual([101, 102, 103, 104, 105]);
	const next = await read(token, "fantasy_teams/55?context=edit");
	// The new player needs the club from his own membership, since the copied entry would
	// otherwise keep that of player 105.
	const { realTeamId } =
		services.world.game.realTeamMemberships.where("realPlayerId", 106).at(-1) ??
		{};
	const saved = await call(`${services.game}/fantasy_teams/55`, {
		method: "PATCH",
		token,
		body: {
			transfers: [[105, 106]],
			fantasyPlayerCollection: {
				fantasyPlayersAttributes: next.fantasyPlayers.map(
					(one: FantasyPlayer) =>
						one.realPlayerId === 105
							? { ...one, realPlayerId: 106, realTeamId }
							: one,
				),
			},
		},
	});
	expect(saved.body.error).toBe(undefined);
	// The round being played keeps its line-up; the swap shows from round 4 on.
	expect(await inTeam(3)).toContain(105);
	for (const round of [4, 5, 6]) expect(await inTeam(round)).toContain(106);
});

test("the history counts every sport, whole days, and what its rows add up to", async () => {
	// The reset has put tournaments back, and any entry of ella's in them would upset the exact
	// counts below.
	await control("DELETE tournaments");
	const end = Date.now() - 30 * DAY * 1000;
	for (const [sport, entries] of [
		["football", 17],
		["cricket", 2],
	] as const) {
		await control("POST tournaments", {
			sport,
			// Matches that are arranged this way take four hours.
			startsIn: -30 * DAY - 4 * HOUR,
			offers: Array(entries).fill({ status: "closed", buyIn: 5 }),
			teams: ["ella"],
		});
	}
	const token = await signIn("ella");
	const history = (query: string) =>
		read(token, `fantasy_teams?per_page=15&descending=true&${query}`);
	const { fantasyTeams, groups, total, sports } = await history(
		"page=1&sport=football&group=end_time",
	);
	// Pages count from 0: of 17 entries the first page takes 15, which leaves 2 for page 1. The
	// total and the counts by sport don't depend on the page.
	expect([fantasyTeams.length, total]).toEqual([2, 17]);
	expect(sports).toEqual({ football: 17, cricket: 2 });
	// Year and month without a dash: "2025-03-09" becomes "2503".
	const month = new Date(end).toISOString().slice(2, 7).replace("-", "");
	// Each entry cost 5 and a fee of 0.5. Ella played alone and won her 5 back, so 17 entries make
	// 93.5 paid and 85 won.
	expect(groups).toEqual({ [month]: { buyIn: 17 * 5.5, payout: 17 * 5 } });

	// What is still to be played, and what was called off, is no loss.
	await control("POST tournaments", {
		sport: "football",
		startsIn: DAY,
		offers: [{ buyIn: 5 }, { buyIn: 5, status: "cancelled" }],
		teams: ["ella"],
	});
	// The stats cover both sports, 17 + 2 = 19 entries. The sum for the day includes the fee, 19 *
	// 5.5 = 104.5, while the totals split it into 95 and 9.5.
	const day = new Date(end).toISOString().slice(0, 10);
	expect(await read(token, "fantasy_teams/stats")).toMatchObject({
		itm: 1,
		rois: [{ day, sum: 19 * 5.5, payout: 19 * 5 }],
		totalBuyIn: 19 * 5,
		totalRake: 19 * 0.5,
		tournamentsCount: 19,
	});

	// One entry matches and stands on page 0, so page 1 is empty while the total still counts it.
	const [team]: FantasyTeam[] = fantasyTeams;
	const found = await history(`page=1&tournamentId=${team?.tournamentId}`);
	expect([found.fantasyTeams, found.total]).toEqual([[], 1]);

	// The upper bound is a day, not a moment: given as midnight it takes in whatever ended later
	// that day, and a day earlier it leaves all 19 out.
	const midnight = new Date(end).setUTCHours(0, 0, 0, 0);
	const until = (to: number) =>
		history(`dateRange[from]=1&dateRange[to]=${to}`);
	expect((await until(midnight)).total).toBe(19);
	expect((await until(midnight - DAY * 1000)).total).toBe(0);
});

test("everybody sees his own bets, sorted and by the page", async () => {
	const marcus = await signIn("marcus");
	for (const path of ["bet_slips", "odds_exchanges/bet_list"]) {
		const page = (number: number, more = "") =>
			read(marcus, `${path}?page=${number}${more}`);
		// Two pages hold all of his bets, so together they must reach the total; more than 30
		// seeded bets would break this.
		const [first, second] = [await page(0), await page(1)];
		const slips: BetSlip[] = [...first.betSlips, ...second.betSlips];
		expect([first.betSlips.length, slips.length]).toEqual([15, first.total]);
		const times = slips.map((slip) => slip.createdAt);
		expect(times).toEqual(times.toSorted().reverse());
		const statuses = new Set(slips.map((slip) => slip.status));
		expect(statuses).toContain("pending");
		expect(statuses).toContain("won");
		expect(statuses).toContain("lost");
		const sorted = await page(0, "&order=stake&descending=false");
		// The order has to be made before the page is cut: expected are the 15 lowest stakes of
		// both pages, not the first page sorted.
		const stakes = slips.map((slip) => slip.stake).sort((a, b) => a - b);
		expect(sorted.betSlips.map((slip: BetSlip) => slip.stake)).toEqual(
			stakes.slice(0, 15),
		);

		const others = await read(await signIn("anna"), path);
		const ids = new Set(slips.map((slip) => slip.id));
		expect(others.total).toBeGreaterThan(0);
		expect(others.betSlips.some(({ id }: BetSlip) => ids.has(id))).toBe(false);
		// The token "-" belongs to nobody.
		expect((await read("-", path)).error).toBe("user.not_logged_in");
	}
});

test("books are about the players of one's own line-up and their clubs", async () => {
	await cup();
	const token = await signIn("marcus");
	const { gameweek, matchCollection, fantasyPlayers } = await read(
		token,
		"fantasy_teams/55?round=4",
	);
	const path = `books?match_collection_id=${matchCollection.id}&fantasy_player_collection_id=${gameweek.fantasyPlayerCollectionId}`;
	// Players 101, 102 and 105 are in club 1, 103 and 104 in club 2. Five books with two odds each
	// and a match book with three make 6 books and 13 odds.
	const { books, odds, assertions, scores } = await read(token, path);
	const ids = fantasyPlayers.map((one: FantasyPlayer) => one.realPlayerId);
	const about = new Set(
		assertions.flatMap((one: Assertion) => one.realPlayerId ?? []),
	);
	expect([...about].sort()).toEqual(ids.sort());
	expect(Object.keys(scores.realPlayer).map(Number)).toEqual(ids.sort());
	// A book for each player, and one for the match in which their two clubs meet.
	expect([books.length, odds.length]).toEqual([6, 5 * 2 + 3]);
	// The line-up for round 4 is still secret, so another player may not ask for its books.
	const anna = await signIn("anna");
	expect((await read(anna, path)).error).toBe("gameweeks.no_peeking");
});

test("a message reaches its room as it was typed, with the sender's role", async () => {
	const { url, game } = services;
	const socket = io(url, { transports: ["websocket"] });
	// Both listeners are set before anything is awaited, so neither the connection nor the message
	// can be missed.
	const heard = new Promise<object>((done) => socket.once("chatMessage", done));
	await new Promise<void>((done) => socket.once("connect", done));
	// The socket's room carries the brand in its name, while the path below gives the last part
	// alone.
	socket.emit("join", { room: "chat/kelvane/dashboard-812" });
	const [ada, marcus] = [await signIn("ada"), await signIn("marcus")];
	const { chatRoom } = await read(ada, "chat_rooms/dashboard-812");
	const write = (token: string) =>
		call(`${game}/chat_messages`, {
			method: "POST",
			token,
			body: {
				chatMessage: { id: -1, content: "hello ", chatRoomId: chatRoom.id },
			},
		});
	await write(ada);
	// The space at the end has to survive, in the live message as well as in the stored one.
	const message = { content: "hello ", userId: 4 };
	expect(await heard).toMatchObject({
		chatMessage: message,
		users: [{ id: 4, role: "admin" }],
	});
	socket.close();
	expect(await read(marcus, "chat_rooms/dashboard-812")).toMatchObject({
		chatMessages: [message],
		users: [{ id: 4, role: "admin" }],
	});
	// Marcus is user 3 in the games, and ada, an administrator, is user 4.
	await call(`${game}/users/3/mute`, {
		method: "POST",
		token: ada,
		body: { muted_until: new Date(Date.now() + HOUR * 1000) },
	});
	expect((await write(marcus)).body.error).toBe("user.muted");
});

test("somebody writes now and then, but only while the match day runs", async () => {
	const { chatMessages } = services.world.game;
	const before = chatMessages.size;
	// Milliseconds: ten minutes pass at speed 0 without a message, and then a single second at
	// speed 1 brings one.
	await control("POST clock", { by: 10 * 60_000 });
	expect(chatMessages.size).toBe(before);
	await control("POST speed", { speed: 1 });
	await control("POST clock", { by: 1000 });
	expect(chatMessages.size).toBeGreaterThan(before);
});
