/** Random values that are the same at every start: the same name gives the same row. */
export class Random {
	#state = 2166136261;

	constructor(name: string) {
		for (const letter of name) {
			this.#state = Math.imul(
				this.#state ^ (letter.codePointAt(0) ?? 0),
				16777619,
			);
		}
	}

	/** From 0 up to, not including, 1. */
	next(): number {
		this.#state = (this.#state + 0x6d2b79f5) | 0;
		let mixed = Math.imul(this.#state ^ (this.#state >>> 15), 1 | this.#state);
		mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
		return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296;
	}

	/** A whole number from `least` to `most`, both included. */
	whole(least: number, most: number): number {
		return least + Math.floor(this.next() * (most - least + 1));
	}

	chance(share: number): boolean {
		return this.next() < share;
	}

	pick<T>(list: readonly T[]): T {
		const picked = list[Math.floor(this.next() * list.length)];
		if (picked === undefined) throw new RangeError("nothing to pick from");
		return picked;
	}

	shuffle<T>(list: readonly T[]): T[] {
		const mixed = [...list];
		for (let last = mixed.length - 1; last > 0; last--) {
			const other = this.whole(0, last);
			[mixed[last], mixed[other]] = [mixed[other] as T, mixed[last] as T];
		}
		return mixed;
	}

	/** Bell-shaped around `mean`. */
	normal(mean: number, spread: number): number {
		const sum = this.next() + this.next() + this.next() + this.next();
		return mean + (sum - 2) * Math.sqrt(3) * spread;
	}
}
