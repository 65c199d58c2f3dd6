/*
 * Answers a separate HTTP port that steers the running world: its clock, socket events, ordered
 * faults, request log and records. A request's method and first path word pick an entry from one
 * table of orders, filled with the built-in ones and then with the controls of the world's parts.
 * The order gets the remaining path words, the query and the JSON body, and returns what is sent
 * back. Orders refuse by throwing, which becomes an error answer.
 */
import { createServer, type Server } from "node:http";
import type { Fault, Faults } from "./faults";
import { readQuery } from "./query";
import type { Api, Entry } from "./records";
import { Refusal, refuse } from "./refusal";
import { type Logged, ROOTS } from "./server";
import type { Sockets } from "./sockets";
import type { World } from "./world";

interface Order {
	/** Words of the path after the first. */
	rest: string[];
	query: Record<string, unknown>;
	body: Record<string, unknown>;
}

const HELP = `Control port of the local services. Bodies and answers are JSON.

GET    /clock                 {now}
POST   /clock                 {now: time or milliseconds} sets it, {by: milliseconds} moves it, {} sets it right
POST   /speed                 {speed} of the match day: 1 real time, 0 stands still
POST   /events                {room | user (auth id) | neither: everybody, event, data} sends a socket event
POST   /next                  {method?, path?, delay?, status?, body?, text?, drop?, lose?, times?}
                              for the next call that fits; "/game/tournaments/*" fits all below, times 0 means
                              all from now on. delay: milliseconds; status and body: a refusal, a text as body
                              is its key; text: answers with just this text, such as a web page; drop: cuts the
                              connection before the call is carried out; lose: carries it out, loses the answer
DELETE /next                  forgets these orders
POST   /socket                {cut: milliseconds} ends all connections and takes no new ones for so long
GET    /socket                {rooms: {name: pages}}
GET    /requests              requests received; ?method=, ?path= (with "*") narrow the list
DELETE /requests              empties the list
GET    /records/game/users    records of a collection (APIs: game, wallet, auth); /5 names one
POST   /records/game/users    adds a record; PATCH …/5 changes one; DELETE …/5 removes one
GET    /accounts              whom one can sign in as
POST   /tokens                {email, age?, left?} signs somebody in: {token, refreshToken}; seconds since the
                              token was issued and until it ends
POST   /notifications         {email, kind?, details} writes somebody a notification
POST   /payments              {id, status, comment?} settles a deposit or a withdrawal as an administrator does
POST   /orders                {id, amount?} lets somebody else answer an order of the exchange, all of it or so much
POST   /tournaments           {sport?, startsIn?, offers?, teams?} makes a row of the lobby: seconds until it
                              starts, fields of its tournaments, names of the entries in each;
                              {players, rounds?} as well: over players, rounds and line-ups of one's own, as the
                              README shows. Answers the tournaments with their teamIds and invitation token
DELETE /tournaments           empties the lobby
POST   /reset                 puts back data, clock and speed, and forgets orders and requests
`;

