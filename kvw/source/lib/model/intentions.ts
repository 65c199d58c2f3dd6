import { signedIn } from "../../services/network/login-token";
import { RecentList } from "../../services/page/recent-list";
import uuid from "../../services/uuid";

/** A payment that no service has answered yet. */
interface Open {
	/** Who pays, and what for. */
	purpose: string;
	uuid: string;
	/** What was sent, as a digest; "" once that has differed, or somebody may have had an answer to it. */
	order: string;
}

/**
 * Browsers send a POST again by themselves when a used connection breaks, and whoever gets no answer
 * changes something, presses again, loads the page afresh or tries another tab. So until a payment is
 * answered, the next one for the same purpose has its `uuid`, whatever else it says: the service
 * carries out one of them.
 */
const open = new RecentList<Open>("payments");

/** Each press may make its record anew, with another temporary id; "$" marks the page's own fields. */
const isFleeting = (name: string, value: unknown) =>
	name.startsWith("$") ||
	name === "uuid" ||
	value === "" ||
	(/^id$|Id$/.test(name) && Number(value) < 0);

/** What counts of an order: the fields that last, in one order, and their texts without blanks. */
const lasting = (_name: string, value: unknown) => {
	if (typeof value === "string") return value.replace(/\s/g, "");
	return value && typeof value === "object" && !Array.isArray(value)
		? Object.fromEntries(
				Object.entries(value)
					.filter(([name, item]) => !isFleeting(name, item))
					.sort(([a], [b]) => (a < b ? -1 : 1)),
			)
		: value;
};

/**
 * Tells orders apart: the FNV-1a hash of 128 bits. What they hold, such as bank accounts, is nothing
 * for a browser to keep.
 */
function digest(order: unknown): string {
	let hash = 0x6c62272e07bb014262b821756295c58dn;
	for (const byte of new TextEncoder().encode(JSON.stringify(order, lasting)))
		hash = BigInt.asUintN(128, (hash ^ BigInt(byte)) * (2n ** 88n + 0x13bn));
	return hash.toString(36);
}

const keyOf = (purpose: unknown) => JSON.stringify([signedIn()?.id, purpose]);

/** Whether the user's next payment for this purpose follows one that has no answer yet. */
export const isOpenFor = (purpose: unknown): boolean => {
	const key = keyOf(purpose);
	return open.items.some((one) => one.purpose === key);
};

const intentions = new WeakMap<object, Intention>();

/** The paid request that an answer or a failure has come of. */
export const intentionOf = (outcome: unknown): Intention | undefined =>
	intentions.get(outcome as object);

/** Whether a failed payment may have been made all the same: its service hasn't said. */
export const mayBePaid = (failure: unknown): boolean =>
	intentionOf(failure)?.isOpen ?? false;

/**
 * A paid request. All for the same purpose have one `uuid` until the service has answered one of them.
 * An edit has no purpose: it buys nothing, and the answer to the last one would swallow it.
 */
export class Intention {
	readonly uuid: string;
	/** One for the same purpose was sent before, and nobody knows what has become of it. */
	readonly isRepeated: boolean;
	/** Another tab has sent one since, or may have. */
	isJoined: boolean;
	/** It may have wanted something else. Which of them an answer belongs to, it has to say itself. */
	isChanged: boolean;
	/** What is sent. */
	readonly body: object;
	isOpen = true;
	readonly #open: Open | undefined;

	constructor(purpose: unknown, params: { uuid?: string } = {}) {
		const key = keyOf(purpose);
		const order = digest(params);
		const before =
			purpose === undefined
				? undefined
				: open.items.find((one) => one.purpose === key);
		// What is bought may bring its own.
		this.uuid = before?.uuid ?? params.uuid ?? uuid();
		this.isRepeated = before !== undefined;
		this.isJoined = before !== undefined && !this.#isStill(before.order);
		this.isChanged =
			this.isJoined || (this.isRepeated && before?.order !== order);
		if (purpose !== undefined) {
			this.#open = {
				purpose: key,
				uuid: this.uuid,
				order: this.isChanged ? "" : order,
			};
			open.put(this.#open, this.#isMeant);
		}
		// A record among the parameters is sent as it is now.
		const sent = JSON.stringify(params, (_name, value) =>
			value && value === params.uuid ? this.uuid : value,
		);
		this.body = { ...JSON.parse(sent), uuid: this.uuid };
	}

	#isMeant = ({ uuid }: { uuid: string }) => uuid === this.uuid;

	/**
	 * Whether the tabs know this order of it, as this one does. Whoever sends another one changes that, and
	 * whoever gets an answer takes it away.
	 */
	#isStill(order: string): boolean {
		return open.shared.find(this.#isMeant)?.order === order;
	}

	/** The service has accepted or refused it: whoever sends the same again means it anew. */
	end(): void {
		this.isOpen = false;
		if (!this.#open) return;
		this.isJoined ||= !this.#isStill(this.#open.order);
		this.isChanged ||= this.isJoined;
		open.remove(this.#isMeant);
	}

	/** This attempt was refused unseen, which says nothing of those before it. */
	turnAway(): void {
		if (!this.isRepeated) this.end();
	}

	/** It has brought an answer, or failed. Unless it has ended, nobody knows what has become of it. */
	bring(outcome: object): void {
		intentions.set(outcome, this);
		if (!this.isOpen || !this.#open) return;
		if (!this.#isStill(this.#open.order)) this.#open.order = "";
		// Another tab may have had an answer to the same, and ended it: a reload must not forget it here.
		open.put(this.#open, this.#isMeant);
	}
}
