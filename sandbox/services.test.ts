/*
 * Runs the sandbox services for real and talks to them over HTTP and a socket, while also reaching
 * straight into their records through `services.world`. The services start once for the whole run,
 * so the balances, tickets and tournaments that one test changes are still changed in the next.
 * The tests that move the clock end with `POST reset`, which puts the accounts back as well.
 * Expected balances therefore depend on the order in which the tests stand.
 */
import { io, type Socket } from "socket.io-client";
import { afterAll, expect, test } from "vitest";
import { candidates } from "./game/candidates";
import { draft } from "./game/drafts";
import type { Pick } from "./game/line-ups";
import type { Tournament } from "./game/tournaments";
import { start } from "./start";
import { call, client } from "./testing";

const services = await start({ speed: 0 });
afterAll(() => services.stop());
const { control, signIn, balance } = client(services);

const logIn = (fields: object) =>
	call(`${services.auth}/auth`, { method: "POST", body: fields });

/** An open tournament over one round of cricket, with a team for it. */
function openTournament(fields: Partial<Tournament>) {
	// The tournament handed back is the services' own record, not a copy, so a test can write to
	// it and the next request obeys the change. The extra `fields` are compared with ===, so
	// `suspended: false` does not match a record that leaves the field undefined.
	const { world } = services;
	const { game } = world;
	const tournament = game.tournaments.find(
		(one) =>
			one.gameType === "cricket" &&
			one.type === "fantasy" &&
			one.status === "waiting" &&
			!one.$private &&
			!one.maxFantasyTeams &&
			Object.entries(fields).every(
				([name, value]) => one[name as keyof Tournament] === value,
			),
	);
	if (!tournament) throw new Error("no such tournament in the sample data");
	const collection = game.matchCollections.need(tournament.matchCollectionId);
	const players = candidates(world, tournament, collection.gameweeks[0] ?? 1);
	const picks = draft(tournament, players, world.random("test")) ?? [];
	return { tournament, collection, players, picks };
}

/**
 * The negative ids are the sender's own. The services answer with another id for the team: two
 * users who both send -1 get different ones back.
 */
const entry = (tournament: Tournament, picks: Pick[]) => ({
	fantasyTeam: { id: -1, tournamentId: tournament.id },
	fantasyPlayerCollection: { id: -2, fantasyPlayersAttributes: picks },
});

const enter = (token: string, tournament: Tournament, picks: Pick[]) =>
	call(`${services.game}/fantasy_teams`, {
		method: "POST",
		token,
		body: entry(tournament, picks),
	});

function connect(): Promise<Socket> {
	// Naming only the websocket transport skips the long polling with which socket.io otherwise
	// begins. The listener is added in the same turn as the call to `io`, so the connection cannot
	// come before it.
	const socket = io(services.url, { transports: ["websocket"] });
	return new Promise((done) => socket.once("connect", () => done(socket)));
}

/**
 * `once` hears only what arrives after this call. Make the promise before the action that sets off
 * the event and await it afterwards, or the event may pass unheard.
 */
const heard = (socket: Socket, event: string) =>
	// biome-ignore lint/suspicious/noExplicitAny: whatever the services send
	new Promise<any>((done) => socket.once(event, done));

test("an entry takes its price, raises the pool and reaches the tournament's room", async () => {
	const token = await signIn("marcus");
	const { tournament, picks } = openTournament({ buyIn: 5, ticketOnly: false });
	// Both numbers are copied before the entry, because the entry changes this very record.
	const { fantasyTeamsCount, prizePoolAmount } = tournament;
	const before = await balance(token);
	const socket = await connect();
	socket.emit("join", { room: `fantasy#${tournament.id}` });
	const news = heard(socket, "fantasy:participate");

	const { status, body } = await enter(token, tournament, picks);
	// The second argument is only the text shown on failure, so a refusal names its reason.
	expect(status, body.error).toBe(200);
	expect(body.fantasyTeam).toMatchObject({ tournamentId: tournament.id });
	expect(body.fantasyPlayers).toHaveLength(picks.length);
	// 5.5 is the buy-in of 5 and a rake of 0.5.
	expect(await balance(token)).toBe(before - 5.5);
	expect(await news).toMatchObject({
		fantasyTeam: { id: body.fantasyTeam.id },
		tournament: { fantasyTeamsCount: fantasyTeamsCount + 1 },
	});
	expect(tournament.prizePoolAmount).toBeGreaterThanOrEqual(prizePoolAmount);
	socket.close();
});