/** The port for tests and for people who try things out. */
export function control(
	world: World,
	{ sockets, faults, log }: { sockets: Sockets; faults: Faults; log: Logged[] },
): Server {
	const orders: Record<string, (order: Order) => unknown> = {
		"GET clock": () => ({ now: world.clock.time() }),
		"POST clock": ({ body }) => {
			const { now, by } = body;
			// A numeric `by` wins over `now`: {by: 60000} puts the clock a minute ahead of where
			// it stands.
			if (typeof by === "number") world.clock.set(world.clock.now() + by);
			else if (now === undefined) world.clock.reset();
			else world.clock.set(moment(now));
			world.tick();
			return { now: world.clock.time() };
		},
		"POST speed": ({ body }) => {
			const speed = Number(body.speed);
			// Written this way round to refuse NaN too, which a missing or non-numeric speed
			// becomes; `speed < 0` would let it pass.
			if (!(speed >= 0)) refuse("speed is a number from 0");
			// The time passed so far has to count at the old speed, so the tick comes before the
			// change.
			world.tick();
			world.speed = speed;
			return { speed };
		},
		"POST events": ({ body }) => {
			const { room, user, event, data } = body;
			if (typeof event !== "string") refuse("event is missing");
			if (typeof room === "string") world.toRoom(room, event, data ?? {});
			else if (user !== undefined)
				world.toUser(Number(user), event, data ?? {});
			else world.toAll(event, data ?? {});
			return {};
		},
		"POST next": ({ body }) => {
			// Only stored here; the main server takes it when a matching call arrives. {times: 2}
			// serves two calls and is then dropped, while 0 is never counted down.
			faults.add(body as Fault);
			return {};
		},
		"DELETE next": () => {
			faults.clear();
			return {};
		},
		"GET socket": () => ({ rooms: sockets.rooms }),
		"POST socket": ({ body }) => {
			sockets.cut(Number(body.cut ?? 0));
			return {};
		},
		"GET requests": ({ query }) => {
			const { method, path = "*" } = query;
			const start = String(path).replace(/\*$/, "");
			return log.filter(
				(one) =>
					(!method || one.method === method) &&
					(path === start ? one.path === path : one.path.startsWith(start)),
			);
		},
		"DELETE requests": () => {
			// Emptied in place: the array came from the caller, and a new one would leave other
			// holders with the old entries.
			log.length = 0;
			return {};
		},
		"GET records": ({ rest }) => {
			const { rows, row } = find(rest);
			return row ?? rows.all();
		},
		"POST records": ({ rest, body }) => find(rest).rows.add(body),
		"PATCH records": ({ rest, body }) => {
			const { rows, row } = find(rest);
			return row ? rows.patch(row, body) : refuse("which record?");
		},
		"DELETE records": ({ rest }) => {
			const { rows, row } = find(rest);
			// refuse() never returns, so `row` counts as present below; a whole collection can't
			// be deleted this way.
			if (!row) refuse("which record?");
			rows.remove(row);
			return {};
		},
		"POST reset": () => {
			faults.clear();
			log.length = 0;
			sockets.forget();
			world.reset();
			return {};
		},
	};

	for (const part of world.parts) {
		for (const [name, act] of Object.entries(part.controls ?? {})) {
			// Controls of parts get no path words or query, and one named like a built-in order
			// replaces it.
			orders[name] = ({ body }) => act(world, body);
		}
	}

	function find([api = "", name = "", id]: string[]) {
		if (!(api in ROOTS) || !world.resource(api as Api, name)) {
			refuse(`no collection ${api}/${name}`, {}, 404);
		}
		const rows = world.rows(api as Api, name);
		// /records/game/users/5 arrives as "game", "users", "5" and asks for row 5; without an id,
		// or with just a closing slash, `row` is undefined and the orders answer the whole
		// collection or refuse.
		return {
			rows,
			row: id ? rows.need(Number(id)) : (undefined as Entry | undefined),
		};
	}

	return createServer(async (request, response) => {
		const { pathname, search } = new URL(
			request.url ?? "/",
			"http://localhost",
		);
		const [first = "", ...rest] = pathname.slice(1).split("/");
		const send = (status: number, body: unknown) => {
			response.writeHead(status, { "Content-Type": "application/json" });
			response.end(JSON.stringify(body));
		};
		if (!first) {
			response.writeHead(200, { "Content-Type": "text/plain; charset=utf-8" });
			response.end(HELP);
			return;
		}
		try {
			const order = orders[`${request.method} ${first}`];
			if (!order) refuse(`no such call: see / for all`, {}, 404);
			let text = "";
			for await (const piece of request) text += piece;
			// No body counts as {}, so a bare POST /clock sets the clock right; broken JSON throws
			// and ends as 400.
			const body = text ? JSON.parse(text) : {};
			// The result isn't awaited: an order has to return its value directly, as a promise
			// would go out as {}.
			send(200, order({ rest, query: readQuery(search.slice(1)), body }));
		} catch (error) {
			// Only a Refusal brings its own status; any other error, such as a failed parse, gives
			// 400.
			const status = error instanceof Refusal ? error.status : 400;
			send(status, { error: (error as Error).message });
		}
	});
}

/**
 * Takes milliseconds or a date text; what Date can't read gives NaN, which is refused rather than
 * set on the clock.
 */
function moment(value: unknown): number {
	const time = new Date(value as string | number).getTime();
	return Number.isNaN(time) ? refuse("now is no time") : time;
}
