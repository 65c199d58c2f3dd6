/*
 * Tests the betting records against a faked server: the money reckoned from slips, the order of
 * odds in a book, and the JSON that is saved. `market` makes a book with its odds and `place` puts
 * a slip on them; the records find one another through their relations, without a request. The
 * server's replies and its list of requests are shared, so they are reset before each test, while
 * `match` is made once for the whole file.
 */
import "../lib/model/testing";
import { beforeEach, expect, test } from "vitest";
import { server } from "../lib/model/testing";
import { RealMatch, RealPlayer } from ".";
import { Bet, BetSlip, Book, Odds, OddsExchange } from "./betting";

beforeEach(() => {
	server.requests = [];
	server.reply = () => ({});
});

/**
 * The order of the teams matters: odds on 21 count as home, those on 22 as away.
 */
const match = RealMatch.create({ id: 50, realTeamIds: [21, 22] });

/** A book with odds of the given fields. */
function market(terms: object, ...odds: object[]) {
	// The default stands before `terms`, so a case can still ask for an exchange book.
	const book = Book.create({ isExchange: false, ...terms });
	return { book, odds: odds.map((data) => Odds.create({ book, ...data })) };
}

const home = { realMatch: match, realTeamId: 21 };
const away = { realMatch: match, realTeamId: 22 };
const draw = { realMatch: match, draw: true };

/** Places a slip on the odds. */
function place(stake: number, ...picks: [odds: Odds, price: number][]) {
	// A price of 0 locks nothing: the bet then counts at the present price of its odds.
	const betSlip = BetSlip.create({ stake });
	for (const [odds, lockedOdds] of picks)
		Bet.create({ betSlip, odds, lockedOdds });
	return betSlip;
}

// --- money --------------------------------------------------------------------------------------

test("single bets make the stakes and the risk of their odds", () => {
	const { book, odds } = market({ game: "match" }, home, away, draw);
	const [one, two] = odds as [Odds, Odds];
	expect([one.totalStake, one.potentialLoss, one.averageOdds]).toEqual([
		0, 0, 0,
	]);
	expect([book.totalStake, book.averageOdds]).toEqual([0, 0]);
	place(10, [one, 2]);
	place(30, [one, 3]);
	place(5, [two, 1.1]);
	// The loss is what is paid beyond the stakes: 10 × (2 − 1) + 30 × (3 − 1) = 70. The average is
	// weighted by stake: (10 × 2 + 30 × 3) / 40 = 2.75.
	expect([one.totalStake, one.potentialLoss, one.averageOdds]).toEqual([
		40, -70, 2.75,
	]);
	// Stakes on the other side cover a loss: 5 − 70 = −65 for the first, 40 − 0.5 = 39.5 for the
	// second.
	expect([one.liability, two.liability]).toEqual([-65, 39.5]);
	expect([book.totalStake, book.potentialLoss, book.liability]).toEqual([
		45, -70.5, -25.5,
	]);
	// Unlike that of single odds, the book's average isn't weighted by stake: (2 + 3 + 1.1) / 3.
	expect(book.averageOdds).toBeCloseTo(6.1 / 3, 10);
});

test("a slip with several bets on a book counts once for each", () => {
	const { book, odds } = market({ game: "pivot" }, { value: 3 }, { value: 4 });
	const [one, two] = odds as [Odds, Odds];
	place(10, [one, 2], [two, 3]);
	expect(book.singleBetSlips).toHaveLength(2);
	// The slip pays 2 × 3 = 6 times its stake and stands in the book's list twice, so the stake is
	// 2 × 10 and the loss 2 × 10 × (6 − 1).
	expect([book.totalStake, book.potentialLoss, book.averageOdds]).toEqual([
		20, -100, 6,
	]);
	// Single odds leave out a slip that also depends on other bets.
	expect([one.totalStake, two.singleBetSlips]).toEqual([0, []]);
	// Another line is no other side of the bet.
	place(7, [one, 2]);
	expect(two.liability).toBe(0);
});

test.each([
	[[2, 3], 6],
	[[1.1, 1.1], 1.21],
	[[0, 1.5], 6],
	[[], 0],
])(
	"prices of %j make the total %s; without a locked one the present counts",
	(prices, total) => {
		// The present price comes as text and must still multiply as a number: prices 0 and 1.5
		// make 4 × 1.5 = 6. The case of 1.1 × 1.1 needs `exact`, for plain floating point gives a
		// little more than 1.21.
		const odds = Odds.create({ odds: "4" });
		const slip = place(
			1,
			...prices.map((price): [Odds, number] => [odds, price]),
		);
		expect(slip.totalOdds).toBe(total);
	},
);

