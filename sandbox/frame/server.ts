/*
 * Answers the requests for the APIs, pages and files on one port. Apart from OPTIONS, a request is
 * read whole, logged, then checked for an ordered fault, which can delay it, replace its answer or
 * cut its connection. Without a replacement or an early cut it goes through the routes gathered
 * from the world's parts, guarded against repetitions. Failures of a call turn into replies, so
 * the handler at the end either writes one answer or destroys the socket.
 */
import { createServer, type IncomingMessage, type Server } from "node:http";
import { setTimeout as wait } from "node:timers/promises";
import { gzipSync } from "node:zlib";
import { Call, type Request } from "./call";
import type { Fault, Faults } from "./faults";
import { snake } from "./names";
import type { AnyResource, Part } from "./part";
import type { Api } from "./records";
import { Refusal } from "./refusal";
import { html, Reply } from "./reply";
import { Routes } from "./route";
import type { Answer, World } from "./world";

/** Where the APIs stand on the services' one port. */
export const ROOTS: Record<Api, string> = {
	game: "/game",
	wallet: "/wallet/v1",
	auth: "/auth",
};

const CORS = {
	"Access-Control-Allow-Origin": "*",
	"Access-Control-Allow-Methods": "GET, POST, PUT, PATCH, DELETE",
	"Access-Control-Allow-Headers":
		"Authorization, Content-Type, Accept, X-Name, X-Size",
	"Access-Control-Max-Age": "600",
	"Cross-Origin-Resource-Policy": "cross-origin",
};

/** One request as the control port's log shows it. */
export interface Logged {
	method: string;
	path: string;
	query: string;
	headers: IncomingMessage["headers"];
	body: unknown;
	/** Missing until the answer is out. */
	status?: number;
	at: string;
}

interface Target {
	api?: Api;
	answer: (call: Call) => unknown;
}

const LOG_LENGTH = 5000;
/** Enough for several documents of 20 MB in one upload. */
const LARGEST_BODY = 256 * 1024 * 1024;

/** The server of the three APIs and of all pages and files. */
export function serve(world: World, faults: Faults, log: Logged[]): Server {
	const routes = collect(world.parts);

	async function reply(request: IncomingMessage): Promise<Reply | undefined> {
		const method = request.method ?? "GET";
		const address = request.url ?? "/";
		// The added "?" makes sure that one is found: "/a" gives mark 2, path "/a" and an empty
		// query; "/a?b=1" gives the same path and "b=1".
		const mark = `${address}?`.indexOf("?");
		const path = address.slice(0, mark);
		const query = address.slice(mark + 1);
		const { headers } = request;
		const ip = request.socket.remoteAddress ?? "";
		const bytes = await content(request);
		const logged: Logged = {
			method,
			path,
			query,
			headers,
			body: readable(headers["content-type"], bytes),
			at: world.clock.time(),
		};
		// Logged before any fault or call, so a dropped request shows too, without a status; the
		// status is filled in later on this same object.
		log.push(logged);
		if (log.length > LOG_LENGTH) log.shift();

		// Taken before the wait, so an order for one call is already used up if another call
		// arrives during the delay.
		const fault = faults.take(method, path);
		if (fault?.delay) await wait(fault.delay);
		if (fault?.drop) return undefined;
		const answer =
			ordered(fault) ??
			(await carryOut({ method, path, query, headers, bytes, ip }));
		logged.status = answer.status;
		return fault?.lose ? undefined : answer;
	}

	const carryOut = (request: Request) =>
		settled(request, () => {
			const found = routes.find(request.method, request.path);
			if (!found) throw new Refusal(404, "page.not_found");
			const { api, answer } = found.target;
			const call = new Call(world, request, found.params, api);
			// The inner settled() makes a refusal a fulfilled reply with its status. Repetitions
			// needs that: it forgets replies from 400 on so that they can be tried again, but
			// would keep a rejected promise. The outer one catches what fails before, such as an
			// unknown path.
			return world.repetitions.answer(call, () =>
				settled(request, async () => {
					const result = (await answer(call)) ?? {};
					if (result instanceof Reply) return result;
					// Results of game and wallet pass through world.shown with the asker's
					// account; auth, and pages, which have no API, skip that step.
					return new Reply(
						api && api !== "auth"
							? world.shown(api, result as Answer, call.account)
							: result,
					);
				}),
			);
		});

	const server = createServer(async (request, response) => {
		// Answered ahead of everything else, so preflights neither fill the log nor use up faults.
		if (request.method === "OPTIONS") {
			response.writeHead(204, CORS).end();
			return;
		}
		// A failure while reading, such as too large a body, ends like an ordered cut.
		const answer = await reply(request).catch(() => undefined);
		if (!answer) {
			// A browser sends a request again for each other connection that it has kept.
			server.closeIdleConnections();
			request.socket.destroy();
			return;
		}
		const { body, status, headers } = answer;
		const key = (body as { error?: unknown } | null)?.error;
		const { content } = answer;
		const accepted = String(request.headers["accept-encoding"]);
		const isPacked = content.length > 1000 && accepted.includes("gzip");
		// The later spreads win, so a reply's own Content-Type replaces the JSON default.
		response.writeHead(
			status,
			// Of a refused DELETE the caller reads nothing but this text.
			typeof key === "string" && /^[\w.-]+$/.test(key) ? key : undefined,
			{
				"Content-Type": "application/json",
				...(isPacked && { "Content-Encoding": "gzip" }),
				...CORS,
				...headers,
			},
		);
		response.end(isPacked ? gzipSync(content) : content);
	});
	return server;
}

