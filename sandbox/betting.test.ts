/*
 * Places bet slips and exchange orders over HTTP, edits the books behind them, and checks prices,
 * refusals, balances and payouts. Matches are settled by moving the world's clock on by five days;
 * the outcome is then read from the stores, and the expected payouts are worked out from the score
 * that the match got. After a jump of the clock the tests sign in again before they make further
 * calls. A reset before each test restores balances and books, which the fixed ids and sums rely
 * on.
 */
import { afterAll, beforeEach, expect, test } from "vitest";
import type { Bet } from "./game/bets";
import type { OddsExchange } from "./game/odds-exchanges";
import { start } from "./start";
import { call, client } from "./testing";
import { betFor } from "./wallet/bets";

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

/**
 * Each pick is an odds id with the price that the player saw, which needn't be the current one. A
 * uuid is given only where a slip is sent more than once.
 */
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
	// The price falls to 1.9 before anything is sent, so the placed slip shows that the 2.1 it
	// carries is what counts: 12 × 2.1 = 25.2.
	await control(`PATCH records/game/odds/${home.id}`, { odds: 1.9 });
	const slips = [home, draw, away].map((one) => slip([[one.id, 2.1]], 12));
	const answers = [];
	// Each slip is sent twice under one uuid: the six answers must name three slips, and 3 × 12 =
	// 36 is taken.
	for (const [index, body] of slips.entries())
		for (const _ of [1, 2])
			answers.push(
				await send(marcus, "bet_slips", { ...body, uuid: `slip ${index}` }),
			);
	const ids = new Set(answers.map(({ body }) => body.betSlip.id));
	expect(ids.size).toBe(3);
	expect(await balance(marcus)).toBe(before - 36);

	// A Set keeps the order of insertion, so this is the slip on home.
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

	// By then the match is over and its result confirmed. One slip lies on each outcome, so
	// exactly one wins whatever the score, and sorting makes the check independent of which.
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

test("a slip stores the win that players have read, from total odds of two decimals", async () => {
	const marcus = await signIn("marcus");
	const picks: [number, number][] = [
		[1001, 2.1],
		[1006, 2.44],
	];
	// 2.1 × 2.44 is 5.124, which is rounded to 5.12 before the stake comes in: 20 × 5.12 = 102.4.
	// Rounding only at the end would give 102.48.
	const answer = await send(marcus, "bet_slips", slip(picks, 20));
	expect(answer.body.betSlip.maxWin).toBe(102.4);
});

test("what can't be bet on costs nothing", async () => {
	const marcus = await signIn("marcus");
	const before = await balance(marcus);
	const [home, draw] = oddsOf(20);
	const [over] = oddsOf(10);
	if (!home || !draw || !over) throw new Error("no such books");
	// Only these two are switched off. The price for home stays open, so that the cases with a bad
	// stake meet the checks on money and not "bet_slips.closed".
	game.odds.patch(draw, { disable: true });
	game.books.patch(game.books.need(10), { disabled: true });
	const cases: [string, object, string?][] = [
		["a price switched off", slip([[draw.id, 3.3]])],
		["a book switched off", slip([[over.id, 1.8]])],
		["a price deleted", slip([[999_999, 1.8]])],
		["nothing", slip([]), "bet_slips.invalid"],
		["no stake", slip([[home.id, 2.1]], 0), "bet_slips.invalid"],
		["less than nothing", slip([[home.id, 2.1]], -5), "bet_slips.invalid"],
		["more than there is", slip([[home.id, 2.1]], 999), "bet.user.cant_afford"],
	];
	// A case without an error of its own expects "bet_slips.closed". Its name is compared along
	// with the answer, so that a failure tells which case it was.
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
	// A page that asks again learns that it is closed.
	const offered = "books?real_match_id=501";
	expect((await read("-", offered)).books).toEqual([]);
	expect((await read(await signIn("ada"), offered)).books).not.toEqual([]);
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
	// The order backs home against the lay order named by counterBetId and covers it whole, so
	// neither is left open.
	const exchange = { odds: 2.4, stake: "50.00", counterBetId: lay?.id };
	const answered = await send(anna, "odds_exchanges", order(home.id, exchange));
	expect(answered.body.oddsExchanges).toEqual([]);
	expect((await open()).some(({ id }) => id === lay?.id)).toBe(false);
	expect(await balance(anna)).toBe(50);

	const again = await send(anna, "odds_exchanges", order(home.id, exchange));
	expect(again.body.error).toBe("closed");
	// A lay order ties up what it may have to pay, stake × (odds − 1): 40 × 2 = 80 is more than
	// the 50 she has, though the stake alone would fit.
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
	// The 30 is what she had left. If home wins, her back order pays 50 × 2.4 = 120. Otherwise the
	// answered half of the lay order returns its 10 with 10 won. The unanswered 10 comes back in
	// both cases.
	expect(money).toBe(isHome ? 30 + 120 + 10 : 30 + 20 + 10);
	const betId = betFor(services.world, "exchange", id)?.id ?? 0;
	const moves = services.world.wallet.transactions.where("betId", betId);
	expect(moves.map(({ kind, amount }) => [kind, amount])).toEqual([
		["buyin", 20],
		["buyin_refund", 10],
		...(isHome ? [] : [["distribute", 20]]),
	]);
	const { betSlips } = await read(
		await signIn("anna"),
		"odds_exchanges/bet_list",
	);
	expect(betSlips).toContainEqual(
		expect.objectContaining({ id, payout: isHome ? 10 : 20 + 10 }),
	);
});

