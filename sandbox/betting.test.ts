import { afterAll, beforeEach, expect, test } from "vitest";
import type { OddsExchange } from "./game/odds-exchanges";
import { start } from "./start";
import { call, client } from "./testing";

const services = await start({ speed: 0 });
afterAll(() => services.stop());
const { control, signIn, balance } = client(services);
const { game } = services.world;
const DAY = 24 * 60 * 60 * 1000;

beforeEach(() => control("POST reset"));

const read = async (token: string, path: string) =>
	(await call(`${services.game}/${path}`, { token })).body;

const send = (token: string, path: string, body?: object, method = "POST") =>
	call(`${services.game}/${path}`, { method, token, body });

/** The odds of a book: home, draw and away, or over and under. */
const oddsOf = (bookId: number) => [...game.odds.where("bookId", bookId)];

const slip = (picks: [number, number][], stake = 12, uuid?: string) => ({
	betSlip: {
		id: -1,
		stake,
		bets: picks.map(([oddsId, lockedOdds]) => ({ oddsId, lockedOdds })),
	},
	uuid,
});

test("a slip is paid once, keeps the prices it was sent with, and wins when its matches are confirmed", async () => {
	const marcus = await signIn("marcus");
	const before = await balance(marcus);
	const [home, draw, away] = oddsOf(20);
	if (!home || !draw || !away) throw new Error("no book 20");
	await control(`PATCH records/game/odds/${home.id}`, { odds: 1.9 });
	const slips = [home, draw, away].map((one) => slip([[one.id, 2.1]], 12));
	const answers = [];
	for (const [index, body] of slips.entries())
		for (const _ of [1, 2])
			answers.push(
				await send(marcus, "bet_slips", { ...body, uuid: `slip ${index}` }),
			);
	const ids = new Set(answers.map(({ body }) => body.betSlip.id));
	expect(ids.size).toBe(3);
	expect(await balance(marcus)).toBe(before - 36);

	const [id] = ids;
	const placed = await read(marcus, `bet_slips/${id}`);
	expect(placed).toMatchObject({
		betSlip: { stake: 12, maxWin: 25.2, status: "pending" },
		bets: [{ oddsId: home.id, lockedOdds: 2.1 }],
		books: [{ id: 20 }],
	});
	expect(placed.odds).toHaveLength(3);
	const anna = await signIn("anna");
	expect((await read(anna, `bet_slips/${id}`)).error).toBe("user.not_allowed");

	await control("POST clock", { by: 5 * DAY });
	const statuses = [...ids].map((one) => game.betSlips.need(one).status);
	expect(statuses.sort()).toEqual(["lost", "lost", "won"]);
	const ledger = services.world.wallet.bets.filter(
		({ uid, status }) => ids.has(uid) && status === "distributed",
	);
	expect(ledger).toHaveLength(1);
	const [win] = services.world.wallet.transactions.filter(
		({ betId, kind }) => betId === ledger[0]?.id && kind === "distribute",
	);
	expect(win?.amount).toBe(25.2);
});

test("what can't be bet on costs nothing", async () => {
	const marcus = await signIn("marcus");
	const before = await balance(marcus);
	const [home, draw] = oddsOf(20);
	const [over] = oddsOf(10);
	if (!home || !draw || !over) throw new Error("no such books");
	game.odds.patch(draw, { disable: true });
	game.books.patch(game.books.need(10), { disabled: true });
	const cases: [string, object, string?][] = [
		["a price switched off", slip([[draw.id, 3.3]])],
		["a book switched off", slip([[over.id, 1.8]])],
		["nothing", slip([]), "bet_slips.invalid"],
		["no stake", slip([[home.id, 2.1]], 0), "bet_slips.invalid"],
		["less than nothing", slip([[home.id, 2.1]], -5), "bet_slips.invalid"],
		["more than there is", slip([[home.id, 2.1]], 999), "bet.user.cant_afford"],
	];
	for (const [what, body, error = "bet_slips.closed"] of cases) {
		const answer = await send(marcus, "bet_slips", body);
		expect([what, answer.body.error]).toEqual([what, error]);
	}
	const guest = await send("-", "bet_slips", slip([[home.id, 2.1]]));
	expect(guest.status).toBe(401);
	expect(await balance(marcus)).toBe(before);

	const { startTime } = game.realMatches.need(501);
	await control("POST clock", { now: Date.parse(startTime) + 1000 });
	const late = await send(
		await signIn("marcus"),
		"bet_slips",
		slip([[home.id, 2.1]]),
	);
	expect(late.body.error).toBe("bet_slips.closed");
});

const order = (oddsId: number, more: object) => ({
	bets: { exchange: { id: -1, oddsId, type: "back", ...more } },
});

test("an order that is answered in full leaves the market, and pays by how its match ends", async () => {
	const path = "odds_exchanges?season_id=7&is_exchange=true&book_id=30";
	const anna = await signIn("anna");
	const [home] = oddsOf(30);
	if (!home) throw new Error("no book 30");
	const open = async (): Promise<OddsExchange[]> =>
		(await read("-", path)).oddsExchanges;
	const lay = (await open()).find(({ odds }) => odds === 2.4);
	const exchange = { odds: 2.4, stake: "50.00", counterBetId: lay?.id };
	const answered = await send(anna, "odds_exchanges", order(home.id, exchange));
	expect(answered.body.oddsExchanges).toEqual([]);
	expect((await open()).some(({ id }) => id === lay?.id)).toBe(false);
	expect(await balance(anna)).toBe(50);

	const again = await send(anna, "odds_exchanges", order(home.id, exchange));
	expect(again.body.error).toBe("closed");
	const dear = { type: "lay", odds: 3, stake: 40 };
	const poor = await send(anna, "odds_exchanges", order(home.id, dear));
	expect(poor.body.error).toBe("not_enough_money");
	const bad = await send(
		anna,
		"odds_exchanges",
		order(home.id, { odds: 2, stake: -5 }),
	);
	expect(bad.body.error).toBe("invalid");

	// Half of this one is answered: the other half comes back, however the match ends.
	const half = { type: "lay", odds: 2, stake: 20 };
	const { body } = await send(anna, "odds_exchanges", order(home.id, half));
	const [{ id }] = body.oddsExchanges;
	await control("POST orders", { id, amount: 10 });
	expect(await balance(anna)).toBe(30);
	await control("POST clock", { by: 5 * DAY });
	const isHome = game.assertions.need(home.assertionId).status === "won";
	const money = await balance(await signIn("anna"));
	expect(money).toBe(isHome ? 30 + 120 + 10 : 30 + 20 + 10);
});