test("entries that break a rule are refused, and cost nothing", async () => {
	// One tournament serves the whole test. Each refusal below changes one thing against an entry
	// that is accepted, so the message can be traced to that change.
	const { tournament, collection, picks, players } = openTournament({
		buyIn: 5,
		suspended: false,
		ticketOnly: false,
	});
	const [first, ...others] = picks as [Pick, ...Pick[]];
	const dearest = [...players.values()].sort((a, b) => b.price - a.price);
	// Swaps each pick for the dearest player left in the same position. `splice` takes him out of
	// the list, so nobody is picked twice and the positions stay legal; the price is what breaks
	// the rule.
	const rich = picks.map((pick) => {
		const { member } = dearest.splice(
			dearest.findIndex((one) => one.member.position === pick.position),
			1,
		)[0] as (typeof dearest)[number];
		const { realPlayerId, realTeamId } = member;
		return { ...pick, realPlayerId, realTeamId };
	});
	// At 0 the limit per real team does not bite, as Ada's entry below is accepted with it.
	// Otherwise the dearest players, who may share a team, could be refused for that instead of
	// the budget.
	tournament.maxPlayersPerTeam = 0;
	const marcus = await signIn("marcus");
	const before = await balance(marcus);
	const refused = async (token: string, team: Pick[]) =>
		(await enter(token, tournament, team)).body.message;

	expect(await refused("-", picks)).toBe("user.not_logged_in");
	// Administrators may do all that users may.
	expect((await enter(await signIn("ada"), tournament, picks)).status).toBe(
		200,
	);
	// Same team, same tournament: only Oscar's account differs.
	expect(await refused(await signIn("oscar"), picks)).toBe(
		"bet.user.cant_afford",
	);
	// One player short.
	expect(await refused(marcus, others)).toBe("fantasy_team.invalid_lineup");
	// The right number of players again, but the first of them stands there twice. `first` is only
	// a fallback for the type checker.
	expect(await refused(marcus, [...others, others[0] ?? first])).toBe(
		"fantasy_team.invalid_lineup",
	);
	expect(await refused(marcus, rich)).toBe("fantasy_team.over_budget");
	// Written directly into the live record. It is set back two lines later, so that the entry
	// after it can fail on time alone.
	tournament.type = "prediction";
	expect(await refused(marcus, picks)).toBe("fantasy_team.invalid_lineup");
	tournament.type = "fantasy";
	// The clock is put exactly on the start of the round, which already counts as closed.
	await control("POST clock", { now: collection.startTime });
	const late = await signIn("marcus");
	expect(await refused(late, picks)).toBe("tournament.closed");
	expect(await balance(late)).toBe(before);

	await control("POST reset");
	// The first test spent 5.5 of Marcus's money, so 500 shows that the reset restores accounts
	// and not only the clock.
	expect(await balance(await signIn("marcus"))).toBe(500);
});

test("a repeated entry is answered again with its first result, and paid once", async () => {
	const token = await signIn("marcus");
	const { tournament, picks } = openTournament({ buyIn: 5, ticketOnly: false });
	const post = (uuid: string, by = token) =>
		call(`${services.game}/fantasy_teams`, {
			method: "POST",
			token: by,
			body: { ...entry(tournament, picks), uuid },
		});
	const before = await balance(token);
	// Counts the paid entries by the money gone: with 5 + 0.5 for each, 11 spent makes 2. The
	// division leaves rounding errors, hence `toBeCloseTo` below.
	const entries = async () =>
		(before - (await balance(token))) / (tournament.buyIn + tournament.rake);

	// With `lose` the entry is carried out but its answer never arrives: the call rejects, and yet
	// one entry has been paid.
	await control("POST next", { path: "/game/fantasy_teams", lose: true });
	await expect(post("a")).rejects.toThrow();
	expect(await entries()).toBeCloseTo(1);
	const again = await post("a");
	expect(again.body.fantasyTeam.tournamentId).toBe(tournament.id);
	expect(await post("a")).toEqual(again);
	expect(await entries()).toBeCloseTo(1);

	// The first two posts are already under way while Ivar signs in, so the same uuid meets itself
	// before its first result is known. Ivar sends that uuid too and gets a team of his own, so a
	// uuid counts per user.
	const [first, second, other] = await Promise.all([
		post("b"),
		post("b"),
		post("b", await signIn("ivar")),
	]);
	expect(second).toEqual(first);
	expect(other.body.fantasyTeam.id).not.toBe(first.body.fantasyTeam.id);
	// Ivar's entry came out of his own account, so Marcus has paid for "a" and "b" only.
	expect(await entries()).toBeCloseTo(2);

	services.world.game.tournaments.patch(tournament, { status: "closed" });
	expect((await post("c")).status).toBe(422);
	services.world.game.tournaments.patch(tournament, { status: "waiting" });
	// The uuid refused a moment ago is accepted now: a refusal is not kept as the result of its
	// uuid.
	expect((await post("c")).status).toBe(200);
	expect(await entries()).toBeCloseTo(3);
});