test("a book takes new lines and prices, but what somebody has bet on stays", async () => {
	const [ada, anna] = [await signIn("ada"), await signIn("anna")];
	const [over, under] = oddsOf(13);
	if (!over || !under) throw new Error("no book 13");
	const { realPlayerId } = game.assertions.need(over.assertionId);
	// Makes the two sides of a line, over first. Negative ids stand for prices that the server has
	// yet to number.
	const line = (value: number, row: number, ids = [-1, -2], price = 1.9) =>
		ids.map((id, index) => ({
			id,
			odds: price,
			row,
			value,
			over: index === 0,
			realPlayerId,
			realMatchId: 501,
		}));
	const first = (value: number) => line(value, 0, [over.id, under.id], 1.95);
	const patch = (odds: object[], event = "points") =>
		send(
			ada,
			"books/13",
			{ book: { game: "range", event, isExchange: false, odds } },
			"PATCH",
		);
	const saved = await patch([...first(5), ...line(9, 2)]);
	expect(saved.body).toMatchObject({
		book: { id: 13 },
		assertionGroups: [{ game: "range", event: "points" }],
		odds: [{ id: over.id, odds: 1.95, row: 0 }, { row: 0 }, { row: 2 }, {}],
	});
	const second = saved.body.odds[2].id;
	expect(second).toBeGreaterThan(0);

	expect(
		(await send(anna, "bet_slips", slip([[over.id, 1.9]], 5))).status,
	).toBe(200);
	// Nobody has bet on under itself, but it is the other side of the line that over belongs to,
	// and so it must stay.
	const refused = await send(ada, `odds/${under.id}`, undefined, "DELETE");
	expect(refused.body.error).toBe("book.has_bets");
	expect((await patch(first(6))).body.error).toBe("book.has_bets");
	expect((await patch(first(5), "goals")).body.error).toBe("book.has_bets");
	// With a bet on the line its value and event are fixed, yet the same line can be saved again.
	// The line in row 2 isn't sent this time and still exists afterwards, as its own DELETE below
	// succeeds.
	expect((await patch(first(5))).status).toBe(200);
	expect((await send(ada, "books/13", undefined, "DELETE")).status).toBe(422);
	expect((await send(ada, `odds/${second}`, undefined, "DELETE")).status).toBe(
		200,
	);
	const { odds, bets } = await read(ada, "books?real_match_id=501");
	const ids = odds.map(({ id }: { id: number }) => id);
	expect([ids.includes(under.id), ids.includes(second)]).toEqual([true, false]);
	expect(bets.some((bet: Bet) => bet.oddsId === over.id)).toBe(true);
	expect((await send(anna, "books/15", undefined, "DELETE")).status).toBe(403);
});

