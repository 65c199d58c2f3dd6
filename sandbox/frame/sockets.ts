import type { Server as HttpServer } from "node:http";
import { Server, type Socket } from "socket.io";
import { validToken } from "../auth/sessions";
import { MINUTE } from "./clock";
import { withoutSecrets } from "./reply";
import type { Receiver, World } from "./world";

/** Somewhat more than the longest break after which a page asks for what it has missed. */
const KEPT = 10 * MINUTE;

interface Sent {
	at: number;
	room: string;
	event: string;
	data: unknown;
}

const channel = (to: Receiver): string | undefined => {
	if (to.room !== undefined) return `room ${to.room}`;
	return to.user === undefined ? undefined : `user ${to.user}`;
};

/** The real-time channel. */
export class Sockets {
	readonly #server: Server;
	readonly #world: World;
	#sent: Sent[] = [];
	#cutUntil = 0;

	constructor(http: HttpServer, world: World) {
		this.#world = world;
		this.#server = new Server(http, {
			cors: { origin: "*" },
			transports: ["websocket"],
			// Pages measure how long they were away by the heartbeats.
			pingInterval: 10_000,
			allowRequest: (_, answer) => answer(null, Date.now() >= this.#cutUntil),
		});
		// A page may connect to the game API's address, which names a namespace.
		for (const space of ["/", "/game"]) {
			this.#server.of(space).on("connection", (socket) => this.#greet(socket));
		}
		world.deliver = (to, event, data) => this.#deliver(to, event, data);
	}

	/** Ends every connection and takes no new one for so many milliseconds. */
	cut(duration = 0): void {
		this.#cutUntil = Date.now() + duration;
		// Closing the transport looks like a lost network, after which pages come back.
		for (const socket of this.#all()) socket.conn.close();
	}

	/** Nobody hears again of what happened before the data were put back. */
	forget(): void {
		this.#sent = [];
	}

	/** The rooms held, with the number of pages in each. */
	get rooms(): Record<string, number> {
		const rooms: Record<string, number> = {};
		for (const socket of this.#all()) {
			for (const name of socket.rooms) {
				if (name !== socket.id) rooms[name] = (rooms[name] ?? 0) + 1;
			}
		}
		return rooms;
	}

	async stop(): Promise<void> {
		await this.#server.close();
	}

	#all(): Socket[] {
		return ["/", "/game"].flatMap((space) => [
			...this.#server.of(space).sockets.values(),
		]);
	}

	#greet(socket: Socket): void {
		socket.on("user", (data?: { token?: string }) => {
			for (const name of socket.rooms) {
				if (name.startsWith("user ")) socket.leave(name);
			}
			const token = validToken(this.#world, data?.token);
			if (token) socket.join(`user ${token.id}`);
		});
		socket.on("join", (data?: { room?: string }) => {
			if (typeof data?.room === "string") socket.join(`room ${data.room}`);
		});
		socket.on("leave", (data?: { room?: string }) => {
			if (typeof data?.room === "string") socket.leave(`room ${data.room}`);
		});
		socket.on("live:replay", (data?: { at?: number }) => {
			const since = data?.at ?? Number.POSITIVE_INFINITY;
			for (const { at, room, event, data } of this.#sent) {
				if (at >= since && socket.rooms.has(room)) socket.emit(event, data);
			}
		});
	}

	#deliver(to: Receiver, event: string, data: unknown): void {
		const clean = JSON.parse(JSON.stringify(data, withoutSecrets));
		const name = channel(to);
		for (const space of ["/", "/game"]) {
			const all = this.#server.of(space);
			(name ? all.to(name) : all).emit(event, clean);
		}
		if (to.room === undefined || !name) return;
		const at = this.#world.clock.now();
		this.#sent.push({ at, room: name, event, data: clean });
		const first = this.#sent.findIndex((sent) => sent.at > at - KEPT);
		if (first > 0) this.#sent.splice(0, first);
	}
}
