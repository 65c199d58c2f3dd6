export const SECOND = 1000;
export const MINUTE = 60 * SECOND;
export const HOUR = 60 * MINUTE;
export const DAY = 24 * HOUR;

/** The services' clock. It runs with the machine's, and tests can set it. */
export class Clock {
	#offset = 0;

	/** Milliseconds since 1970. */
	now(real = Date.now()): number {
		return real + this.#offset;
	}

	/** A time as the APIs write it; `after` may be negative: `clock.time(-2 * HOUR)`. */
	time(after = 0): string {
		return new Date(this.now() + after).toISOString();
	}

	set(now: number): void {
		this.#offset = now - Date.now();
	}

	/** Does something as if it were another time. */
	at(now: number, action: () => void): void {
		const offset = this.#offset;
		this.set(now);
		action();
		this.#offset = offset;
	}

	reset(): void {
		this.#offset = 0;
	}
}
