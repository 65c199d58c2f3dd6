/*
 * Runs the typing, loading, checking and saving of books against a fake server. A test builds
 * books with `lines`, sets `server.reply` to answer by method, calls a load or a save, and then
 * compares the recorded requests with the state of the models. `beforeEach` resets the server
 * alone: models and the counter `ids` live on from test to test, so new records need fresh ids.
 * The tables further down call `faultOf` and `faultOfNew` directly and send nothing.
 */
import "../../lib/model/testing";
import { beforeEach, expect, test } from "vitest";
import { server } from "../../lib/model/testing";
import { book } from "../../lib/testing/book";
import { RealMatch, Season } from "../../models";
import { Bet, Book, Odds } from "../../models/betting";
import { faultOf, faultOfNew } from "./checks";
import { addLine } from "./lines";
import { loadBooks } from "./load";
import { saveBooks } from "./save";
import { saveBook } from "./save-book";
import { forget, isChanged, priceOf, type, typeEvent } from "./typed";

/**
 * `faultOf` compares a match's round with the current one of this season: round 12 passes and
 * round 10 is refused.
 */
const season = Season.create({ id: 7, lastRound: 11, nextRound: 12 });
const match = RealMatch.create({
	id: 50,
	seasonId: season.id,
	gameweek: 12,
	status: "pending",
});

// An empty answer to a GET changes no model, so a test that doesn't care about the look before a
// save can leave this reply as it is.
beforeEach(() => {
	server.requests = [];
	server.reply = ({ method }) =>
		method === "GET" ? {} : { book: { id: 900 } };
});

let ids = 1000;

/** A player's book with a price for each side of its lines. */
function lines(
	values: number[],
	{ isNew, ...fields }: { isNew?: boolean; [field: string]: unknown } = {},
	price = 2,
) {
	// A new book and its odds get no id at all: the spreads leave the key out instead of passing
	// undefined.
	const id = isNew ? undefined : ids++;
	// `fields` is spread after these terms, so that a test can replace one, as `{ event: "goals"
	// }` does.
	const terms = { game: "pivot", event: "points", isExchange: false };
	const book = Book.create({ ...terms, ...(id && { id }), ...fields });
	// Each value makes two odds, first over, then under, with its index as the row. `lines([3,
	// 5])` gives the rows 0, 0, 1, 1, so `odds.slice(2)` is the line of 5.
	for (const [row, value] of values.entries())
		for (const over of [true, false])
			Odds.create({
				...(!isNew && { id: ids++ }),
				book,
				row,
				over,
				value,
				odds: price,
				realPlayerId: 77,
				realMatch: match,
			});
	return book;
}

interface Body {
	book: {
		id: number;
		game: string;
		event: string;
		odds: { odds: number; row: number; value: number }[];
	};
}

/** What was written: the method, the book and the prices by row. */
const written = () =>
	server.requests
		.filter(({ method }) => method !== "GET")
		.map(({ body, method }) => {
			// Expects a book in the body of everything but a GET.
			const { book } = body as Body;
			const rows = book.odds.map((odds) => [odds.row, odds.value, odds.odds]);
			return { method, game: book.game, event: book.event, rows };
		});

test("a typed price outlives every answer, is sent, and is nobody else's until then", async () => {
	const book = lines([3]);
	const [over, under] = book.odds as [Odds, Odds];
	type(over, { odds: 2.5 });
	typeEvent(book, "goals");
	server.reply = ({ method }) =>
		method === "GET"
			? { odds: [{ id: over.id, odds: 1.7 }, { id: under.id }] }
			: {
					book: { id: book.id },
					odds: [{ id: over.id, odds: 2.5 }, { id: under.id }],
				};
	await loadBooks(match);
	// The load has put 1.7 into the model, but `priceOf` still prefers the typed 2.5. The two are
	// kept apart until a save is answered.
	expect([over.odds, priceOf(over), isChanged(book)]).toEqual([1.7, 2.5, true]);

	// Not awaited on purpose: the next line looks at the models while the answer is still due,
	// when they must hold the server's values.
	const saving = saveBook(book);
	expect([over.odds, book.event]).toEqual([1.7, "points"]);
	type(under, { odds: 3 });
	await saving;
	// Both sides go out though only one was typed before the save. The first has the typed 2.5 and
	// not the loaded 1.7; the second has the stored 2, as its 3 came too late.
	const rows = [
		[0, 3, 2.5],
		[0, 3, 2],
	];
	expect(written()).toEqual([
		{ method: "PATCH", game: "pivot", event: "goals", rows },
	]);
	// What was typed during the save waits for the next one.
	expect([over.odds, priceOf(under), isChanged(book)]).toEqual([2.5, 3, true]);
	forget(book);
	expect([priceOf(under), isChanged(book)]).toEqual([2, false]);
});

