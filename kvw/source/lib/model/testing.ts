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

/** Fake timers move this one on, but not the platform's own. */
AbortSignal.timeout = (delay) => {
	const controller = new AbortController();
	const end = () =>
		controller.abort(new DOMException("No answer in time", "TimeoutError"));
	setTimeout(end, delay);
	return controller.signal;
};

const brokenOff = (signal?: AbortSignal | null) =>
	new Promise<never>((_, reject) =>
		signal?.addEventListener("abort", () => reject(signal.reason)),
	);

globalThis.fetch = async (address, init) => {
	// What a test has made itself, such as its texts, comes from no server, and icons are the site's own.
	if (/^blob:|^\/icons\.svg$/.test(String(address)))
		return fetch(address, init);
	const sent: Sent = {
		method: init?.method ?? "GET",
		url: String(address),
		headers: new Headers(init?.headers),
		body: parsed(init?.body),
	};
	server.requests.push(sent);
	const answer = await Promise.race([
		server.reply(sent),
		brokenOff(init?.signal),
	]);
	return answer instanceof Response ? answer : Response.json(answer);
};
