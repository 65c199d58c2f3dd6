import type { Socket } from "socket.io-client";
import { config } from "./config";
import emitter from "./emitter";

type Handler<T = never> = (data: T) => unknown;

const LEAVE_AFTER = 1000;
const CHECK_AFTER = 3000;
const CONNECT_AGAIN_AFTER = 1000;
const REPLAY_ABOVE = 25_000;
const RELOAD_ABOVE = 8 * 60_000;

/**
 * The real-time connection with its rooms. A room has as many holders as elements that show it; the
 * server hears of the first and of the last. Nothing is queued while the connection is away: each
 * new connection tells the server who we are and which rooms are held.
 */
export class LiveSocket {
	readonly #socket: Socket;
	readonly #handlers = new Map<string, Handler[]>();
	readonly #holders = new Map<string, number>();
	#leaving?: Set<string>;
	#leaveTimer?: ReturnType<typeof setTimeout>;
	#checkTimer?: ReturnType<typeof setTimeout>;
	#lastHeartbeat = Date.now();

	constructor(socket: Socket) {
		this.#socket = socket;
		socket.on("connect", () => this.#connected());
		socket.on("disconnect", (reason) => this.#disconnected(reason));
		socket.onAny((name: string, data: unknown) => this.#receive(name, data));
		socket.io.on("ping", () => {
			this.#lastHeartbeat = Date.now();
		});
		emitter.on("token:adopted", () => this.#announce());
	}

	/** Listens to an event of the server. */
	on<T>(name: string, handler: Handler<T>): this {
		this.#handlers.set(name, [...(this.#handlers.get(name) ?? []), handler]);
		return this;
	}

	/** Removes a handler once, or all of the name when none is given. */
	off<T>(name: string, handler?: Handler<T>): this {
		const handlers = this.#handlers.get(name) ?? [];
		const index = handlers.indexOf(handler as Handler);
		this.#handlers.set(
			name,
			handler ? handlers.filter((_, other) => other !== index) : [],
		);
		return this;
	}

	joinRoom(room: string): void {
		const holders = (this.#holders.get(room) ?? 0) + 1;
		this.#holders.set(room, holders);
		// A room that waits to be left is still joined on the server.
		if (holders === 1 && !this.#leaving?.has(room))
			this.#send("join", { room });
	}

	leaveRoom(room: string): void {
		const holders = this.#holders.get(room);
		if (!holders) return;
		if (holders > 1) {
			this.#holders.set(room, holders - 1);
			return;
		}
		this.#holders.delete(room);
		if (!this.#leaving) {
			this.#leaving = new Set();
			this.#leaveTimer = setTimeout(() => this.#leave(), LEAVE_AFTER);
		}
		this.#leaving.add(room);
	}

	#leave(): void {
		for (const room of this.#leaving ?? [])
			if (!this.#holders.has(room)) this.#send("leave", { room });
		this.#leaving = undefined;
	}

	#send(name: string, data: object): void {
		const { whiteLabel } = config;
		if (this.#socket.connected)
			this.#socket.emit(name, { ...data, whiteLabel });
	}

	#announce(): void {
		this.#send("user", config.token ? { token: config.token } : {});
	}

	#connected(): void {
		// The server knows nothing of the last connection's rooms.
		clearTimeout(this.#leaveTimer);
		this.#leaving = undefined;
		this.#announce();
		for (const room of this.#holders.keys()) this.#send("join", { room });
		this.#checkTimer = setTimeout(() => this.#checkGap(), CHECK_AFTER);
	}

	#disconnected(reason: string): void {
		clearTimeout(this.#checkTimer);
		// After this one alone the client doesn't come back by itself.
		if (reason === "io server disconnect")
			setTimeout(() => this.#socket.connect(), CONNECT_AGAIN_AFTER);
	}

	/** After a short absence the server sends again what was missed, after a long one the screens load afresh. */
	#checkGap(): void {
		const at = this.#lastHeartbeat;
		this.#lastHeartbeat = Date.now();
		const gap = this.#lastHeartbeat - at;
		if (gap > RELOAD_ABOVE) emitter.emit("socket:reload", { timeout: true });
		else if (gap > REPLAY_ABOVE) this.#socket.emit("live:replay", { at });
	}

	#receive(name: string, data: unknown): void {
		for (const handler of this.#handlers.get(name) ?? []) {
			try {
				handler(data as never);
			} catch (error) {
				// One element's error must not keep the news from the others.
				console.error(`${name}:`, error);
			}
		}
	}
}
