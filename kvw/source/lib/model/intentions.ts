import { signedIn } from "../../services/login-token";
import { RecentList } from "../../services/recent-list";
import uuid from "../../services/uuid";

/**
 * What users want to pay for, as long as no service has answered it: the `uuid` by what is sent.
 *
 * Browsers send a POST again by themselves when a used connection breaks, and whoever gets no answer
 * presses again, loads the page afresh or tries another tab. By the `uuid` the service knows that all
 * of it means one payment. What one tab gets an answer to stays open in another that has got none: the
 * next press there asks for the same payment, not for a second one.
 */
const open = new RecentList<{ request: string; uuid: string }>("payments");

/**
 * Each press may make its record anew, with another temporary id and `uuid`; "$" marks the page's own
 * fields. A field that was emptied again says no more than one that was left out.
 */
const isFleeting = (name: string, value: unknown) =>
	name.startsWith("$") ||
	name === "uuid" ||
	value === "" ||
	(/^id$|Id$/.test(name) && Number(value) < 0);

/** The fields that last, in one order: people fill in a form in any. */
const lasting = (_name: string, value: unknown) =>
	value && typeof value === "object" && !Array.isArray(value)
		? Object.fromEntries(
				Object.entries(value)
					.filter(([name, item]) => !isFleeting(name, item))
					.sort(([a], [b]) => (a < b ? -1 : 1)),
			)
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

const intentions = new WeakMap<object, Intention>();

/** The paid request that an answer or a failure has come of. */
export const intentionOf = (outcome: unknown): Intention | undefined =>
	intentions.get(outcome as object);

/** Whether a failed payment may have been made all the same: its service hasn't said. */
export const mayBePaid = (failure: unknown): boolean =>
	intentionOf(failure)?.isOpen ?? false;

/**
 * A paid request: all that repeat it have the same `uuid`, until one of them is answered. A `uuid`
 * among the parameters is that of what is bought, and serves for the request, too: then even a changed
 * request is paid once.
 */
export class Intention {
	readonly uuid: string;
	/** It was sent before, and nobody knows what has become of that. */
	readonly isRepeated: boolean;
	/** Another tab knows what has become of it: here the same answer tells of an earlier payment. */
	readonly isAnsweredElsewhere: boolean;
	/** What is sent. */
	readonly body: object;
	isOpen = true;
	readonly #request: string;

	constructor(name: string, params: { uuid?: string } = {}) {
		this.#request = digest([signedIn()?.id, name, params]);
		this.uuid = open.items.find(this.#isSame)?.uuid ?? params.uuid ?? uuid();
		this.isRepeated = open.items.some(this.#isMeant);
		this.isAnsweredElsewhere =
			this.isRepeated && !open.shared.some(this.#isMeant);
		this.#keep();
		// A record among the parameters is sent as it is now.
		const sent = JSON.stringify(params, (_name, value) =>
			value && value === params.uuid ? this.uuid : value,
		);
		this.body = { ...JSON.parse(sent), uuid: this.uuid };
	}

	#isSame = ({ request }: { request: string }) => request === this.#request;
	#isMeant = ({ uuid }: { uuid: string }) => uuid === this.uuid;

	#keep() {
		const item = { request: this.#request, uuid: this.uuid };
		// Another tab may still wait for an answer to the same request under a `uuid` of its own.
		open.put(item, (one) => this.#isSame(one) && this.#isMeant(one));
	}

	/** The service has accepted or refused it: whoever sends the same again means it anew. */
	end(): void {
		this.isOpen = false;
		open.remove(this.#isMeant);
	}

	/** This attempt was refused unseen, which says nothing of those before it. */
	turnAway(): void {
		if (!this.isRepeated) this.end();
	}

	/** It has brought an answer, or failed. Unless it has ended, nobody knows what has become of it. */
	bring(outcome: object): void {
		intentions.set(outcome, this);
		// Another tab may have had an answer to the same, and ended it: a reload must not forget it here.
		if (this.isOpen) this.#keep();
	}
}