test("a slip is placed with its bets at the prices shown", async () => {
	const { odds } = market({ game: "match" }, { ...home, odds: 4.25 });
	const slip = place(10, [odds[0] as Odds, 0]);
	server.reply = () =>
		Response.json({ message: "bet.user.cant_afford" }, { status: 422 });
	await expect(slip.save()).rejects.toThrow("bet.user.cant_afford");
	const [sent] = server.requests;
	expect(sent?.url).toBe("http://game.test/bet_slips");
	expect(sent?.body).toEqual({
		betSlip: {
			id: slip.id,
			stake: 10,
			$isSubmitting: true,
			bets: [{ oddsId: odds[0]?.id, lockedOdds: 4.25 }],
		},
		uuid: expect.any(String),
	});
	// A refused slip keeps its bet and its negative id, the mark of a record that isn't saved yet.
	expect([slip.id < 0, slip.bets.length]).toEqual([true, 1]);
});

test("orders of the exchange don't change slips that have the same id", async () => {
	const slip = BetSlip.create({ id: 7, stake: 10 });
	server.reply = () => ({
		betSlips: [
			{ id: 7, odds: 2.5, stake: "99", createdAt: "2027-03-06", totalOdds: 9 },
		],
		total: 1,
	});
	const history = () => OddsExchange.load("bet_list", { page: 0 });
	const { betSlips: [row] = [], total } = await history();
	expect([row?.id, row?.odds, row?.stake, total]).toEqual([7, 2.5, 99, 1]);
	expect(row?.createdAt?.year()).toBe(2027);
	// The order with id 7 brought a stake of 99, but the slip with that id keeps its own 10.
	expect(slip.stake).toBe(10);
	// Loading the list again gives the same object for the same id, not a copy.
	expect((await history()).betSlips?.[0]).toBe(row);
});

// --- odds in their book -------------------------------------------------------------------------

test("answers link odds to their book, outcome and orders", async () => {
	// The answer holds flat lists, and the ids alone tell which records belong together.
	server.reply = () => ({
		books: [{ id: 20, assertionGroupId: 231 }],
		odds: [{ id: 251, bookId: 20, assertionId: 241, odds: "4.25" }],
		assertions: [{ id: 241, realPlayerId: 77, value: 3, over: true }],
		assertionGroups: [{ id: 231, game: "pivot", event: "goals" }],
		oddsExchanges: [{ id: 281, oddsId: 251 }],
	});
	const { books: [book] = [], odds } = await Book.load({ real_match_id: 50 });
	expect(book?.odds).toEqual(odds);
	const [one] = book?.odds ?? [];
	expect([one?.odds, one?.realPlayer?.id, one?.displayValue]).toEqual([
		4.25, 77, 2.5,
	]);
	expect(Odds.create({ value: "4" }).displayValue).toBe(3.5);
	expect(one?.oddsExchanges.map(({ id }) => id)).toEqual([281]);
	// The signature ends in "undefined" because the answer doesn't say whether the book is an
	// exchange one.
	expect([book?.game, book?.gameSingature]).toEqual([
		"pivot",
		"goals@pivot@undefined",
	]);

	// A single record instead of a list is taken as well, and it updates the object that is
	// already held.
	server.reply = () => ({ odds: { id: 251, disable: true } });
	await one?.post("update_state", { disable: true });
	expect(one?.disable).toBe(true);
});

test("rows stand at their numbers, a missing side is made once", () => {
	const terms = { game: "pivot", event: "goals" } as const;
	const { book, odds } = market(
		terms,
		{ row: 2, value: 4, over: true, odds: 1.8, realPlayerId: 77, ...home },
		{ value: 3, over: true },
		{ value: 3 },
	);
	const [third, over, under] = odds as [Odds, Odds, Odds];
	const { rows } = book;
	// Row 1 has no odds and stays a hole, so that row 2 keeps its number.
	expect([rows.length, 1 in rows]).toEqual([3, false]);
	expect([rows[0]?.over, rows[0]?.under, under.over]).toEqual([
		over,
		under,
		false,
	]);
	// Reading `rows` has sorted the book's own list, which moves the odds of row 2 to the end.
	expect(book.odds).toEqual([over, under, third]);

	// Reading the missing side creates it. `rows` is built anew at each read, so the made odds
	// must also be linked to the book, or the next read would make another.
	const made = rows[2]?.under as Odds;
	expect(rows[2]?.under).toBe(made);
	expect(book.rows[2]?.under).toBe(made);
	expect(book.odds).toHaveLength(4);
	const { row, value, realPlayerId, realMatchId } = made;
	expect([row, made.odds, made.over, value, realPlayerId, realMatchId]).toEqual(
		[2, 0, false, 4, 77, 50],
	);
	// A row has one line, so setting it changes both sides.
	if (rows[2]) rows[2].value = 5;
	expect([third.value, made.value]).toEqual([5, 5]);
});

test("a match book has home, draw and away", () => {
	const { book, odds } = market({ game: "match" }, draw, away, home, draw);
	const [drawn, second, first] = odds;
	const row = book.rows[0];
	expect([row?.home, row?.away, book.home, book.away, book.draw]).toEqual([
		first,
		second,
		first,
		second,
		drawn,
	]);
	// The draw goes behind the first team in the list, here the away one, and the second draw is
	// left out.
	expect(book.sortedOdds()).toEqual([second, drawn, first]);
	expect(market({ game: "match" }, draw).book.sortedOdds()).toHaveLength(1);
});

