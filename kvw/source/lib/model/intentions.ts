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

/** Where the browser keeps them. */
export const PAYMENTS = "payments";

/**
 * Browsers send a POST again by themselves when a used connection breaks, and whoever gets no answer
 * changes something, presses again, loads the page afresh or tries another tab. So until a payment is
 * answered, the next one for the same purpose has its `uuid`, whatever else it says: the service
 * carries out one of them.
 */
const open = new RecentList<Open>(PAYMENTS);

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
	uuid: string;
	/** One for the same purpose was sent before, and nobody knows what has become of it. */
	isRepeated = false;
	/** Another tab has sent one since, or may have. */
	isJoined = false;
	/** It may have wanted something else. Which of them an answer belongs to, it has to say itself. */
	isChanged = false;
	/** What is sent. */
	body: object;
	isOpen = true;
	readonly #purpose: unknown;
	readonly #order: string;
	/** What was open when people pressed. */
	readonly #earlier = open.items;
	#open: Open | undefined;

	constructor(purpose: unknown, params: { uuid?: string } = {}) {
		this.#purpose = purpose;
		this.#order = digest(params);
		// What is bought may bring its own.
		this.uuid = params.uuid || uuid();
		// A record among the parameters is sent as it is now.
		this.body = { ...JSON.parse(JSON.stringify(params)), uuid: this.uuid };
		this.#begin();
	}

	/** Opens it, in the place of an earlier one for the same purpose. */
	#begin() {
		this.isOpen = true;
		if (this.#purpose === undefined) return;
		const purpose = keyOf(this.#purpose);
		const before = this.#earlier.find((one) => one.purpose === purpose);
		if (before) {
			this.#rename(before.uuid);
			this.isRepeated = true;
			this.isJoined = !this.#isStill(before.order);
			this.isChanged = this.isJoined || before.order !== this.#order;
		}
		const order = this.isChanged ? "" : this.#order;
		this.#open = { purpose, uuid: this.uuid, order };
		open.put(this.#open, this.#isMeant);
	}

	#rename(name: string) {
		const sent = JSON.stringify(this.body, (_name, value) =>
			value === this.uuid ? name : value,
		);
		this.body = JSON.parse(sent);
		this.uuid = name;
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
		if (!this.isOpen) return;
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

	/**
	 * It was turned away, and people are asked to sign in for it. Until they have, other tabs may pay for
	 * something else. Then it is sent under the same `uuid`: what was turned away may have been the browser's
	 * own repetition. Whoever was a guest when he pressed may have left one open before his session ended.
	 */
	readonly interrupt = (): (() => string) => {
		this.turnAway();
		return () => {
			if (!this.isOpen) this.#begin();
			return JSON.stringify(this.body);
		};
	};

	/** It has brought an answer, or failed. Unless it has ended, nobody knows what has become of it. */
	bring(outcome: object): void {
		intentions.set(outcome, this);
		if (!this.isOpen || !this.#open) return;
		if (!this.#isStill(this.#open.order)) this.#open.order = "";
		// Another tab may have had an answer to the same, and ended it: a reload must not forget it here.
		open.put(this.#open, this.#isMeant);
	}
}