test("a ticket pays one entry", async () => {
	const token = await signIn("anna");
	const { tournament, picks } = openTournament({ name: "Ticket holders" });
	const { game } = services.world;
	const ticket = game.tournamentTickets.add({
		tournamentId: tournament.id,
		buyIn: 5,
		seasonId: null,
		fantasyTeamId: null,
		createdAt: "2025-02-01T10:00:00.000Z",
		updatedAt: "2025-02-01T10:00:00.000Z",
		$userId: 5,
	});
	// Removes the other tickets, so that this one alone can pay and the second entry finds none.
	for (const other of game.tournamentTickets) {
		if (other !== ticket) game.tournamentTickets.remove(other);
	}
	expect((await enter(token, tournament, picks)).status).toBe(200);
	// The balance has not moved, so the ticket paid and not the account.
	expect(await balance(token)).toBe(100);
	expect((await enter(token, tournament, picks)).body.error).toBe(
		"tournament.ticket_only",
	);
});

test("closing a tournament pays its winners once", async () => {
	const { game, wallet } = services.world;
	const team = game.fantasyTeams.where("userId", 3).find((one) => {
		const { status } = game.tournaments.need(one.tournamentId);
		return status === "pending_confirmation";
	});
	if (!team) throw new Error("Marcus has no such entry");
	// Sets a known payout on the live record, to make the sum below exact.
	team.payout = 40;
	const address = `${services.game}/tournaments/${team.tournamentId}/confirm`;
	const token = await signIn("ada");
	const account = wallet.accounts.need(1001);
	const before = account.balance;
	const confirm = () => call(address, { method: "POST", token });
	expect((await confirm()).status).toBe(200);
	expect(account.balance).toBe(before + 40);
	// The second confirmation is refused, and the balance stays at `before + 40` instead of rising
	// to 80 more.
	expect((await confirm()).status).toBe(422);
	expect(account.balance).toBe(before + 40);
});

test("log-ins are refused for their own reasons", async () => {
	// The password is right for Anna, so the refusals of Leo and Nina come from the state of their
	// accounts.
	const right = { password: "Kelvane1" };
	const message = async (fields: object) => (await logIn(fields)).body.message;
	expect((await logIn({ email: "anna@example.com", ...right })).status).toBe(
		200,
	);
	expect(await message({ email: "leo@example.com", ...right })).toBe(
		"account_locked",
	);
	expect((await logIn({ email: "nina@example.com", ...right })).body).toEqual({
		error: "user.not_confirmed",
		message: "user.not_confirmed",
		email: "nina@example.com",
	});
	expect(await message({ email: "otto@example.com", ...right })).toBe(
		"user.invalid_login",
	);
	const tries = [];
	// The tries run one after another, since the answer depends on their count: the fourth is
	// still an ordinary refusal, the fifth gets `user.login_5`.
	for (let number = 0; number < 5; number++) {
		tries.push(await message({ email: "ella@example.com", password: "no" }));
	}
	expect(tries.slice(3)).toEqual(["user.invalid_login", "user.login_5"]);
});

test("a refresh token counts until 30 s after its use, whatever comes with it", async () => {
	const { body } = await logIn({
		email: "anna@example.com",
		password: "Kelvane1",
	});
	const refresh = (tokens: object) =>
		call(`${services.auth}/auth`, { method: "PATCH", body: tokens });
	const { refreshToken, token } = body;
	const next = await refresh({ refreshToken, token });
	expect(next.status).toBe(200);
	// Its answer may have been lost, and the browser sends it again.
	expect((await refresh({ refreshToken, token })).status).toBe(200);
	// 31 s is just past the 30 s of grace. The old refresh token now fails although a newer token
	// comes with it.
	await control("POST clock", { by: 31_000 });
	const again = await refresh({ refreshToken, token: next.body.token });
	expect(again.body.error).toBe("user.invalid_login");
	// A social sign-in brings no refresh token.
	const { body: last } = await refresh({ token: next.body.token });
	await call(`${services.auth}/auth`, {
		method: "DELETE",
		token: last.token,
		body: {},
	});
	// Signing out ends both: neither the refresh token nor the access token works any more.
	expect((await refresh({ refreshToken: last.refreshToken })).status).toBe(401);
	const { status } = await call(`${services.game}/notifications`, {
		token: last.token,
	});
	expect(status).toBe(401);
	await control("POST reset");
});

