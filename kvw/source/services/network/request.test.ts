/*
 * Checks that `segment` keeps hostile values within one step of a path and that ordinary ones stay
 * readable and reversible. A last test, on a fake clock, checks that `inTime` and the sign-in hook
 * don't act on the same request once it has timed out.
 */
import { posix } from "node:path";
import { expect, test, vi } from "vitest";
import { server } from "../../lib/model/testing";
import {
	authorization,
	fromSegment,
	inTime,
	segment,
	whenUnrecognized,
} from "./request";

/** What a proxy makes of a path that decodes it before it looks where it leads. */
const decoded = (path: string) =>
	posix.normalize(decodeURIComponent(path).replaceAll("\\", "/"));

test.each([
	"..",
	".",
	"%2e%2E",
	"../../wallet/7",
	"..\\..\\wallet\\7",
	"x/../..\\../wallet",
	"%2e%2e%5cwallet",
	"..%2F..%2Fwallet",
	".\t./..\n/wallet",
	"\u0000..\u0007/\u0085",
	"?a=1#b",
	"//other.test",
	"\ud800..\\\udc00",
])("%j is one step of a path, and leads nowhere else", (value) => {
	const { pathname, search } = new URL(
		`http://api.test/users/${segment(value)}/sessions`,
	);
	expect(pathname).toMatch(/^\/users\/[^/]+\/sessions$/);
	// `..` is written as `%252E%252E`. A proxy that decodes once gets `%2E%2E`, which is an
	// ordinary name to `normalize`, so the path still starts at `/users/`.
	expect(decoded(pathname)).toMatch(/^\/users\/.*\/sessions$/s);
	expect(search).toBe("");
});

test.each([
	["anna+1@example.com", "anna%2B1@example.com"],
	["eyJh.eyJi.x-_=", "eyJh.eyJi.x-_="],
	["Dr. Nó...", "Dr.%20Nó..."],
	["100%/a\\b", "100%25%2Fa%5Cb"],
	[7, "7"],
])(
	"%j reads %s in an address, and comes out of it as it was",
	(value, text) => {
		expect(segment(value)).toBe(text);
		expect(fromSegment(text)).toBe(String(value));
	},
);

test("nobody is asked to sign in for what he was told has no answer", async () => {
	vi.useFakeTimers();
	const introduce = vi.fn(async () => true);
	whenUnrecognized(introduce);
	server.reply = () =>
		new Promise((resolve) => {
			const refuse = () => resolve(new Response(null, { status: 401 }));
			// The refusal comes one second after the 30 seconds that `inTime` allows.
			setTimeout(refuse, 31_000);
		});
	// Without this header `send` would return the 401 without calling `introduce`, and the test
	// would prove nothing.
	const headers = { Authorization: authorization() };
	const bet = inTime((ask) => ask("/bet_slips", { method: "POST", headers }));
	// The expectation is attached before the clock moves, or the rejection would come while nobody
	// handles it.
	const told = expect(bet).rejects.toThrow("No answer in time");
	await vi.advanceTimersByTimeAsync(31_000);
	await told;
	expect(introduce).not.toHaveBeenCalled();
	vi.useRealTimers();
});
