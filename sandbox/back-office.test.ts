/*
 * Checks what staff may do with money, tournaments, translations and users, by calling a locally
 * started server over HTTP and comparing its answers with the stores in services.world. One server
 * serves all the tests here, and a reset before each of them undoes earlier changes. Each test
 * signs in the people it needs and hands their tokens to send, so the same call can be tried with
 * different rights. Inside a test the order matters, as later steps build on the state that
 * earlier ones left.
 */
import { afterAll, beforeEach, expect, test } from "vitest";
import { start } from "./start";
import { call, client } from "./testing";

const services = await start({ speed: 0 });
afterAll(() => services.stop());
const { control, signIn, balance } = client(services);
/**
 * These stores are taken once, before the first reset, so the checks rely on a reset refilling
 * them rather than putting new ones in their place.
 */
const { game, wallet } = services.world;

beforeEach(() => control("POST reset"));

const send = (token: string, path: string, method = "GET", body?: object) =>
	call(`${services.url}/${path}`, { token, method, body });

test("a credit is noted once, and paid when it is approved", async () => {
	const [ada, oscar] = [await signIn("ada"), await signIn("oscar")];
	// The spread comes last, so a case can replace the user as well as add an amount. Every call
	// carries the same uuid, and the refused attempts must not use it up: the good credit below
	// still has to go through.
	const give = (manualCredit: object, token = ada) =>
		send(token, "wallet/v1/manual_credits", "POST", {
			manualCredit: { comment: "", user_id: 1001, ...manualCredit },
			uuid: "one credit",
		});
	expect((await give({ amount: 25 }, oscar)).status).toBe(403);
	for (const wrong of [{ amount: "-1" }, { amount: "" }, { user_id: 9 }]) {
		const { status, body } = await give({ amount: 25, ...wrong });
		expect([status, body.errors.base]).toEqual([422, [expect.any(String)]]);
	}
	const path = "/wallet/v1/manual_credits";
	// The next credit call fails for its caller, who can't tell whether it was carried out.
	// Sending it again with the same uuid must leave one request; toMatchObject also compares the
	// length of the list.
	await control("POST next", { path, lose: true });
	await expect(give({ amount: "25" })).rejects.toThrow();
	await give({ amount: "25" });
	const requests = "wallet/v1/transaction_requests";
	const listed = await send(ada, `${requests}/financial?userId=1001`);
	expect(listed.body.transactionRequests).toMatchObject([
		{ amount: 25, status: "requested", operation: "deposit" },
	]);
	expect(await balance(oscar)).toBe(0);
	const [{ id }] = listed.body.transactionRequests;
	const approved = await send(ada, `${requests}/${id}/update_status`, "PATCH", {
		transactionRequest: { status: "pending" },
	});
	// A deposit that is sent "pending" comes back "approved", while the withdrawal in the next
	// test stays at "pending".
	expect(approved.body.transactionRequest.status).toBe("approved");
	expect(await balance(oscar)).toBe(25);
});

test("a withdrawal goes one step at a time, whatever an old page sends", async () => {
	const ada = await signIn("ada");
	const decide = async (status: string) => {
		const path = "wallet/v1/transaction_requests/1050/update_status";
		const { body } = await send(ada, path, "PATCH", {
			transactionRequest: { status },
		});
		return body.error ?? body.transactionRequest.status;
	};
	const answers = [];
	// The decisions go one after another because each is judged by the state that the one before
	// left. Once the request is processing, it can neither be rejected nor go back to pending.
	for (const status of ["pending", "processing", "rejected", "pending"])
		answers.push(await decide(status));
	const refused = "transaction_request.invalid_status";
	expect(answers).toEqual(["pending", "processing", refused, refused]);
});

test("doubtful prizes are shared out anew, or left as they are", async () => {
	const ada = await signIn("ada");
	const listed = async () =>
		(await send(ada, "game/tournaments/sanity")).body.tournaments.map(
			({ id }: { id: number }) => id,
		);
	const [first, second] = await listed();
	const won = (id: number) =>
		game.fantasyTeams
			.where("tournamentId", id)
			.reduce((sum, { payout }) => sum + payout, 0);
	const { prizePoolAmount } = game.tournaments.need(first);
	// The gap must be more than 1 here: toBeCloseTo with 0 digits accepts anything within 0.5, so
	// with a smaller gap the check after the confirmation could pass without any change.
	expect(won(first)).toBeLessThan(prizePoolAmount - 1);
	await send(ada, `game/tournaments/${first}/confirm`, "POST");
	expect(won(first)).toBeCloseTo(prizePoolAmount, 0);
	expect(game.tournaments.need(first).status).toBe("closed");
	const late = await send(ada, `game/tournaments/${first}/ignore`, "POST");
	expect(late.body.error).toBe("tournament.closed");

	await send(ada, `game/tournaments/${second}/ignore`, "POST");
	// Ignoring takes the tournament off the list but leaves its status as it was, unlike
	// confirming, which closes it.
	expect(game.tournaments.need(second).status).toBe("pending_confirmation");
	const left = await listed();
	expect(left.length).toBeGreaterThan(0);
	expect(left).not.toEqual(expect.arrayContaining([first, second]));
});

