/*
 * Checks that `adopt` replaces both tokens together, and which answers in `headStart` the real
 * `request` accepts for whoever is signed in. The cases set `config.token` and `headStart` afresh,
 * as both are shared by the whole module graph. The body of the answer shows whether it came early
 * or from `fetch`.
 */
import { expect, test, vi } from "vitest";
import { config } from "../config";
import { adopt, signedIn } from "./login-token";
import { request } from "./request";

vi.hoisted(() => {
	globalThis.fetch = async () => new Response("asked again");
});

test("an adopted token is used and stored, and an old refresh token goes with the old one", () => {
	const stored = new Map<string, string>();
	vi.stubGlobal("localStorage", {
		getItem: (key: string) => stored.get(key) ?? null,
		setItem: (key: string, value: string) => stored.set(key, value),
		removeItem: (key: string) => stored.delete(key),
	});
	const token = `.${btoa('{"id":5,"role":"user"}')}.`;
	adopt({ token, refreshToken: "r" });
	expect(signedIn()).toMatchObject({ id: 5, role: "user" });
	expect([...stored]).toEqual([
		["kvToken", token],
		["refreshToken", "r"],
	]);
	adopt({ token: "unreadable" });
	expect(config.token).toBe("unreadable");
	expect(signedIn()).toBeUndefined();
	expect([...stored]).toEqual([["kvToken", "unreadable"]]);
	expect(() => adopt({} as { token: string })).toThrow();
	expect(config.token).toBe("unreadable");
	vi.unstubAllGlobals();
});

/**
 * Only the middle part of the token is filled. `exp` counts in seconds, hence the division by
 * 1000; a negative `left` gives a token that has ended already.
 */
const tokenOf = (id: number, left = 60) =>
	`.${btoa(JSON.stringify({ id, exp: Date.now() / 1000 + left }))}.`;

test.each([
	["everybody gets", undefined, tokenOf(5), true],
	["a guest asked for serves a guest", "guest", undefined, true],
	[
		"was asked for before the token was renewed",
		tokenOf(5),
		tokenOf(5, 99),
		true,
	],
	["somebody else asked for", tokenOf(6), tokenOf(5), false],
	["a guest asked for who has signed in since", "guest", tokenOf(5), false],
	[
		"was asked for with a token that had ended",
		tokenOf(5, -1),
		tokenOf(5),
		false,
	],
])("an early answer that %s", async (_, asked, now, serves) => {
	config.token = now;
	const answer = Promise.resolve(new Response("early"));
	globalThis.headStart = new Map([["/me", { answer, token: asked }]]);
	const read = async () => (await request("/me")).text();
	expect(await read()).toBe(serves ? "early" : "asked again");
	// The first read removes the entry from `headStart` even if it turned the answer down, so the
	// second one goes to `fetch` in each case.
	expect(await read()).toBe("asked again");
});
