/*
 * Checks how records behave once data are merged into them: one object for each id, relations that
 * follow keys, lists that renew themselves, and the JSON that is sent. A book with pages, notes, a
 * cover and authors serves nearly all the tests, and data go in through `create`, by assignment or
 * nested in other data. The records of these classes outlive a test, so each test uses ids of its
 * own and the tests that count ids or reload a class define a class for themselves.
 */
import "./testing";
import dayjs from "dayjs";
import { expect, test, vi } from "vitest";
import {
	Base,
	belongsTo,
	endpoint,
	getFrom,
	hasMany,
	hasOne,
	keep,
	kept,
	memoize,
	model,
	property,
	Resource,
	revision,
	serialize,
	setTo,
	through,
	toClassName,
	toTableName,
} from ".";

/**
 * Decorators are applied from the bottom up, so `model` comes last and registers the class when
 * the others are done with it.
 */
@model()
@hasMany("testPages")
@hasOne("testCover")
@belongsTo("author", "TestAuthor")
@belongsTo("editors", { className: "TestAuthor", foreign: "editorIds" })
@through("testPages", ["testNotes"])
@getFrom("author", ["country"])
@setTo("details", ["colour"])
@setTo("testCover", ["picture"])
@serialize(["colour", "length"])
class TestBook extends Base {
	/**
	 * `declare` emits no field. A real one would be set on each instance and hide the member that
	 * a decorator defines on the prototype.
	 */
	declare testPages: TestPage[];
	declare testCover: TestCover | undefined;
	declare testNotes: TestNote[];
	declare author: TestAuthor | undefined;
	declare editors: TestAuthor[] | undefined;
	declare readonly country: string | undefined;
	declare details: { colour?: string } | undefined;
	declare colour: string | undefined;
	declare picture: string | undefined;
	declare authorId: number | undefined;
	@property(dayjs) accessor createdAt!: dayjs.Dayjs;
	@property(Number) accessor price!: number;

	get length(): number {
		return this.testPages.length;
	}
	/**
	 * Kept beside the record's own fields: it can be set from data, but doesn't appear in the
	 * JSON.
	 */
	get title(): string | undefined {
		return kept<string>(this, "title");
	}
	set title(value) {
		keep(this, "title", value);
	}
	open(): void {}
}

@model()
class TestAuthor extends Base {
	declare country: string;
}

@model()
@hasMany("testNotes")
class TestPage extends Base {
	declare testNotes: TestNote[];
	declare testBookId: number | string | undefined;
	declare words: number;
}

@model()
class TestNote extends Base {
	declare testPageId: number;
}

@model()
class TestCover extends Base {
	declare testBookId: number;
	declare picture: string;
}

declare global {
	interface GameRecords {
		TestBook: TestBook;
		TestAuthor: TestAuthor;
		TestPage: TestPage;
		TestNote: TestNote;
		TestCover: TestCover;
	}
}

test("names follow English inflection, and odds are their own singular", () => {
	const names = {
		fantasyTeams: "FantasyTeam",
		fantasyTeam: "FantasyTeam",
		realMatches: "RealMatch",
		cupResults: "CupResult",
		proxyOdds: "ProxyOdds",
		odds: "Odds",
	};
	// Singular and plural keys must both lead to the class, since answers use either.
	for (const [key, name] of Object.entries(names))
		expect(toClassName(key)).toBe(name);
	expect(toTableName("ProxyOdds")).toBe("proxyOdds");
	expect([TestBook.className, TestBook.tableName]).toEqual([
		"TestBook",
		"testBooks",
	]);
});

// Each new record counts the version up, and its negative is the temporary id: -1, then three
// records with ids of their own, then -5. An id of 0 counts as none and gives -6.
test("unsaved records get falling ids of their own", () => {
	@model()
	class TestDraft extends Base {}

	expect(TestDraft.instance(undefined).id).toBe(-1);
	for (const id of [2, 3, 4]) TestDraft.instance(id);
	expect(TestDraft.version).toBe(4);
	expect(TestDraft.create().id).toBe(-5);
	expect(TestDraft.create({ id: 0 }).id).toBe(-6);
});

