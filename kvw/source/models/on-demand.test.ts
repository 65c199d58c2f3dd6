/*
 * Checks that record classes loaded on demand arrive before they are needed. The expected classes
 * are read from the source text of the models, then compared with the live `models` table and with
 * what `loadOf` knows. The second test relies on its order: it resolves an answer before the late
 * classes are there, loads them, and resolves the same data again. The last test starts from fresh
 * modules, so earlier loads can't hide a gap.
 */
import "../lib/model/testing";
import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { beforeEach, expect, test, vi } from "vitest";
import { loadOf } from "../lib/model/on-demand";
import { server } from "../lib/model/testing";
import { RealMatch } from ".";

/** The record classes by the modules that declare them for the types of answers and relations. */
const declared = readdirSync(import.meta.dirname)
	.filter((file) => /^[\w-]+\.ts$/.test(file))
	.flatMap((file) => {
		// The file name pattern allows no second dot, which leaves out the tests. A module without
		// a `GameRecords` entry gives no row, and of several entries the first would count.
		const text = readFileSync(join(import.meta.dirname, file), "utf8");
		const [, name] = /interface GameRecords \{\s*(\w+):/.exec(text) ?? [];
		return name ? [{ file, name }] : [];
	});

const { models } = RealMatch;
const late = declared.filter(({ name }) => loadOf(models, name));

beforeEach(() => vi.restoreAllMocks());

test("each class is there from the start, or known to come when it is needed", () => {
	// Guards the search itself: if the pattern matched nothing, the check below would pass on an
	// empty list.
	expect(declared.length).toBeGreaterThan(50);
	const unknown = declared.filter(
		(one) => !(one.name in models || late.includes(one)),
	);
	expect(unknown, "add them to index.ts or rare.ts").toEqual([]);
});

test("an answer waits for the classes of its records, a live message leaves theirs out", async () => {
	const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
	const data = () => ({
		realMatches: [{ id: 1 }],
		books: [{ id: 2, assertionGroup: { game: "range" } }],
	});
	// `resolve` gives its result at once and can't wait for a class, so the books are dropped with
	// one warning.
	const message = RealMatch.resolve(data());
	expect([message.realMatches?.length, message.books]).toEqual([1, undefined]);
	expect(warn).toHaveBeenCalledOnce();

	server.reply = data;
	const { books } = await RealMatch.load({ season_id: 7 });
	expect(books?.[0]?.gameType).toBe("pivot");
	// One load brings in the whole late group, not just the class of the books.
	expect(late.filter(({ name }) => !(name in models))).toEqual([]);
	expect(RealMatch.resolve(data()).books).toEqual(books);
	expect(warn).toHaveBeenCalledOnce();
});

/** The classes that relations lead to, and that are not there. */
function lost(models: Record<string, { create(data: object): object }>) {
	// Every relation gets the id 1, such as `bookId` for `book`, so that reading it has to look up
	// its class. Other errors are ignored, for getters may fail on so bare a record.
	const faults = new Set<string>();
	for (const owner of Object.values(models)) {
		const { prototype } = owner as unknown as { prototype: object };
		const names = Object.keys(Object.getOwnPropertyDescriptors(prototype));
		const keys = names.map((name) => [`${name}Id`, 1]);
		const record = owner.create({ id: 1, ...Object.fromEntries(keys) });
		for (const name of names)
			try {
				Reflect.get(record, name);
			} catch (error) {
				const { message } = error as Error;
				if (message.startsWith("There is no record class")) faults.add(message);
			}
	}
	return [...faults];
}

test.each(["index.ts", ...late.map(({ file }) => file)])(
	"%s brings all classes that its relations lead to",
	async (file) => {
		vi.spyOn(console, "warn").mockImplementation(() => {});
		// Empties the module cache, so that the two imports below share a new `models` table
		// holding just what they bring.
		vi.resetModules();
		const fresh = await import(".");
		await import(/* @vite-ignore */ join(import.meta.dirname, file));
		expect(lost(fresh.RealMatch.models as never)).toEqual([]);
	},
);
