import type { Socket } from "socket.io-client";
import { config } from "../config";
import emitter from "../emitter";
import { hasEnded } from "../network/login-token";
import { serverNow } from "../network/server-time";
import { ownPause } from "./soon";

type Handler<Name extends keyof SocketMessages> = (
	...data: SocketMessages[Name]
) => unknown;

const LEAVE_AFTER = 1000;
/** So long after a connection the server has taken in who we are and which rooms are held. */
const CATCH_UP_AFTER = 1000;
const CONNECT_AGAIN_AFTER = 1000;
/** The server keeps no older news. */
const RELOAD_ABOVE = 8 * 60_000;

/**
 * The real-time connection with its rooms. A room has as many holders as elements that show it; the
 * server hears of the first and of the last. Nothing is queued while the connection is away: each
 * new connection tells the server who we are and which rooms are held.
 */
export class LiveSocket {
	/** For the type checker alone. */
	declare readonly messages: SocketMessages;
	#socket?: Socket;
	readonly #handlers = new Map<string, Handler<never>[]>();
	readonly #holders = new Map<string, number>();
	#leaving?: Set<string>;
	/** When the last holder of a room let go of it. */
	#leftAt = 0;
	#leaveTimer?: ReturnType<typeof setTimeout>;
	#catchUpTimer?: ReturnType<typeof setTimeout>;
	#lastHeartbeat = Date.now();
	/**
	 * The one before. The last one before a break may have waited while the device slept: it is read after
	 * that, and says nothing of the time in between.
	 */
	#heartbeatBefore = this.#lastHeartbeat;
	/** The last heartbeat before the break whose news are still missing. */
	#missingSince?: number | undefined;
	/** The connection came back after the session had ended, and nobody has heard of it. */
	#isReturnUntold = false;

	constructor() {
		emitter.on("token:adopted", () => {
			this.#announce();
			if (this.#isReturnUntold) this.#tellReturn();
		});
	}

	/** Takes the connection. With `isLate` the news since the page began are missing. */
	use(socket: Socket, { isLate = false } = {}): this {
		this.#socket = socket;
		if (isLate) this.#miss();
		socket.on("connect", () => this.#connected());
		socket.on("disconnect", (reason) => this.#disconnected(reason));
		socket.on("connect_error", () => this.#miss());
		socket.onAny((name: string, data: unknown) => this.#receive(name, data));
		socket.io.on("ping", () => {
			this.#heartbeatBefore = this.#lastHeartbeat;
			this.#lastHeartbeat = Date.now();
		});
		return this;
	}

	/** Listens to an event of the server. */
	on<Name extends keyof SocketMessages>(
		name: Name,
		handler: Handler<Name>,
	): this {
		this.#handlers.set(name, [...(this.#handlers.get(name) ?? []), handler]);
		return this;
	}

	/** Removes a handler once, or all of the name when none is given. */
	off<Name extends keyof SocketMessages>(
		name: Name,
		handler?: Handler<Name>,
	): this {
		const handlers = this.#handlers.get(name) ?? [];
		const index = handlers.indexOf(handler as Handler<never>);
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
		this.#leftAt = Date.now();
		if (!this.#leaving) {
			this.#leaving = new Set();
			this.#leaveTimer = setTimeout(() => this.#leave(), LEAVE_AFTER);
		}
		this.#leaving.add(room);
	}

	#leave(): void {
		const left = [...(this.#leaving ?? [])].filter(
			(room) => !this.#holders.has(room),
		);
		this.#leaving = undefined;
		for (const room of left) this.#send("leave", { room });
		if (left.length) emitter.emit("socket:left", { at: this.#leftAt });
	}

	#send(name: string, data: object): void {
		const { whiteLabel } = config;
		if (this.#socket?.connected)
			this.#socket.emit(name, { ...data, whiteLabel });
	}

	#announce(): void {
		this.#send("user", config.token ? { token: config.token } : {});
	}

	#connected(): void {
		// The server knows nothing of the last connection's rooms.
		clearTimeout(this.#leaveTimer);
		if (this.#leaving) emitter.emit("socket:left", { at: this.#leftAt });
		this.#leaving = undefined;
		this.#lastHeartbeat = Date.now();
		this.#heartbeatBefore = this.#lastHeartbeat;
		this.#announce();
		for (const room of this.#holders.keys()) this.#send("join", { room });
		if (this.#missingSince !== undefined)
			this.#catchUpTimer = setTimeout(() => this.#catchUp(), CATCH_UP_AFTER);
	}

	#disconnected(reason: string): void {
		this.#miss();
		// After this one alone the client doesn't come back by itself. All pages may have lost it.
		if (reason === "io server disconnect")
			setTimeout(
				() => this.#socket?.connect(),
				CONNECT_AGAIN_AFTER + ownPause(),
			);
	}

	#miss(): void {
		clearTimeout(this.#catchUpTimer);
		this.#missingSince ??= this.#heartbeatBefore;
	}

	/** After a short break the server sends again what was missed, after a long one the screens load afresh. */
	#catchUp(): void {
		const since = this.#missingSince ?? Date.now();
		const gap = Date.now() - since;
		this.#missingSince = undefined;
		// A clock that was put back doesn't tell how long it was.
		if (gap > RELOAD_ABOVE || gap < 0)
			emitter.emit("socket:reload", { timeout: true });
		else {
			this.#socket?.emit("live:replay", { at: serverNow() - gap });
			// The answer may get lost in another break. After two heartbeats it has come.
			this.#lastHeartbeat = since;
			this.#heartbeatBefore = since;
		}
		this.#tellReturn();
	}

	/**
	 * Only what was said in rooms is said again: money and notifications have to be asked for. A session that
	 * has ended is renewed first.
	 */
	#tellReturn(): void {
		this.#isReturnUntold = hasEnded(config.token);
		if (!this.#isReturnUntold) emitter.emit("socket:return");
	}

	#receive(name: string, data: unknown): void {
		for (const handler of this.#handlers.get(name) ?? []) {
			try {
				(handler as (data: unknown) => unknown)(data);
			} catch (error) {
				// One element's error must not keep the news from the others.
				console.error(`${name}:`, error);
			}
		}
	}
}
