import { signedIn } from "../../services/login-token";
import uuid from "../../services/uuid";

/**
 * What users want to pay for, as long as no service has answered it: the `uuid` by what is sent.
 *
 * Browsers send a POST again by themselves when a used connection breaks, and whoever gets no answer
 * presses again. By the `uuid` the service knows that both mean one payment.
 */
const open = new Map<string, string>();

/**
 * Each press may make its record anew, with another temporary id and `uuid`; "$" marks the page's own
 * fields.
 */
const lasting = (name: string, value: unknown) =>
	name.startsWith("$") ||
	name === "uuid" ||
	(/^id$|Id$/.test(name) && Number(value) < 0)
		? undefined
		: value;

const unsettled = new WeakSet<object>();

/** Whether a failed payment may have been made all the same: its service hasn't said. */
export const mayBePaid = (failure: unknown): boolean =>
	unsettled.has(failure as object);

/**
 * A paid request: all that repeat it have the same `uuid`, until one of them is answered. A `uuid`
 * among the parameters is that of what is bought, and serves for the request, too: then even a changed
 * request is paid once.
 */
export class Intention {
	readonly #key: string;
	readonly #uuid: string;
	/** What is sent. */
	readonly body: object;

	constructor(request: string, params: { uuid?: string } = {}) {
		this.#key = JSON.stringify([signedIn()?.id, request, params], lasting);
		this.#uuid = open.get(this.#key) ?? params.uuid ?? uuid();
		open.set(this.#key, this.#uuid);
		// A record among the parameters is sent as it is now.
		const sent = JSON.stringify(params, (_name, value) =>
			value && value === params.uuid ? this.#uuid : value,
		);
		this.body = { ...JSON.parse(sent), uuid: this.#uuid };
	}

	/** The service has accepted or refused it: whoever sends the same again means it anew. */
	end(): void {
		for (const [key, uuid] of open) if (uuid === this.#uuid) open.delete(key);
	}

	/** It has failed, and unless it has ended, nobody knows what has become of it. */
	fail(error: unknown): void {
		if (open.has(this.#key)) unsettled.add(error as object);
	}
}