test("prices that nobody has typed here go out as others have set them", async () => {
	const book = lines([3]);
	const [over, under] = book.odds as [Odds, Odds];
	type(over, { odds: 2.5 });
	// Only this GET ever names 9.9. That it turns up in the PATCH shows that `saveBook` loads
	// before it writes.
	server.reply = ({ method }) =>
		method === "GET"
			? { odds: [over, under].map(({ id }) => ({ id, odds: 9.9 })) }
			: { book: { id: book.id } };
	await saveBook(book);
	const rows = [
		[0, 3, 2.5],
		[0, 3, 9.9],
	];
	expect(written()).toMatchObject([{ method: "PATCH", rows }]);
});

test("a price that was typed for a line goes to no other one that somebody has made of it", async () => {
	const book = lines([3]);
	type(book.odds[0] as Odds, { odds: 2.5 });
	const moved = { id: ids++, bookId: book.id, over: true, value: 9, odds: 1.1 };
	server.reply = () => ({ odds: [moved] });
	const message = "book.lost_line";
	await expect(saveBooks([book], () => {})).rejects.toEqual({ message });
	// The refusal also drops the typed price: the one odds left shows the server's 1.1. That is
	// why the second save finds nothing to send.
	expect([written(), book.odds.map(priceOf)]).toEqual([[], [1.1]]);
	await saveBooks([book], () => {});
	expect(written()).toEqual([]);

	// It may be moved between the look and the save, too.
	type(book.odds[0] as Odds, { odds: 2.5 });
	// Here the look finds the line as expected and only the write fails. The server's 404 has to
	// reach the user as the same message.
	server.reply = ({ method }) =>
		method === "GET"
			? { odds: [moved] }
			: Response.json({ error: "odds.not_found" }, { status: 404 });
	await expect(saveBooks([book], () => {})).rejects.toEqual({ message });
});

test("a line that others have deleted keeps nobody from saving the rest", async () => {
	const book = lines([3, 5]);
	const left = book.odds.slice(2);
	type(left[0] as Odds, { odds: 2.5 });
	// A list of `odds` in an answer is complete: those it leaves out are removed from the book. An
	// answer without that key, such as the default one, removes nothing.
	server.reply = ({ method }) =>
		method === "GET"
			? { odds: left.map(({ id }) => ({ id })) }
			: { book: { id: book.id } };
	await saveBook(book);
	// The line that is left keeps its row 1, though row 0 is empty now.
	const rows = [
		[1, 5, 2.5],
		[1, 5, 2],
	];
	expect(written()).toMatchObject([{ method: "PATCH", rows }]);
});

