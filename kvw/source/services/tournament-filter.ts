import { clone } from "../lib/util";

export type FilterValues = Record<string, unknown>;

const CHECK_EVERY = 250;
const HINTS = ["mousedown", "touchstart", "input"];

const initial: FilterValues = {
	game_type: "football",
	entry_cost: [0, 300],
	fantasy_teams_count: [0, 300],
	entrants_count: [0, 300],
	statuses: ["waiting"],
	tab: "admin_created",
	order: "sortable_time",
	descending: true,
	page: 0,
	per_page: 30,
};

/** Whether two values say the same; a key that holds nothing equals a missing one. */
export function equal(a: unknown, b: unknown): boolean {
	if (a === b) return true;
	if (!a || !b || typeof a !== "object" || typeof b !== "object") return false;
	if (Array.isArray(a) && Array.isArray(b))
		return (
			a.length === b.length && a.every((item, index) => equal(item, b[index]))
		);
	const [one, other] = [a as FilterValues, b as FilterValues];
	return Object.keys({ ...one, ...other }).every((key) =>
		equal(one[key] ?? undefined, other[key] ?? undefined),
	);
}

type Subscriber<Owner> = (owner: Owner) => unknown;

/** Notices when a value that others change in place has become a different one. */
export class DirtyCheck<Owner extends object = object> {
	readonly subscribers = new Set<Subscriber<Owner>>();
	checking?: ReturnType<typeof setInterval>;
	#snapshot: unknown;

	constructor(
		readonly filter: Owner,
		readonly key: keyof Owner,
	) {}

	subscribe(cb: Subscriber<Owner>) {
		this.subscribers.add(cb);
		this.start();
		cb(this.filter);
		return { cb, unsubscribe: () => this.unsubscribe(cb) };
	}

	unsubscribe(callback: Subscriber<Owner>) {
		this.subscribers.delete(callback);
		if (this.subscribers.size === 0) this.stop();
	}

	readonly check = () => {
		const value = this.filter[this.key];
		if (equal(value, this.#snapshot)) return;
		this.#snapshot = clone(value);
		for (const subscriber of this.subscribers) subscriber(this.filter);
	};

	start() {
		if (this.checking !== undefined) return;
		this.checking = setInterval(this.check, CHECK_EVERY);
		for (const name of HINTS) addEventListener(name, this.check);
	}

	stop() {
		clearInterval(this.checking);
		this.checking = undefined;
		for (const name of HINTS) removeEventListener(name, this.check);
	}
}

export const dirtyCheck = <Owner extends object>(
	owner: Owner,
	key: keyof Owner,
) => new DirtyCheck(owner, key);

/** The filter of one named list. Elements write its values in place; subscribers hear of it. */
export class Filter {
	filter: FilterValues;
	readonly observer: DirtyCheck<Filter>;

	constructor(public defaults: FilterValues = initial) {
		this.filter = clone(defaults);
		this.observer = dirtyCheck<Filter>(this, "filter");
	}

	/** The values that differ from the defaults. */
	get params(): FilterValues {
		return Object.fromEntries(
			Object.entries(this.filter).filter(
				([key, value]) =>
					!equal(value ?? undefined, this.defaults[key] ?? undefined),
			),
		);
	}

	reset(options: FilterValues = {}): FilterValues {
		this.filter = { ...clone(this.defaults), ...options };
		return this.filter;
	}

	subscribe(callback: Subscriber<Filter>) {
		return this.observer.subscribe(callback);
	}

	assign(values: FilterValues): FilterValues {
		Object.assign(this.filter, values);
		try {
			this.observer.check();
		} catch (error) {
			console.warn(error);
		}
		return this.filter;
	}
}

const stores = new Map<unknown, Filter>();

/** The filter of a list, the same at every call; new defaults replace the old ones. */
export function filter(namespace?: unknown, defaults?: FilterValues): Filter {
	let store = stores.get(namespace);
	if (!store) {
		store = new Filter(defaults);
		stores.set(namespace, store);
	} else if (defaults) store.defaults = defaults;
	return store;
}

export default filter();