test("each tournament that is to be settled counts, full ones and those of one row of the lobby", async () => {
	const ada = await signIn("ada");
	const ended = { status: "pending_confirmation" };
	const offers = [{}, { buyIn: 5 }, { buyIn: 10, maxFantasyTeams: 1 }];
	await control("POST tournaments", {
		sport: "football",
		startsIn: -90_000,
		offers: offers.map((offer) => ({ ...offer, ...ended })),
		teams: ["anna"],
	});
	// The page has to hold all the tournaments that match: with more than 50 of them the list
	// would be cut short and no longer equal the count.
	const query = "sport=football&statuses[]=pending_confirmation&per_page=50";
	const list = await send(ada, `game/tournaments?${query}`);
	const counts = await send(
		ada,
		"game/tournaments/@me?status=pending_confirmation",
	);
	expect(counts.body.tournamentSports.football).toBe(
		list.body.tournaments.length,
	);
});

test("an operator who didn't answer is told again", async () => {
	const ada = await signIn("ada");
	const failed = async () =>
		(await send(ada, "game/tournament_connections")).body;
	const { tournamentConnections, betSlips, whiteLabels } = await failed();
	expect(betSlips[0].failure).toBe("timeout");
	expect(whiteLabels).toHaveLength(2);
	const retry = async (path: string) =>
		(await send(ada, `game/${path}/retry`, "POST")).status;
	const [one, other] = tournamentConnections;
	expect(await retry(`tournament_connections/${one.id}`)).toBe(200);
	// The second connection can't be retried, so the list below shrinks by one and not by two.
	expect(await retry(`tournament_connections/${other.id}`)).toBe(422);
	expect(await retry(`bet_slips/${betSlips[0].id}`)).toBe(200);
	const left = await failed();
	expect(left.tournamentConnections).toHaveLength(
		tournamentConnections.length - 1,
	);
	expect(left.betSlips).toHaveLength(betSlips.length - 1);
});

test("super administrators find whom a campaign has brought and who has paid in", async () => {
	const [ada, vera] = [await signIn("ada"), await signIn("vera")];
	const find = (query: string, token = vera) =>
		send(token, `wallet/v1/users/for_tickets?${query}`);
	expect((await find("scope=campaign&code=spring", ada)).status).toBe(403);
	const spring = (await find("scope=campaign&code=spring")).body.users;
	expect(spring).toContainEqual(expect.objectContaining({ name: "ella" }));
	expect((await find("scope=campaign&code=autumn")).body.error).toBe(
		"campaign.not_found",
	);
	const now = new Date(services.world.clock.now());
	// Date carries a month of -1 over into the year before, so this works in January too. On 15
	// March the period runs from 1 February to 1 March, by the world's clock and not the
	// machine's.
	const month = (offset: number) =>
		new Date(now.getFullYear(), now.getMonth() + offset, 1).toISOString();
	const period = `from=${month(-1)}&to=${month(0)}`;
	const depositors = async (range: string) =>
		(await find(`scope=deposits&q=x&code=y&${period}&${range}`)).body.users
			.length;
	const all = await depositors("min=0&max=1000");
	expect(all).toBeGreaterThan(10);
	expect(await depositors("min=0&max=100")).toBeLessThan(all);
	expect(await depositors("min=2000&max=3000")).toBe(0);
});

test("an emptied text brings the original one back", async () => {
	const sam = await signIn("sam");
	const write = (value: string) =>
		send(sam, "game/translations", "POST", {
			locale: "no",
			key: "prompt.yes",
			value,
		});
	const read = async () =>
		(await send("-", "game/translations/no")).body.prompt.yes;
	const before = await read();
	await write("Ja!");
	expect(await read()).toBe("Ja!");
	expect((await write("")).body.translation.username).toBe("sam");
	expect(await read()).toBe(before);
});

test("administrators alone see the way to somebody's new password, and what he has won", async () => {
	const [ada, sam] = [await signIn("ada"), await signIn("sam")];
	const ella = async (token: string) =>
		(await send(token, "auth/users?username=ella&$sort[id]=1")).body.users[0];
	const { resetPasswordToken, resetPasswordSentAt } = await ella(ada);
	expect(resetPasswordSentAt).toBeTruthy();
	const valid = await send(
		"-",
		`auth/auth/reset?resetToken=${resetPasswordToken}`,
	);
	expect(valid.body).toEqual({ valid: true });
	expect((await ella(sam)).resetPasswordToken).toBeUndefined();

	const path = "game/bet_slips/user-cop/1003";
	expect((await send(sam, path)).status).toBe(403);
	const { fantasy, moxley } = (await send(ada, path)).body;
	const { fantasyBuyIn, fantasyRake, fantasyPayout } = fantasy;
	// The figure is a fraction of the costs: 55 paid out on a buy-in of 100 and a rake of 10 gives
	// 0.5.
	expect(fantasy.fantasyProfitPercentage).toBeCloseTo(
		fantasyPayout / (fantasyBuyIn + fantasyRake),
	);
	// A bet whose pool isn't found counts too, as undefined differs from "fantasy". The wallet
	// files these bets under 10, while the path has 1003 for the same person.
	expect(moxley.moxleyBetsCount).toBe(
		wallet.bets
			.where("userId", 10)
			.filter(({ poolId }) => wallet.pools.get(poolId)?.game !== "fantasy")
			.length,
	);
});