test("a new book that got no answer is stored once, and what was typed since changes that one", async () => {
	const book = lines([3, 5], { isNew: true });
	const [over] = book.odds as [Odds];
	// A lost connection doesn't tell whether the book was stored, so the next attempt has to work
	// in both cases.
	server.reply = () => Promise.reject(new TypeError("Failed to fetch"));
	await expect(saveBook(book)).rejects.toThrow();
	type(over, { odds: 2.5 });
	for (const odds of book.odds.slice(2)) odds.remove();
	book.isExchange = true;

	// The server has it as it was sent at first.
	const ids = [9001, 9002, 9003, 9004];
	const odds = ids.map((id) => ({
		id,
		bookId: 9000,
		assertionId: id,
		odds: 2,
		row: id > 9002 ? 1 : 0,
	}));
	const assertions = ids.map((id) => ({
		id,
		over: id % 2 === 1,
		value: id > 9002 ? 5 : 3,
		realPlayerId: 77,
		realMatchId: match.id,
	}));
	const answer = {
		book: { id: 9000, game: "pivot", event: "points" },
		odds,
		assertions,
	};
	server.reply = ({ method }) =>
		method === "POST" ? answer : { book: { id: 9000 } };
	const stored = await saveBook(book);

	const posts = server.requests.filter(({ method }) => method === "POST");
	const uuids = posts.map(({ body }) => (body as { uuid: string }).uuid);
	// Both attempts carry one uuid, by which a repeated POST can be told from a second book.
	expect(uuids).toEqual([expect.any(String), uuids[0]]);
	// The stored book takes over the odds, and the local one is left empty. Callers have to go on
	// with the book that is returned.
	expect([stored.id, book.odds.length]).toEqual([9000, 0]);
	const changes = server.requests.filter(({ method }) =>
		["PATCH", "DELETE"].includes(method),
	);
	expect(changes.map(({ method, url }) => `${method} ${url}`)).toEqual([
		"DELETE http://game.test/odds/9003",
		"DELETE http://game.test/odds/9004",
		"PATCH http://game.test/books/9000",
	]);
	// The empty object stands for the side under, whose fields don't matter here; the list must
	// still have exactly two entries.
	expect(changes[2]?.body).toMatchObject({
		book: { isExchange: true, odds: [{ id: 9001, odds: 2.5 }, {}] },
	});
	// Even a new book with the same line gets a uuid of its own.
	const others = lines([3], { isNew: true });
	await saveBook(others);
	expect(server.requests.at(-1)?.body).not.toMatchObject({ uuid: uuids[0] });
});

test("new lines join the saved book of their market, if nobody has bet on it", async () => {
	const known = lines([3]);
	const added = lines([5], { isNew: true }, 1.9);
	const other = lines([2], { event: "goals" });
	type(other.odds[0] as Odds, { odds: 4 });
	const books = [known, added, other];

	server.reply = ({ method }) =>
		method === "GET" ? {} : Response.json({ message: "no" }, { status: 500 });
	await expect(saveBooks(books, () => {})).rejects.toThrow("no");
	// Nothing is lost, and nothing exists twice.
	expect(books.map(({ odds }) => odds.length)).toEqual([2, 2, 2]);
	// The first failure ends the whole save: the book on goals isn't tried any more.
	expect(written()).toHaveLength(1);

	server.requests = [];
	server.reply = () => ({ book: { id: known.id } });
	await saveBooks(books, () => {});
	// With a second line the pivot becomes a range. The joining line gives up its own row 0, which
	// is taken in the saved book, and gets row 2.
	expect(written()).toMatchObject([
		{
			method: "PATCH",
			game: "range",
			rows: [
				[0, 3, 2],
				[0, 3, 2],
				[2, 5, 1.9],
				[2, 5, 1.9],
			],
		},
		{ method: "PATCH", event: "goals" },
	]);
	expect(added.odds).toEqual([]);

	server.requests = [];
	Bet.create({ odds: known.odds[0] as Odds });
	// With a bet on the saved book nothing may join it. The two new books, four odds in all, go
	// out as one new book instead.
	const late = [4, 6].map((value) => lines([value], { isNew: true }));
	await saveBooks([known, ...late], () => {});
	expect(written()).toMatchObject([
		{ method: "POST", game: "range", rows: { length: 4 } },
	]);
});

