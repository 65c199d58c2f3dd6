import { expect, test, vi } from "vitest";
import {
	bound,
	camelCase,
	camelKeys,
	clamp,
	kebabCase,
	List,
	minDecimals,
	proxyGet,
	sentenceCase,
	snakeCase,
	sum,
	uniq,
} from "./util";

test.each([
	["fooBar_baz-qux", "foo bar baz qux", "fooBarBazQux", "foo_bar_baz_qux"],
	["heat0_top10", "heat0 top10", "heat0Top10", "heat0_top10"],
	[
		"wicket_haul4_t20",
		"wicket haul4 t20",
		"wicketHaul4T20",
		"wicket_haul4_t20",
	],
	["_leading", "leading", "leading", "leading"],
	[undefined, "", "", ""],
])("%s in each case", (text, sentence, camel, snake) => {
	expect(sentenceCase(text)).toBe(sentence);
	expect(camelCase(text)).toBe(camel);
	expect(snakeCase(camel)).toBe(snake);
	expect(kebabCase(text)).toBe(snake.replaceAll("_", "-"));
});

test("camelKeys renames at every depth, in place, and bears circles", () => {
	const data: Record<string, unknown> = {
		real_players: [{ first_name: "A", none: null }],
	};
	data.my_self = data;
	expect(camelKeys(data)).toBe(data);
	expect(data).toEqual({
		realPlayers: [{ firstName: "A", none: null }],
		mySelf: data,
	});
});

test("numbers", () => {
	expect(minDecimals(2, 2)).toBe("2.00");
	expect(minDecimals(1.2345, 2)).toBe("1.2345");
	expect(clamp("15", 0, 10)).toBe(10);
	expect(clamp(-3, 0, 10)).toBe(0);
	expect(sum([1, 2])).toBe(3);
	expect(sum([{ score: 1 }, { score: 2 }], "score")).toBe(3);
	expect(uniq([1, 12, 21, 2], (number) => number % 10)).toEqual([1, 12]);
});

test("proxyGet computes a leaf when it is read", () => {
	const read = vi.fn((value: unknown, path: string[]) => [value, ...path]);
	const copy = proxyGet({ a: { b: 1 }, c: [2], d: null }, read);
	expect(read).not.toHaveBeenCalled();
	expect(copy.a.b).toEqual([1, "a", "b"]);
	expect(copy.c[0]).toEqual([2, "c"]);
	expect(copy.d).toEqual([null, "d"]);
});

test("List reads comma-separated ids", () => {
	const model = { create: (ids: string[]) => ids.map((id) => ({ id })) };
	expect(List(model)("1, 2")).toEqual([{ id: "1" }, { id: "2" }]);
	expect(List(model)("")).toEqual([]);
	expect(List()("1")).toEqual([]);
});

test("a bound method is one function for each instance", () => {
	class Listener {
		constructor(readonly name: string) {}
		@bound
		whoami() {
			return this.name;
		}
	}
	const [a, b] = [new Listener("a"), new Listener("b")];
	const { whoami } = a;
	expect(whoami()).toBe("a");
	expect(a.whoami).toBe(whoami);
	expect(b.whoami()).toBe("b");
	expect(Object.keys(a)).toEqual(["name"]);
});
