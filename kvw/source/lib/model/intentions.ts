import { signedIn } from "../../services/login-token";
import { RecentList } from "../../services/recent-list";
import uuid from "../../services/uuid";

/**
 * What users want to pay for, as long as no service has answered it: the `uuid` by what is sent.
 *
 * Browsers send a POST again by themselves when a used connection breaks, and whoever gets no answer
 * presses again, loads the page afresh or tries another tab. By the `uuid` the service knows that all
 * of it means one payment.
 */
const open = new RecentList<{ request: string; uuid: string }>("payments");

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

/**
 * Tells requests apart: the FNV-1a hash of 128 bits. What they hold, such as bank accounts, is nothing
 * for a browser to keep.
 */
function digest(request: unknown): string {
	let hash = 0x6c62272e07bb014262b821756295c58dn;
	for (const byte of new TextEncoder().encode(JSON.stringify(request, lasting)))
		hash = BigInt.asUintN(128, (hash ^ BigInt(byte)) * (2n ** 88n + 0x13bn));
	return hash.toString(36);
}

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
	readonly #uuid: string;
	/** What is sent. */
	readonly body: object;

	constructor(name: string, params: { uuid?: string } = {}) {
		const request = digest([signedIn()?.id, name, params]);
		const isSame = (one: { request: string }) => one.request === request;
		this.#uuid = open.items.find(isSame)?.uuid ?? params.uuid ?? uuid();
		open.put({ request, uuid: this.#uuid }, isSame);
		// A record among the parameters is sent as it is now.
		const sent = JSON.stringify(params, (_name, value) =>
			value && value === params.uuid ? this.#uuid : value,
		);
		this.body = { ...JSON.parse(sent), uuid: this.#uuid };
	}

	/** The service has accepted or refused it: whoever sends the same again means it anew. */
	end(): void {
		open.remove(({ uuid }) => uuid === this.#uuid);
	}

	/** It has failed, and unless it has ended, nobody knows what has become of it. */
	fail(error: unknown): void {
		if (open.items.some(({ uuid }) => uuid === this.#uuid))
			unsettled.add(error as object);
	}
}