test("one id is one record, whatever form it comes in", () => {
	const book = TestBook.create({ id: "7", price: "12.5" });
	expect(book.id).toBe(7);
	// Data, a bare id and the record itself all lead to the same object. The price of null becomes
	// 0, as `Number(null)` does.
	expect(TestBook.create([{ id: 7, price: null }, 7, book])).toEqual([
		book,
		book,
		book,
	]);
	expect(book.price).toBe(0);
	expect(TestBook.all.filter((item) => item === book)).toHaveLength(1);
	expect(`${book}`).toBe("7");
});

test("data that names its own record again makes no second one", () => {
	// The page names its book before that book exists; the book's data then name the page again,
	// which must not list it twice.
	const page = TestPage.create({ id: 70, testBookId: 71 });
	const book = TestBook.create({
		id: 71,
		testPages: [{ id: 70 }, { id: 72 }],
		testCover: { id: 73, picture: "a.svg" },
	});
	expect(book.testPages.map(({ id }) => id)).toEqual([70, 72]);
	expect(book.testPages[0]).toBe(page);
	expect(book.picture).toBe("a.svg");
});

test("a key leads to one record or to several, loaded or not", () => {
	// A key of 0 leads to no author. The editors come in the order of their ids in the key, not in
	// that of creation.
	const book = TestBook.create({ id: 10, authorId: 0, editorIds: [12, 11] });
	expect(book.author).toBeUndefined();
	expect(book.editors?.map(({ id }) => id)).toEqual([12, 11]);

	book.author = TestAuthor.create({ id: 11, country: "NO" });
	expect(book.country).toBe("NO");
	// Nested data set the key as well: the author's id 13 replaces 11.
	TestBook.create({ id: 10, author: { id: 13, country: "SE" } });
	expect([book.authorId, book.country]).toEqual([13, "SE"]);
	// Without an id the author is a new record, so the key takes its temporary negative id.
	TestBook.create({ id: 10, author: { country: "FI" } });
	expect(book.authorId).toBeLessThan(0);

	// Taking the author away removes the key itself, so it isn't sent as an empty field.
	book.author = undefined;
	expect(book.toJSON()).not.toHaveProperty("authorId");
});

test("lists follow new records, removals and changed keys in the order of creation", () => {
	const book = TestBook.create({ id: 20 });
	const ids = () => book.testPages.map(({ id }) => id);
	// The last page has its key as text. Keys are compared as they stand, so "20" doesn't join the
	// list of book 20.
	const pages = TestPage.create([
		{ id: 21, testBookId: 20 },
		{ id: 22, testBookId: 99 },
		{ id: 23, testBookId: 20 },
		{ id: 24, testBookId: "20" },
	] as object[]) as TestPage[];
	const list = book.testPages;
	expect(ids()).toEqual([21, 23]);

	// Other data leave the list as it is: live messages bring them all the time.
	TestPage.create({ id: 22, testBookId: 99, words: 5 });
	// The very same array, not just an equal one, so whoever compares lists by identity sees no
	// change.
	expect(book.testPages).toBe(list);
	TestPage.create({ id: 22, testBookId: 20 });
	// Page 22 joins late but stands between 21 and 23, because its place follows from its
	// creation.
	expect(ids()).toEqual([21, 22, 23]);
	const last = TestPage.create({ id: 25, testBookId: 20 });
	expect(ids()).toEqual([21, 22, 23, 25]);

	(pages[0] as TestPage).testBookId = 99;
	last.remove();
	expect(ids()).toEqual([22, 23]);
	// Removal takes a record out of the lists, yet its id still leads to the same object.
	expect(TestPage.instance(25)).toBe(last);
	expect(TestPage.all).not.toContain(last);

	// A key that was taken away and given again is followed, too.
	const [, page] = pages as [TestPage, TestPage];
	Reflect.deleteProperty(page, "testBookId");
	page.testBookId = 20;
	// The key has to be an enumerable field of the record again, or it would be missing wherever
	// its fields are listed.
	expect(Object.keys(page)).toContain("testBookId");
	expect(ids()).toEqual([22, 23]);
});

