/*
 * Checks how `readQuery` turns text into nested records and lists, including broken escapes and
 * brackets, and what `writeQuery` leaves out.
 */
import { expect, test } from "vitest";
import { readQuery, writeQuery } from "./query";

test.each([
	["a=1&b=&c", { a: "1", b: "", c: "" }],
	["@show=player=12;season=3", { "@show": "player=12;season=3" }],
	["ids[]=1&ids[]=2&by[role]=user", { ids: ["1", "2"], by: { role: "user" } }],
	["ids%5B0%5D=1&x=1&x=2", { ids: ["1"], x: ["1", "2"] }],
	["a[b][c]=d&a[e]=f", { a: { b: { c: "d" }, e: "f" } }],
	["name=R%26B+x&odd=%zz&[=1", { name: "R&B x", odd: "%zz", "[": "1" }],
	["&=1&", {}],
	["__proto__[a]=1&x[constructor]=2&toString=3", { x: {} }],
])("%s is read", (text, query) => {
	expect(readQuery(text)).toEqual(query);
	// Had `__proto__[a]=1` reached the shared prototype, even an empty query would now have an
	// `a`.
	expect(Object(readQuery("")).a).toBeUndefined();
});

// Null, undefined and an empty list yield no pair, while 0 and the empty text are values and stay.
test("what has no value isn't written", () => {
	const query = { a: null, b: undefined, c: [], d: 0, e: "", f: [1, { g: 2 }] };
	expect(writeQuery(query, String)).toBe("d=0&e=&f[]=1&f[][g]=2");
});