test.each([
	["another line", "saved in a row of its own", 8],
	["the same line", "refused", 10],
])(
	"a line that is added while somebody else adds %s is %s",
	async (_, fate, value) => {
		const known = lines([31], { event: "red_card" });
		const added = lines([10], { isNew: true, event: "red_card" }, 1.9);
		// Somebody else's two sides, which first appear in the load within the save. They hold row
		// 2, the one that the joining line got in the test before.
		const theirs = [ids++, ids++];
		const shared = { realPlayerId: 77, realMatchId: match.id, value };
		server.reply = ({ method }) =>
			method === "GET"
				? {
						books: [{ id: known.id, disabled: true }],
						odds: [
							...known.odds.slice(0, 2).map(({ id }) => ({ id })),
							...theirs.map((id) => ({
								...{ id, bookId: known.id, assertionId: id, row: 2, odds: 3 },
							})),
						],
						assertions: theirs.map((id, place) => ({
							...{ ...shared, id, over: place === 0 },
						})),
					}
				: { book: { id: known.id } };
		const saving = saveBooks([known, added], () => {});
		if (fate === "refused") {
			// With 10 on both sides the repeat only shows after the load, so the books have to be
			// checked again before anything is written.
			await expect(saving).rejects.toEqual({ message: "book.points_validate" });
			expect(written()).toEqual([]);
			return;
		}
		await saving;
		const [{ rows } = { rows: [] }] = written();
		const own = rows.filter(([, line]) => line === 10).map(([row]) => row);
		expect(new Set(own).size).toBe(1);
		expect(own).not.toContain(2);
		// Nor does it undo what was switched off.
		expect(JSON.stringify(server.requests.at(-1)?.body)).not.toContain(
			"disable",
		);
	},
);

test("lines that were stored in the same row are all there", () => {
	const book = lines([8, 10, 8]);
	for (const odds of book.odds) odds.row = 0;
	const shown = book.rows.map((row) => row?.odds.map(({ value }) => value));
	expect(shown).toEqual([
		[8, 8],
		[10, 10],
		[8, 8],
	]);
	// The three rows offer 8, 10 and 8 in one market: two different offers among three, which
	// `hasRepeats` reports.
	expect(faultOf([book], match)).toBe("points_validate");
});

/** What the server stores of the lines that are sent to it, if it answers or not. */
function storing(
	home: { id: number; game: string },
	known: readonly Odds[] = [],
) {
	// Odds that are stored already are listed by id alone, so that a load doesn't take them for
	// deleted.
	const odds: object[] = known.map(({ id }) => ({ id }));
	const assertions: object[] = [];
	return {
		store(body: unknown) {
			for (const { id, ...one } of (body as { book: { odds: Odds[] } }).book
				.odds)
				if (id < 0) {
					// A negative id marks odds that the server hasn't stored yet. Each gets an id
					// of the server's own, which also links it to its assertion.
					const own = ids++;
					odds.push({ ...one, id: own, bookId: home.id, assertionId: own });
					assertions.push({ ...one, id: own, realPlayerId: 77 });
				}
		},
		answer: () => ({
			books: [{ ...home, event: "points", isExchange: false }],
			odds,
			assertions,
		}),
	};
}

test("a new book that turns up in a load, though its save got no answer, isn't there twice", async () => {
	const book = lines([13], { isNew: true });
	const [over, under] = book.odds as [Odds, Odds];
	const { store, answer } = storing({ id: 9100, game: "pivot" });
	server.reply = ({ body, method }) => {
		if (method === "GET") return answer();
		// The write succeeds and only its answer is lost.
		store(body);
		return Promise.reject(new TypeError("Failed to fetch"));
	};
	await expect(saveBooks([book], () => {})).rejects.toThrow();
	// Typed on the local odds after the failed save; the load has to carry it over to the stored
	// copy, where `priceOf` gives 1.7 beside a stored 2.
	type(under, { odds: 1.7 });
	expect(over.book).toBe(book);
	await loadBooks(match);
	expect([book.odds.length, Book.all.includes(book)]).toEqual([0, false]);
	const stored = Book.instance(9100) as Book;
	expect(stored.odds.map((odds) => [odds.odds, priceOf(odds)])).toEqual([
		[2, 2],
		[2, 1.7],
	]);
	// Another press changes that one.
	server.requests = [];
	server.reply = ({ method }) =>
		method === "GET" ? answer() : { book: { id: 9100 } };
	// The emptied book is passed along, as a screen might still hold it, and must not cause a
	// second request.
	await saveBooks([book, stored], () => {});
	expect(written()).toMatchObject([{ method: "PATCH", rows: { length: 2 } }]);
});