// The book stands at 5 points, so each case changes one thing: the line to 9, or the event to
// goals.
test.each([
	["line", 9, "points"],
	["event", 5, "goals"],
])(
	"nobody bets on another %s than the one that he has picked",
	async (_, value, event) => {
		const [ada, marcus] = [await signIn("ada"), await signIn("marcus")];
		const before = await balance(marcus);
		const picked = oddsOf(13);
		const odds = picked.map(({ id, odds, row }) => ({ id, odds, row, value }));
		const book = { game: "pivot", event, odds };
		const { body } = await send(ada, "books/13", { book }, "PATCH");
		// The edit goes through because nobody has bet yet, and the prices come back unchanged. A
		// player with an old page can't tell from the price that the bet is now another one, so
		// the ids he picked must be closed to slips and orders alike.
		expect(body.odds).toMatchObject(picked.map(({ odds }) => ({ odds })));
		expect(body.assertions).toMatchObject([{ over: true, value }, { value }]);
		for (const { id } of picked) {
			const bet = await send(marcus, "bet_slips", slip([[id, 1.9]]));
			const terms = order(id, { odds: 1.9, stake: 5 });
			const traded = await send(marcus, "odds_exchanges", terms);
			const errors = [bet, traded].map((answer) => answer.body.error);
			expect(errors).toEqual(["bet_slips.closed", "closed"]);
		}
		expect(await balance(marcus)).toBe(before);
	},
);

test("a draw is decided in the match of the others, wherever the book came from", async () => {
	const ada = await signIn("ada");
	const [home, away] = game.realMatches.need(501).realTeamIds;
	// The draw names neither team nor match and must take the match from the other two choices.
	const { body } = await send(ada, "books", {
		book: {
			id: -1,
			game: "match",
			event: "goals",
			odds: [
				{ id: -1, odds: 2, value: 0, realTeamId: away, realMatchId: 501 },
				{ id: -2, odds: 3, draw: true },
				{ id: -3, odds: "2.5", value: 0, realTeamId: home, realMatchId: 501 },
			],
		},
	});
	const marcus = await signIn("marcus");
	const ids: number[] = body.odds.map(({ id }: { id: number }) => id);
	const slips = [];
	for (const id of ids)
		slips.push((await send(marcus, "bet_slips", slip([[id, 2]]))).body.betSlip);
	await control("POST clock", { by: 5 * DAY });
	const statuses = slips.map(({ id }) => game.betSlips.need(id).status);
	const { score = [0, 0] } = game.realMatches.need(501);
	// The sign of home minus away, moved up by one, is the winner's place in the order sent, away
	// first: 1–3 gives 0 (away), 2–2 gives 1 (draw), 3–1 gives 2 (home).
	const winner = Math.sign(score[0] - score[1]) + 1;
	expect(statuses).toEqual(
		[0, 1, 2].map((place) => (place === winner ? "won" : "lost")),
	);
});

test("lines and handicaps pay by what people read, half a unit below what is stored", async () => {
	const ada = await signIn("ada");
	const [home, away] = game.realMatches.need(501).realTeamIds;
	const open = async (kind: string, odds: object[]) => {
		const book = {
			id: -1,
			game: kind,
			event: "goals",
			odds: odds.map((one, index) => ({
				...{ id: -1 - index, odds: 2, realMatchId: 501 },
				...one,
			})),
		};
		const { body } = await send(ada, "books", { book });
		return body.error ?? body.assertions.map(({ id }: { id: number }) => id);
	};
	const values = [-2, -1, 0, 1, 2, 3];
	const lines: number[] = await open(
		"total",
		values.map((value) => ({ value: value + 3, over: true })),
	);
	// Each handicap gets a book of its own. With 2 stored for home and 1 − 2 = −1 for away, people
	// read 1.5 and −1.5, so exactly one side wins.
	const handicaps: number[] = [];
	for (const value of values)
		handicaps.push(
			...(await open("duel", [
				{ realTeamId: home, value },
				{ realTeamId: away, value: 1 - value },
			])),
		);
	// Below half a line a result can lie.
	const half = [{ value: 2.5, over: true }];
	expect(await open("total", half)).toBe("book.invalid");

	await control("POST clock", { by: 5 * DAY });
	const { score = [0, 0] } = game.realMatches.need(501);
	const [ours, theirs] = score;
	const hasWon = (id: number) => game.assertions.need(id).status === "won";
	// A line stored as value + 3 is read as value + 2.5: the first one, stored as 1, wins with a
	// total above 0.5.
	expect(lines.map(hasWon)).toEqual(
		values.map((value) => ours + theirs > value + 2.5),
	);
	expect(handicaps.map(hasWon)).toEqual(
		values.flatMap((value) => {
			const lead = ours + (value - 0.5) - theirs;
			return [lead > 0, lead < 0];
		}),
	);
});
