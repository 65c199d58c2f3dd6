/*
 * Runs `adopt` twice against a Map that stands in for `localStorage`, then once with an answer
 * that has no token. The steps build on each other: the second call starts with the refresh token
 * that the first one stored, and has to remove it.
 */
import { expect, test, vi } from "vitest";
import { config } from "./config";
import { adopt, signedIn } from "./login-token";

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
	// `adopt` throws before it assigns anything, so the token of the second call stays in use.
	expect(() => adopt({} as { token: string })).toThrow();
	expect(config.token).toBe("unreadable");
	vi.unstubAllGlobals();
});