test("a record that is known by its id joins the lists with its data, and leaves them with others", () => {
	const [one, other] = TestBook.create([{ id: 27 }, { id: 28 }]) as TestBook[];
	// Asking for an id makes a record without data, so it has no key yet and belongs to neither
	// book.
	const page = TestPage.instance(29);
	const lists = () => [one, other].map((book) => book?.testPages);
	// Reading the lists while they are empty matters: whatever is remembered of them must be
	// renewed by the data below.
	expect(lists()).toEqual([[], []]);
	TestPage.create({ id: 29, testBookId: 27 });
	expect(lists()).toEqual([[page], []]);
	TestPage.create({ id: 29, testBookId: 28 });
	expect(lists()).toEqual([[], [page]]);
});

test("a relation through another is one list", () => {
	const book = TestBook.create({ id: 30 });
	TestPage.create([
		{ id: 31, testBookId: 30 },
		{ id: 32, testBookId: 30 },
	]);
	// The notes arrive mixed but are listed page by page: both of page 31, then the three of page
	// 32.
	for (const testPageId of [31, 32, 31, 32, 32])
		TestNote.create({ testPageId });
	expect(book.testNotes.map((note) => note.testPageId)).toEqual([
		31, 31, 32, 32, 32,
	]);
	// Another page with notes that are known already.
	TestNote.create({ testPageId: 33 });
	// Page 33 doesn't belong to the book yet, so its note isn't counted until the page gets its
	// key.
	expect(book.testNotes).toHaveLength(5);
	TestPage.create({ id: 33, testBookId: 30 });
	expect(book.testNotes).toHaveLength(6);
});

test("fields kept in a related object make it at the first write", () => {
	const book = TestBook.create({ id: 40 });
	expect(book.colour).toBeUndefined();
	book.colour = "red";
	expect(book.details).toEqual({ colour: "red" });
	book.picture = "b.svg";
	// A further cover without a key must not take the place of the one that the write has made.
	TestCover.create();
	expect(book.testCover).toBeInstanceOf(TestCover);
	expect(book.picture).toBe("b.svg");
});

test("a record is sent with its own, its typed and its serialised fields", () => {
	const book = TestBook.create({
		id: 50,
		unknown: [1],
		colour: "red",
		createdAt: "2026-05-04T12:00:00+02:00",
		title: "Kept",
	});
	// Subscribing and reading a list may leave traces on the record, and none of them may be sent.
	book.subscribe(() => {});
	expect(book.testPages).toEqual([]);
	// `length` comes from its getter and the time is written in UTC, two hours earlier than given.
	// The title is missing, because it is kept apart.
	expect(JSON.parse(JSON.stringify(book))).toEqual({
		id: 50,
		unknown: [1],
		details: { colour: "red" },
		colour: "red",
		createdAt: "2026-05-04T10:00:00.000Z",
		length: 0,
	});
});

test("fields that the class has for itself are skipped, with one note for each name", () => {
	const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
	// Only parsed JSON can carry `__proto__` as an ordinary field; in an object literal it would
	// set the prototype.
	const data = '{"id":60,"length":5,"open":true,"price":3,"__proto__":{"a":1}}';
	for (let time = 0; time < 2; time++) TestBook.create(JSON.parse(data));
	const book = TestBook.instance(60);
	expect([book.length, book.price, typeof book.open]).toEqual([
		0,
		3,
		"function",
	]);
	expect(book).toBeInstanceOf(TestBook);
	// Three names are refused, `length`, `open` and `__proto__`. The second round repeats them
	// without another note.
	expect(warn).toHaveBeenCalledTimes(3);
	warn.mockRestore();
});

test("subscribers hear of every merge until they leave", () => {
	const book = TestBook.create({ id: 80, price: 1 });
	const prices: number[] = [];
	const leave = book.subscribe(({ price }) => prices.push(price));
	TestBook.create({ id: 80, price: 2 });
	leave();
	TestBook.create({ id: 80, price: 3 });
	// The 1 comes from subscribing, which calls back at once with the record as it is; the 3 comes
	// after leaving.
	expect(prices).toEqual([1, 2]);
});

