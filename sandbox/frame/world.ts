import type { Account } from "../auth/accounts";
import { Clock, MINUTE } from "./clock";
import { Collection } from "./collection";
import { keyTarget, singular, snake } from "./names";
import type { AnyResource, Part } from "./part";
import { Random } from "./random";
import type { Api, Collections, Entry } from "./records";
import { Repetitions } from "./repetitions";

/** Who gets a socket event: a room, a user by auth id, or everybody. */
export interface Receiver {
	room?: string;
	user?: number;
}

export type Answer = Record<string, unknown>;

type Loose = Collection<Entry>;

/** Sample data are younger when they are put back: their times are relative to their making. */
const FRESH = 2 * MINUTE;

/** Everything that one running instance of the services knows. */
export class World {
	readonly clock = new Clock();
	readonly #rows: Record<Api, Record<string, Loose>> = {
		game: {},
		wallet: {},
		auth: {},
	};
	readonly game = this.#rows.game as unknown as Collections<"game">;
	readonly wallet = this.#rows.wallet as unknown as Collections<"wallet">;
	readonly auth = this.#rows.auth as unknown as Collections<"auth">;
	/** The site's origin, for links in mails and ways back. */
	readonly site: string;
	/** How fast the match day runs: 1 = real time, 0 = it stands still. */
	speed: number;
	/** Set by the socket server. */
	deliver: (to: Receiver, event: string, data: unknown) => void = () => {};

	readonly repetitions = new Repetitions();
	readonly #parts: Map<string, Part>;
	readonly #startSpeed: number;
	readonly #resources: Record<Api, Map<string, AnyResource>> = {
		game: new Map(),
		wallet: new Map(),
		auth: new Map(),
	};
	/** While the sample data are made, nobody hears of it. */
	#isQuiet = false;
	#lastLook = { real: Date.now(), clock: Date.now() };
	#madeAt = Number.NEGATIVE_INFINITY;
	/** Time has changed more than the records tell: they can't be put back, but are made anew. */
	hasMoved = false;

	/** `parts` by their file, as "game/tournaments". */
	constructor(
		parts: Map<string, Part>,
		{ speed = 1, site = "http://localhost:4000" } = {},
	) {
		this.site = site;
		this.#parts = inOrder(parts);
		this.speed = speed;
		this.#startSpeed = speed;
		for (const [file, part] of this.#parts) {
			if (!isResource(part)) continue;
			const resources = this.#resources[part.api];
			if (resources.has(part.name)) {
				throw new Error(`${file} declares ${part.name} a second time`);
			}
			const record = singular(part.name);
			resources.set(part.name, part);
			resources.set(record, part);
			this.#rows[part.api][part.name] = new Collection(snake(record));
		}
	}

	get parts(): Iterable<Part> {
		return this.#parts.values();
	}

	/** Puts clock, speed and sample data back to the start. */
	reset(): void {
		const now = Date.now();
		this.clock.reset();
		this.repetitions.clear();
		this.speed = this.#startSpeed;
		this.#lastLook = { real: now, clock: now };
		this.#isQuiet = true;
		if (this.hasMoved || Math.abs(now - this.#madeAt) > FRESH) {
			this.#make();
			this.#madeAt = now;
			this.hasMoved = false;
		} else {
			for (const rows of this.#collections()) rows.restore();
			this.tick();
		}
		this.#isQuiet = false;
	}

	/** It takes a second or two, so that they are kept for the next time. */
	#make(): void {
		for (const rows of this.#collections()) rows.clear();
		for (const part of this.parts) part.seed?.(this);
		for (const rows of this.#collections()) rows.keep();
	}

	#collections(): Loose[] {
		return Object.values(this.#rows).flatMap((api) => Object.values(api));
	}

	/** Lets the match day, and all that depends on the time, catch up with the clock. */
	tick(): void {
		const real = Date.now();
		const now = this.clock.now(real);
		const passed = real - this.#lastLook.real;
		const jump = now - this.#lastLook.clock - passed;
		this.#lastLook = { real, clock: now };
		const elapsed = Math.max(0, passed * this.speed + jump);
		if (elapsed) this.hasMoved = true;
		for (const part of this.parts) part.tick?.(this, { now, elapsed });
	}

	/** The same values at every start for the same name. */
	random(name: string): Random {
		return new Random(name);
	}

	toRoom(room: string, event: string, data: object): void {
		this.#send({ room }, event, data);
	}

	/** `user` is an auth id (`uid` in the game and wallet APIs). */
	toUser(user: number, event: string, data: object): void {
		this.#send({ user }, event, data);
	}

	toAll(event: string, data: object = {}): void {
		this.#send({}, event, data);
	}

	#send(to: Receiver, event: string, data: object): void {
		if (this.#isQuiet) return;
		this.deliver(to, event, data);
		for (const part of this.parts) part.hears?.[event]?.(this, data as never);
	}

	/** The collection that an answer's key names, in singular or plural. */
	resource(api: Api, key: string): AnyResource | undefined {
		return this.#resources[api].get(key);
	}

	rows(api: Api, name: string): Loose {
		return this.#rows[api][name] as Loose;
	}

	/** The collection behind a field: null for a field that is no foreign key. */
	target(resource: AnyResource, field: string): string | null | undefined {
		const declared = resource.keys?.[field];
		if (declared !== undefined) return declared;
		const name = keyTarget(field);
		return name ? (this.resource(resource.api, name)?.name ?? name) : null;
	}

	/**
	 * The answer with the records that its records name by a foreign key, and those that
	 * these name, and so on; `without` leaves collections out.
	 */
	named(api: Api, answer: Answer, without: string[] = []): Answer {
		const added: Record<string, Entry[]> = {};
		const known = new Map<string, Set<number>>();
		const open: [AnyResource, Entry][] = [];
		const seen = (resource: AnyResource, row: Entry): boolean => {
			const ids = known.get(resource.name) ?? new Set();
			known.set(resource.name, ids);
			if (ids.has(row.id)) return true;
			ids.add(row.id);
			open.push([resource, row]);
			return false;
		};
		for (const [key, value] of Object.entries(answer)) {
			const resource = this.resource(api, key);
			if (!resource || typeof value !== "object" || value === null) continue;
			for (const row of [value].flat()) seen(resource, row as Entry);
		}
		for (let next = open.pop(); next; next = open.pop()) {
			const [resource, row] = next;
			for (const [field, value] of Object.entries(row)) {
				if (value == null || !/Ids?$/.test(field)) continue;
				const name = this.target(resource, field);
				const other = name && this.resource(api, name);
				if (!other || without.includes(name)) continue;
				for (const id of [value].flat()) {
					const found = this.rows(api, name).get(id);
					if (!found || seen(other, found)) continue;
					added[name] ??= [];
					added[name].push(found);
				}
			}
		}
		const full: Answer = { ...answer };
		for (const [name, rows] of Object.entries(added)) {
			full[name] = [...((answer[name] as Entry[]) ?? []), ...rows];
		}
		return full;
	}

	/** The answer as this asker may see it: each record through its resource's `show`. */
	shown(api: Api, answer: Answer, asker?: Account): Answer {
		const shown: Answer = {};
		for (const [key, value] of Object.entries(answer)) {
			const show = this.resource(api, key)?.show;
			if (!show || typeof value !== "object" || value === null) {
				shown[key] = value;
			} else if (Array.isArray(value)) {
				shown[key] = value.map((row) => show(row, this, asker));
			} else {
				// Texts have namespaces of the same names, some with a text for "id".
				const isRecord = "id" in value && typeof value.id === "number";
				shown[key] = isRecord ? show(value as Entry, this, asker) : value;
			}
		}
		return shown;
	}
}

function isResource(part: Part): part is AnyResource {
	return "name" in part;
}

/** Sorts the parts so that each comes after those it names in `after`. */
function inOrder(parts: Map<string, Part>): Map<string, Part> {
	const ordered = new Map<string, Part>();
	const take = (file: string, way: string[]) => {
		if (ordered.has(file)) return;
		const part = parts.get(file);
		if (!part) throw new Error(`${way.at(-1)} waits for the unknown ${file}`);
		if (way.includes(file)) {
			throw new Error(`in a circle: ${[...way, file].join(", ")}`);
		}
		for (const earlier of part.after ?? []) take(earlier, [...way, file]);
		ordered.set(file, part);
	};
	for (const file of [...parts.keys()].sort()) take(file, []);
	return ordered;
}
