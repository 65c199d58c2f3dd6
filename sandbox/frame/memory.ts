type Fields = Record<string, unknown>;

/** What an object of plain data holds at this moment, and all that lies in it. */
export class Memory<T extends object = object> {
	readonly object: T;
	readonly #fields: Fields;

	constructor(object: T) {
		this.object = object;
		const fields = { ...object } as Fields;
		for (const name in fields) {
			const value = fields[name];
			if (typeof value === "object" && value) fields[name] = new Memory(value);
		}
		this.#fields = fields;
	}

	/** Puts everything back into the same objects. */
	recall(): T {
		const now = this.object as Fields;
		const then = this.#fields;
		for (const name in now) if (!(name in then)) delete now[name];
		for (const name in then) {
			const known = then[name];
			const value = known instanceof Memory ? known.recall() : known;
			if (now[name] !== value) now[name] = value;
		}
		if (Array.isArray(now)) now.length = Object.keys(then).length;
		return this.object;
	}
}