test("a subscriber that fails keeps no data from arriving", () => {
	const log = vi.spyOn(console, "error").mockImplementation(() => {});
	const heard = vi.fn();
	const book = TestBook.create({ id: 81 });
	// The first call comes while subscribing, so the failure is held back until the data arrive.
	let isReady = false;
	book.subscribe(() => {
		if (isReady) throw new Error("no element");
	});
	book.subscribe(heard);
	isReady = true;
	TestBook.create([
		{ id: 81, price: 1 },
		{ id: 82, price: 2 },
	]);
	// Once on subscribing and once for the merge, although the subscriber before it threw.
	expect(heard).toHaveBeenCalledTimes(2);
	expect(TestBook.instance(82).price).toBe(2);
	expect(log).toHaveBeenCalledTimes(1);
	log.mockRestore();
});

test("a throw-away copy is found by its id alone", () => {
	const page = TestPage.create({ id: 90, testBookId: 91, tags: ["a"] });
	const book = TestBook.create({
		id: 91,
		details: { colour: "red" },
		title: "T",
	});
	const copy = page.copy({ words: 5 });
	// Another new page gives the lists a reason to be renewed, and the copy must still stay out of
	// them.
	TestPage.create();
	expect(copy.id).toBeLessThan(0);
	expect(TestPage.instance(copy.id)).toBe(copy);
	expect(TestPage.all).not.toContain(copy);
	// The copy has the key 91 like its original, but the book lists only the original.
	expect(book.testPages).toEqual([page]);
	expect([copy.testBookId, copy.words, page.words]).toEqual([91, 5, undefined]);

	// The colour lies in the nested details, so a copy that shared that object would change the
	// book as well.
	const draft = book.copy();
	draft.colour = "blue";
	draft.title = "Other";
	expect([book.colour, book.title]).toEqual(["red", "T"]);
});

test("memoised values are renewed by whatever they depend on", () => {
	const book = TestBook.create({ id: 100 });
	const page = TestPage.create({ id: 101, testBookId: 100, words: 5 });
	const compute = vi.fn(() =>
		book.testPages.reduce((sum, { words }) => sum + words, 0),
	);
	// The revision names the field `words` of the pages, so the sum is computed anew when that
	// changes or when pages come and go.
	const words = () =>
		memoize("words", book, revision(book, "TestPage.words"), compute);

	expect([words(), words()]).toEqual([5, 5]);
	expect(compute).toHaveBeenCalledTimes(1);
	// Each step builds on the last: 5 becomes 6, then 7, a new page adds 1 for 8, and removing the
	// first leaves 1.
	const changes: [() => void, number][] = [
		[() => TestPage.create({ id: 101, words: 6 }), 6],
		[() => (page.words = 7), 7],
		[() => TestPage.create({ testBookId: 100, words: 1 }), 8],
		[() => page.remove(), 1],
	];
	for (const [change, sum] of changes) {
		change();
		expect(words()).toBe(sum);
	}
	// Once at the start and once for each change; further reads take the remembered value.
	expect(compute).toHaveBeenCalledTimes(5);
});

test("a value that is read while a record arrives counts the record afterwards", () => {
	const page = TestPage.create({ id: 110 });
	const books = () =>
		memoize(
			"books",
			page,
			revision(page, "TestBook"),
			() => TestBook.all.length,
		);
	// Subscribed to the page, it reads the count in the middle of the merge below, where the
	// book's data bring the page along.
	page.subscribe(books);
	const before = books();
	TestBook.create({ id: 111, testPages: [{ id: 110 }] });
	// A count remembered during the merge must not hide the book that was arriving just then.
	expect(books()).toBe(before + 1);
});

test("a class that is defined again stays the one in use", () => {
	// Each call makes a new class of the same name, as a reloaded module does, and the text shows
	// whose getter is in use.
	const define = (text: string) => {
		@model()
		@endpoint("test_reloads")
		class TestReload extends Resource {
			@property(String) accessor field!: string;
			get text(): string {
				return text + this.field;
			}
		}
		return TestReload;
	};
	const first = define("old ");
	const record = first.create({ id: 1, field: "a" });
	const second = define("new ");
	// `model` finds the name registered, moves the new members over to the first class and returns
	// that one.
	expect(second).toBe(first);
	expect(second.instance(1).text).toBe("new a");
	// The record made before the reload still has its field and sends it.
	expect(record.toJSON()).toEqual({ id: 1, field: "a" });
});
