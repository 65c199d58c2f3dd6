import { config } from "../../services/config";

/**
 * The ground for tests of records: API roots, and a server that keeps every request and answers what
 * the test says. It must load before any record class, so import it once by its bare name at the top:
 *
 *     import "../lib/model/testing";
 */
export interface Sent {
	method: string;
	url: string;
	headers: Headers;
	body: unknown;
}

type Reply = object | Response | Promise<object | Response>;

export const server = {
	requests: [] as Sent[],
	/** Answers each request, with JSON data or a whole response. */
	reply: (_request: Sent): Reply => ({}),
};

config.root = "http://game.test";
config.paymentUrl = "http://wallet.test";
config.authUrl = "http://auth.test";
config.whiteLabel = "kelvane";

const parsed = (body: unknown) =>
	typeof body === "string" ? JSON.parse(body) : body;

const { fetch } = globalThis;

globalThis.fetch = async (address, init) => {
	// What a test has made itself, such as its texts, comes from no server.
	if (String(address).startsWith("blob:")) return fetch(address, init);
	const sent: Sent = {
		method: init?.method ?? "GET",
		url: String(address),
		headers: new Headers(init?.headers),
		body: parsed(init?.body),
	};
	server.requests.push(sent);
	const answer = await server.reply(sent);
	return answer instanceof Response ? answer : Response.json(answer);
};
