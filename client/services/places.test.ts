/*
 * Checks the lookups for countries, the visitor's place, states and short links against a fake
 * server. A test sets `server.reply` to decide the answers and reads `server.requests` to see what
 * was sent, so both are reset before each one. The country list outlives a single call, which is
 * why the first test counts requests across three calls.
 */
import { beforeEach, expect, test } from "vitest";
import { server } from "../../kvw/source/lib/model/testing";
import { config } from "../../kvw/source/services/config";
import rules from "../../shared/validate/user";
import { findByCode, geoIP, getCountries } from "./countries.service";
import shorturl from "./shorturl.service";
import states from "./states.service";

const countries = [
	{ id: 1, alpha2: "IN", name: "India", countryCallingCodes: ["91"] },
	{ id: 2, alpha2: "NO", name: "Norway", countryCallingCodes: ["47"] },
];

// With a token set, a request without an authorization header shows that the service left it out,
// not that there was none to send.
config.token = "a.b.c";
config.geoIpUrl = "http://geo.test/me";
config.shortLinkUrl = "http://short.test/";

let here: string | undefined;

beforeEach(() => {
	server.requests.length = 0;
	// `here` is read when a request comes in, so a test can change the visitor's country between
	// calls without a new reply.
	server.reply = ({ url }) =>
		url.startsWith("http://geo") ? { country_code: here } : { countries };
});

test("the countries are loaded once; an empty answer is asked for again", async () => {
	server.reply = () => ({ countries: [] });
	expect((await getCountries()).countries).toEqual([]);
	server.reply = () => ({ countries });
	const first = await getCountries();
	const again = await getCountries();
	expect(again.countries).toBe(first.countries);
	// Three calls make two requests: the empty answer is not kept, the full one is, and the third
	// call gets the same array.
	expect(server.requests).toHaveLength(2);
	expect((await findByCode("NO"))?.name).toBe("Norway");
	expect(await findByCode("no")).toBeUndefined();
});

test("where the visitor is, is asked without the session", async () => {
	here = "IN";
	expect(await geoIP()).toEqual({ country: "IN", phoneCountryCode: "91" });
	expect(server.requests[0]?.headers.has("authorization")).toBe(false);
	here = undefined;
	expect(await geoIP()).toEqual({});
	// A code that is in no listed country is an error that names it, whereas no code at all gives
	// an empty result.
	here = "XX";
	await expect(geoIP()).rejects.toThrow("XX");
});

test("no state is offered that the rules refuse", () => {
	expect(states()).toHaveLength(32);
	for (const state of states())
		expect(rules.validateState({ state })).toEqual({ state });
});

test("a short link is asked for without the session, and ends when it is told to", async () => {
	server.reply = () => ({ url: "http://s.test/1" });
	const start = new Date(0);
	expect(await shorturl("http://a.test", "Cup", start)).toEqual({
		url: "http://s.test/1",
	});
	await shorturl("http://a.test", "Cup");
	const [timed, untimed] = server.requests;
	expect(timed?.headers.has("authorization")).toBe(false);
	expect(timed?.body).toEqual({
		url: "http://a.test",
		name: "Cup",
		timeout: "1970-01-01T00:00:00.000Z",
	});
	// JSON.stringify drops a key whose value is undefined, so without an end the body has no
	// `timeout` at all.
	expect(untimed?.body).toEqual({ url: "http://a.test", name: "Cup" });
	server.reply = () => new Response("", { status: 503, statusText: "Busy" });
	await expect(shorturl("http://a.test", "Cup")).rejects.toThrow("Busy");
});