test("lines that joined a saved book without an answer don't join it again", async () => {
	const home = lines([23], { event: "assists" });
	const added = lines([24], { isNew: true, event: "assists" });
	const { store, answer } = storing({ id: home.id, game: "range" }, home.odds);
	const lost = () => Promise.reject(new TypeError("Failed to fetch"));
	// Once the lines are stored, the GETs fail as well, so nobody can find out what became of
	// them.
	let isOffline = false;
	server.reply = ({ body, method }) => {
		if (method === "GET") return isOffline ? lost() : {};
		store(body);
		isOffline = true;
		return lost();
	};
	await expect(saveBooks([home, added], () => {})).rejects.toThrow();
	await expect(loadBooks(match)).rejects.toThrow();

	// As long as nobody knows, nothing is sent.
	server.requests = [];
	// Fails at the look, before any write. The requests aren't cleared afterwards, so the empty
	// `written()` below covers this attempt, too.
	await expect(saveBooks([home, added], () => {})).rejects.toThrow();
	server.reply = () => ({
		...answer(),
		books: [{ id: home.id, game: "range", event: "assists" }],
	});
	await saveBooks([home, added], () => {});
	expect(written()).toEqual([]);
	expect([home.odds.length, added.odds.length]).toEqual([4, 0]);
});

test("a line that has moved is another outcome: it is there once, also when its save got no answer", async () => {
	const book = lines([43]);
	const [over] = book.odds as [Odds];
	for (const odds of book.odds) type(odds, { value: 41 });
	// The moved line comes back under new ids, and the old ones are missing from the answer.
	const moved = [ids++, ids++];
	const answer = {
		odds: moved.map((id) => ({
			id,
			bookId: book.id,
			assertionId: id,
			odds: 2,
		})),
		assertions: moved.map((id, place) => ({
			...{ id, over: place === 0, value: 41 },
			...{ realPlayerId: 77, realMatchId: match.id },
		})),
	};
	let isStored = false;
	server.reply = ({ method }) => {
		if (method === "GET") return isStored ? answer : {};
		isStored = true;
		return Promise.reject(new TypeError("Failed to fetch"));
	};
	await expect(saveBooks([book], () => {})).rejects.toThrow();
	// Typed on the odds with the old id. It has to reach the new one, which has the same side and
	// line.
	type(over, { odds: 2.5 });
	server.requests = [];
	server.reply = ({ method }) =>
		method === "GET" ? answer : { ...answer, book: { id: book.id } };
	await saveBooks([book], () => {});
	const rows = [
		[0, 41, 2.5],
		[0, 41, 2],
	];
	expect(written()).toMatchObject([{ method: "PATCH", rows }]);
	expect(book.odds.map(({ id }) => id)).toEqual(moved);
	expect(isChanged(book)).toBe(false);
});

const started = RealMatch.create({ id: 51, seasonId: 7, status: "live" });
/**
 * Pending, so that only its round can be the reason for a refusal.
 */
const past = RealMatch.create({
	id: 52,
	seasonId: 7,
	gameweek: 10,
	status: "pending",
});
// The second case passes with a price of 0, because prices on the exchange aren't checked.
// Elsewhere a price must be above 1: 1 is refused and 1.01 is not.
test.each([
	[[lines([3, 4]), lines([3], { event: "goals" })], match, undefined],
	[[lines([3]), lines([3], { isExchange: true }, 0)], match, undefined],
	[[lines([3])], started, "live_match_validate"],
	[[lines([3])], past, "gameweek_validate"],
	[[lines([3, 0])], match, "points_required"],
	[[lines([3]), lines([4, 3])], match, "points_validate"],
	[[lines([3], {}, 1)], match, "invalid_odds"],
	[[lines([3], {}, 1.01)], match, undefined],
])("%# is refused with %s", (books, real, fault) => {
	expect(faultOf(books, real)).toBe(fault);
});

test("a line that is added has a row of its own and has to be priced", () => {
	const book = lines([3]);
	addLine(book);
	// The new line takes the next row, 1, with a side each for over and under.
	expect(book.odds.map(({ row }) => row)).toEqual([0, 0, 1, 1]);
	expect([isChanged(book), faultOf([book], match)]).toEqual([
		true,
		"invalid_odds",
	]);
	// An added line counts as typed: `forget` removes it altogether.
	forget(book);
	expect([book.odds.length, isChanged(book)]).toEqual([2, false]);
});

