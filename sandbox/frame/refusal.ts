/** A call that a rule refuses. */
export class Refusal extends Error {
	readonly status: number;
	readonly key: string;
	readonly more: object;

	constructor(status: number, key: string, more: object = {}) {
		super(key);
		this.status = status;
		this.key = key;
		this.more = more;
	}

	/** The key stands there twice, because callers differ in which one they read. */
	get body(): object {
		return { error: this.key, message: this.key, ...this.more };
	}
}

/** Ends the call: `refuse("tournament.closed")`, `refuse("x", { reason: "y" })`, `refuse("x", {}, 409)`. */
export function refuse(key: string, more: object = {}, status = 422): never {
	throw new Refusal(status, key, more);
}