function collect(parts: Iterable<Part>): Routes<Target> {
	const routes = new Routes<Target>();
	// Fixed paths first, so that "@me" and "count" are no ids or names.
	const later: [string, string, Target][] = [];
	const add = (method: string, path: string, target: Target) => {
		if (path.includes(":")) later.push([method, path, target]);
		else routes.add(method, path, target);
	};
	for (const part of parts) {
		const { api, calls = {}, pages = {} } = part;
		const name = (part as AnyResource).name;
		const path = part.path ?? (name && snake(name));
		for (const [key, answer] of Object.entries(calls)) {
			if (!api || path === undefined) {
				throw new Error(`the call "${key}" needs an API and a path`);
			}
			const [method = "", rest] = key.split(" ");
			// For realMatches in the game API, "POST :id/retry" becomes
			// /game/real_matches/:id/retry; a bare "GET" has no rest, which the filter drops.
			const whole = [ROOTS[api], path, rest].filter(Boolean).join("/");
			add(method, whole, { api, answer });
		}
		for (const [key, answer] of Object.entries(pages)) {
			const [method = "", whole = ""] = key.split(" ");
			add(method, whole, { answer });
		}
	}
	for (const [method, path, target] of later) routes.add(method, path, target);
	return routes;
}

async function content(request: IncomingMessage): Promise<Buffer> {
	const pieces: Buffer[] = [];
	let size = 0;
	for await (const piece of request) {
		size += piece.length;
		// Checked piece by piece, so reading stops at the limit instead of after the whole upload.
		if (size > LARGEST_BODY) throw new Error("too large");
		pieces.push(piece);
	}
	return Buffer.concat(pieces);
}

/**
 * For the log alone: the call gets the raw bytes. Other types show only their size, such as "1200
 * bytes", and broken JSON shows as its text.
 */
function readable(type = "", bytes: Buffer): unknown {
	if (!type.includes("json"))
		return bytes.length ? `${bytes.length} bytes` : "";
	try {
		return JSON.parse(bytes.toString());
	} catch {
		return bytes.toString();
	}
}

/** The answer of a call, a refusal included. */
async function settled(
	{ method, path }: Request,
	carryOut: () => Promise<Reply>,
): Promise<Reply> {
	try {
		return await carryOut();
	} catch (error) {
		if (error instanceof Refusal) return new Reply(error.body, error.status);
		console.error(`${method} ${path}`, error);
		return refused(500, "server.failed");
	}
}

const refused = (status: number, key: string) =>
	new Reply(new Refusal(status, key).body, status);

/** The answer that the control port has ordered in place of the call's own. */
function ordered({ status, body, text }: Fault = {}): Reply | undefined {
	// `text` wins over `body`, and a `body` without a status is ignored.
	if (text !== undefined) return html(text, status);
	if (!status) return undefined;
	return typeof body === "string"
		? refused(status, body)
		: new Reply(body ?? {}, status);
}