test("the player's odds come first, over before under", () => {
	const { book, odds } = market(
		{ game: "pivot" },
		{ over: false, realPlayerId: 1 },
		{ over: false, realPlayerId: 2 },
		{ over: true, realPlayerId: 2 },
	);
	const [one, two, three] = odds;
	// Sorting is stable: both odds of player 2 move ahead but keep their order, under before over.
	expect(book.sortedOdds(false, RealPlayer.instance(2))).toEqual([
		two,
		three,
		one,
	]);
	expect(book.sortedOdds(true)).toEqual([three, two, one]);
	// `sortedOdds` sorts the book's list itself, so the order outlasts the call.
	expect(book.odds).toEqual([three, two, one]);
});

const goals = { event: "goals" };
const player = { realPlayerId: 77 };
test.each([
	[{ game: "duel" }, [draw, player], "duel"],
	[{ game: "range" }, [player], "pivot"],
	[{ game: "pivot" }, [player], "pivot"],
	[{ game: "match", ...goals }, [home, draw, away], "match_to_win"],
	[{ game: "match", ...goals }, [home, away], undefined],
	[{ game: "vnil", ...goals }, [home], "team_to_win_against"],
	[{ game: "duel", ...goals }, [home, away], "handicap"],
	[{ game: "duel", ...goals, isExchange: true }, [home, away], undefined],
	[{ game: "pivot", ...goals }, [{ value: 3 }], "over_under_x_amount"],
	[{ game: "pivot", ...goals }, [{ value: 0.5 }], undefined],
	[{ game: "total", ...goals }, [{ value: 3 }], "total"],
	[{ game: "total", event: "assists" }, [{ value: 3 }], undefined],
	[{ game: "duel" }, [], undefined],
])("%j with %j is of the type %s", (terms, odds, type) => {
	expect(market(terms, ...odds).book.bookType).toBe(type);
});

test("pivot and range are one market, a duel is another", () => {
	const signatures = ["pivot", "range", "duel"].map((game) => {
		const { book } = market({ game, event: "goals" });
		return [book.gameSingature, book.gameType];
	});
	// `gameType` also puts the duel with "pivot"; only the signature keeps it apart.
	expect(signatures).toEqual([
		["goals@pivot@false", "pivot"],
		["goals@pivot@false", "pivot"],
		["goals@duel@false", "pivot"],
	]);
});

// --- saving -------------------------------------------------------------------------------------

/** The book as its request holds it. */
const body = (book: Book) => JSON.parse(JSON.stringify(book));

test("a book with several lines is saved as a range", async () => {
	// The values 3 and 4 make two lines, which turns the pivot book into a range. Each of the odds
	// tests another rule for the fields left out: a player makes the team needless, a match the
	// season and the rounds, and a list of rounds the single round.
	const { book, odds } = market(
		{ game: "pivot", event: "points" },
		{ ...player, ...home, value: 3, over: true, draw: false, seasonId: 7 },
		{ ...player, value: 4, seasonId: 7, rounds: [1, 2], round: 1, odds: 2 },
		{ ...home, value: 4, rounds: [1], round: 1, row: 1 },
	);
	const ids = odds.map(({ id, assertionId }) => ({
		id,
		assertionId,
		bookId: book.id,
	}));
	await book.save();
	expect(server.requests[0]?.body).toEqual({
		book: {
			id: book.id,
			assertionGroupId: book.assertionGroupId,
			isExchange: false,
			$isSubmitting: true,
			game: "range",
			event: "points",
			odds: [
				{
					...ids[0],
					row: 0,
					odds: 0,
					realPlayerId: 77,
					realMatchId: 50,
					value: 3,
					over: true,
				},
				{
					...ids[1],
					row: 0,
					odds: 2,
					realPlayerId: 77,
					seasonId: 7,
					rounds: [1, 2],
					value: 4,
				},
				{
					...ids[2],
					row: 1,
					odds: 0,
					realTeamId: 21,
					realMatchId: 50,
					value: 4,
				},
			],
		},
	});
	// `isRange` asks for a pivot book with several lines, so it is false once saving has changed
	// the game to "range".
	expect([book.game, book.isRange]).toEqual(["range", false]);
});

test("of a draw only the price is sent", () => {
	const { book, odds } = market(
		{ game: "match" },
		{ ...home, rounds: [] },
		{ ...draw, row: 2 },
	);
	const [, drawn] = odds;
	expect(body(book).odds[0]).not.toHaveProperty("draw");
	expect(body(book).odds[0]).not.toHaveProperty("rounds");
	// The row 2 and the match given above are dropped, for a draw is told by its mark alone.
	expect(body(book).odds[1]).toEqual({
		id: drawn?.id,
		assertionId: drawn?.assertionId,
		odds: 0,
		draw: true,
	});
});
