import { posix } from "node:path";
import { expect, test } from "vitest";
import { fromSegment, segment } from "./request";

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