test("registering leads over the mail's link to a signed-in user", async () => {
	const register = (fields: object) =>
		call(`${services.auth}/users`, {
			method: "POST",
			body: { password: "Secret12", confirmPassword: "Secret12", ...fields },
		});
	const email = "anna+test@example.org";
	expect((await register({ email, username: "anna" })).body.error).toBe(
		"user.usernameInUse",
	);
	expect((await register({ email, username: "anna2" })).status).toBe(200);
	const mail = (await control("GET records/auth/mails")).at(-1);
	// The address stays percent-encoded, with %2B for the plus and %40 for the at sign, and goes
	// into the next URL as it is. Encoding it again would turn each % into %25.
	const [address, confirmationToken] = mail.link.split("/").slice(-2);
	const confirm = () =>
		call(`${services.auth}/confirmations/${address}`, {
			method: "PATCH",
			body: { confirmationToken },
		});
	const { token } = (await confirm()).body;
	expect(address).toBe("anna%2Btest%40example.org");
	expect((await confirm()).body.error).toBe("already_confirmed");
	// The token from the confirmation is accepted by the game service too, which already knows the
	// new user.
	const { user } = (await call(`${services.game}/users/@me`, { token })).body;
	expect(user.name).toBe("anna2");
});

test("the control port refuses and delays the next calls of a path", async () => {
	const ping = () => call(`${services.auth}/ping`);
	// Empties the log of requests, on which the count at the end rests.
	await control("DELETE requests");
	await control("POST next", {
		path: "/auth/*",
		status: 503,
		body: "down",
		times: 2,
	});
	expect(await ping()).toEqual({
		status: 503,
		body: { error: "down", message: "down" },
	});
	expect((await ping()).status).toBe(503);
	expect((await ping()).status).toBe(200);
	await control("POST next", { path: "/auth/ping", text: "<h1>Hello</h1>" });
	const page = await fetch(`${services.auth}/ping`);
	expect([page.status, await page.text()]).toEqual([200, "<h1>Hello</h1>"]);
	await control("POST next", { path: "/auth/ping", delay: 120 });
	const asked = Date.now();
	expect((await ping()).status).toBe(200);
	// 5 ms less than the delay asked for, because timers and clock readings are rounded.
	expect(Date.now() - asked).toBeGreaterThanOrEqual(115);
	// Three plain pings, the page and the delayed ping make 5, so calls with a prepared answer are
	// logged as well.
	expect(await control("GET requests?path=/auth/ping")).toHaveLength(5);
});

test("events reach their user and their room, and are sent again after a gap", async () => {
	const socket = await connect();
	socket.emit("user", { token: await signIn("anna"), whiteLabel: "kelvane" });
	socket.emit("join", { room: "live-results#7", whiteLabel: "kelvane" });
	const note = heard(socket, "notifications:count");
	// The socket's own answer proves that both messages above have arrived.
	while (!(await control("GET socket")).rooms["room live-results#7"]);
	await control("POST events", {
		user: 1005,
		event: "notifications:count",
		data: { count: 4 },
	});
	expect(await note).toEqual({ count: 4 });

	// Taken before the event goes out, so that the replay from this moment includes it.
	const at = Date.now();
	const live = { realMatches: [{ id: 502, score: [1, 0] }] };
	const order = { room: "live-results#7", event: "matches:live", data: live };
	const first = heard(socket, "matches:live");
	await control("POST events", order);
	// The first delivery has to be over before the next listener is added, or that listener would
	// catch it and prove nothing about the replay.
	await first;
	const again = heard(socket, "matches:live");
	socket.emit("live:replay", { at });
	expect(await again).toEqual(live);

	const gone = heard(socket, "disconnect");
	await control("POST socket", { cut: 50 });
	await gone;
	// The client reconnects by itself after a pause, which leaves time to add this listener once
	// the break has been heard.
	await heard(socket, "connect");
	socket.close();
});
