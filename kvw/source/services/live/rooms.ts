import webSocket from "./web-socket";

/** The rooms of the socket server that an element holds for one reason. */
export class Rooms {
	#held = new Set<string>();

	/** Holds these rooms and no others; those it has already are not joined again. */
	hold(names: Iterable<string>): void {
		const next = new Set(names);
		for (const name of this.#held)
			if (!next.has(name)) webSocket.leaveRoom(name);
		for (const name of next)
			if (!this.#held.has(name)) webSocket.joinRoom(name);
		this.#held = next;
	}

	leave(): void {
		this.hold([]);
	}
}
