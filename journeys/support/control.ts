import type { Fault } from "../../sandbox/frame/faults";
import type { Wish } from "../../sandbox/game/arranging";

/** A request that reached the services. */
export interface Received {
	method: string;
	path: string;
	query: string;
	headers: Record<string, string>;
	body: unknown;
	status?: number;
	at: string;
}

/** Seconds since a token was issued, and until it ends. */
export interface TokenAge {
	age?: number;
	left?: number;
}

export interface Session {
	token: string;
	refreshToken: string;
}

/** A tournament that a journey has asked for. */
export interface Offered {
	id: number;
	/** Of its entries. */
	teamIds: number[];
	/** The invitation to a private one. */
	token: string | null;
}

/** The control port of the local services. */
export class Control {
	readonly #address: string;

	constructor(address: string) {
		this.#address = address;
	}

	/** Sends any order; the port's own front page lists them. */
	async send<T>(method: string, path: string, body?: unknown): Promise<T> {
		const answer = await fetch(`${this.#address}/${path}`, {
			method,
			headers: { "Content-Type": "application/json" },
			body: body === undefined ? undefined : JSON.stringify(body),
		});
		if (!answer.ok)
			throw new Error(`${method} /${path}: ${await answer.text()}`);
		return answer.json() as Promise<T>;
	}

	/** Puts back data and clock, and forgets faults and requests. */
	reset = () => this.send("POST", "reset");

	/** Opens a session for an account, without a log-in. */
	signIn = (email: string, token: TokenAge = {}) =>
		this.send<Session>("POST", "tokens", { email, ...token });

	/** Ends all sessions on the server. No page hears of it. */
	async endSessions(): Promise<void> {
		const signOutAt = new Date().toISOString();
		for (const { id } of await this.records("auth/sessions"))
			await this.change(`auth/sessions/${id}`, { signOutAt });
	}

	/** Refuses, delays, drops or loses the next fitting calls. */
	next = (fault: Fault) => this.send("POST", "next", fault);

	/** Sends a socket event to a room, to a user (auth id), or to everybody. */
	event = (
		event: string,
		data: unknown,
		to: { room?: string; user?: number } = {},
	) => this.send("POST", "events", { event, data, ...to });

	/** Moves the services' clock; their match day follows. */
	moveClock = (by: number) => this.send("POST", "clock", { by });

	/** Speed of the match day; journeys start with 0, where it stands still. */
	speed = (speed: number) => this.send("POST", "speed", { speed });

	/** Ends all socket connections and takes none for so many milliseconds. */
	cutSocket = (milliseconds: number) =>
		this.send("POST", "socket", { cut: milliseconds });

	/** The rooms that pages hold, with their number of pages. */
	rooms = async () =>
		(await this.send<{ rooms: Record<string, number> }>("GET", "socket")).rooms;

	/** The requests received so far, oldest first. */
	requests = (method: string, path: string) =>
		this.send<Received[]>(
			"GET",
			`requests?method=${method}&path=${encodeURIComponent(path)}`,
		);

	/** Forgets the requests received so far. */
	forget = () => this.send("DELETE", "requests");

	/** Leaves these rows alone in the lobby, and gives their tournaments. */
	async offer(...rows: Wish[]): Promise<Offered[]> {
		await this.send("DELETE", "tournaments");
		const tournaments: Offered[] = [];
		for (const row of rows)
			tournaments.push(
				...(await this.send<Offered[]>("POST", "tournaments", row)),
			);
		return tournaments;
	}

	/** The records of a collection, such as "game/tournaments". */
	records = <T = Record<string, unknown>>(collection: string) =>
		this.send<T[]>("GET", `records/${collection}`);

	/** Changes a stored record behind the product's back. */
	change = (record: string, fields: Record<string, unknown>) =>
		this.send("PATCH", `records/${record}`, fields);
}