const [home, away, draw] = [
	{ realTeamId: 21 },
	{ realTeamId: 22 },
	{ draw: true },
];
const [jo, mo] = [{ realPlayerId: 77 }, { realPlayerId: 78 }];
/**
 * Without an argument the line is undefined, which `faultOfNew` reads as NaN; its test for more
 * than 0 then refuses it as missing.
 */
const over = (value?: number) => ({ value, over: true });
const under = (value?: number) => ({ value, over: false });
/**
 * Values are given as stored, half a unit above what they mean: 0 and 1 are -0.5 and 0.5. A sound
 * pair adds up to 1, as -1 and 2 do.
 */
const handicaps = (ours: number, theirs: number) => [
	{ ...home, value: ours },
	{ ...away, value: theirs },
];
// `faultOfNew` names the first fault it meets, so a case must pass all earlier checks to reach its
// own. For both sides it wants two odds for each line: over 3 with under 4 makes two lines but
// only two odds, not four.
test.each([
	["match", "goals", [home, draw, away], undefined],
	["match", "goals", [home, away], "never_seen"],
	["match", "yellow_card", [home, draw, away], "never_seen"],
	["vnil", "goals", [home, away], undefined],
	["vnil", "red_card", [home, away], "never_seen"],
	["pivot", "goals", [over(3), under(3)], undefined],
	["pivot", "goals", [over(3), over(4)], "never_seen"],
	["pivot", "goals", [over(3), over()], "points_required"],
	["total", "goals", [over(3), over(4)], "sides_validate"],
	["total", "goals", [over(3), over(3), under(3)], "sides_validate"],
	["total", "goals", [over(3), over(3)], "sides_validate"],
	["total", "goals", [over(3), under(4)], "sides_validate"],
	["total", "goals", [over(3), over(4), under(4), under(3)], undefined],
	["total", "goals", [over(3), { ...under(3), realMatchId: 51 }], "one_match"],
	[
		"total",
		"goals",
		[over(3), under(3)].map((one) => ({ ...one, realMatchId: null })),
		"one_match",
	],
	["total", "goals", [over(0)], "points_required"],
	["pivot", "yellow_card", [{ ...jo, value: 1 }], "sides_validate"],
	[
		"pivot",
		"yellow_card",
		[
			{ ...jo, ...over(1) },
			{ ...jo, ...under(1) },
		],
		undefined,
	],
	["match", "goals", [home, draw, home], "outcomes_validate"],
	["match", "goals", [home, draw, {}], "outcomes_validate"],
	["vnil", "goals", [home, { ...away, value: 2 }], "handicap_validate"],
	["vnil", "goals", [jo], "never_seen"],
	["duel", "yellow_card", handicaps(0, 1), undefined],
	["duel", "goals", [{ ...home, value: -1 }, away], "handicap_validate"],
	// -1.5 and 0.5, on which both can lose; then 1.5 twice, on which both can win.
	["duel", "goals", handicaps(-1, 1), "handicap_validate"],
	["duel", "goals", handicaps(2, 2), "handicap_validate"],
	["duel", "goals", handicaps(-1, 2), undefined],
	[
		"duel",
		"goals",
		[
			{ ...home, value: -1 },
			{ ...home, value: 2 },
		],
		"outcomes_validate",
	],
	["duel", "points", [jo, mo], undefined],
	["duel", "points", [jo], "delete_duel_validate"],
	["duel", "points", [{ ...jo, value: 2 }, mo], "handicap_validate"],
] as const)(
	"a new book, %s on %s with %j: %s",
	(game, event, outcomes, fault) => {
		// The defaults come first, so that an outcome can replace the match, even with null. A
		// price of 2 gets every case past the check of prices.
		const priced = outcomes.map((one) => ({
			...{ odds: 2, realMatchId: match.id },
			...one,
		}));
		expect(faultOfNew(book(game, event, priced))).toBe(fault);
	},
);
