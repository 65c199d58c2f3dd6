import { signedIn } from "../../services/login-token";
import uuid from "../../services/uuid";

/**
 * What users want to pay for, as long as no service has answered it: the `uuid` by what is sent.
 *
 * Browsers send a POST again by themselves when a used connection breaks, and whoever gets no answer
 * presses again. By the `uuid` the service knows that both mean one payment.
 */
const open = new Map<string, string>();

/** Each press may make its record anew, with another temporary id; "$" marks the page's own fields. */
const lasting = (name: string, value: unknown) =>
	name.startsWith("$") || (/^id$|Id$/.test(name) && Number(value) < 0)
		? undefined
		: value;

/** A paid request: all that repeat it have the same `uuid`, until one of them is answered. */
export class Intention {
	readonly #key: string;
	readonly #uuid: string;
	/** What is sent. */
	readonly body: object;

	constructor(request: string, params: object = {}) {
		this.#key = JSON.stringify([signedIn()?.id, request, params], lasting);
		this.#uuid = open.get(this.#key) ?? uuid();
		open.set(this.#key, this.#uuid);
		// A record among the parameters is sent as it is now.
		this.body = {
			...JSON.parse(JSON.stringify(params)),
			uuid: this.#uuid,
		};
	}

	/** The service has accepted or refused it: whoever sends the same again means it anew. */
	end(): void {
		if (open.get(this.#key) === this.#uuid) open.delete(this.#key);
	}
}
