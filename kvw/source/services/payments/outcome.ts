import type { ComponentElement } from "../../lib/component/element";
import type { TransactionRequest } from "../../models/tillora/transaction-request";
import emitter from "../emitter";
import webSocket from "../live/web-socket";

/** How a payment stands. */
export type Outcome = "success" | "pending" | "declined";

const OUTCOMES: Record<string, Outcome> = {
	requested: "pending",
	pending: "pending",
	processing: "pending",
	approved: "success",
	declined: "declined",
	rejected: "declined",
	canceled: "declined",
	expired: "declined",
};

/** How a payment with this status stands. */
export const outcomeAt = (status = ""): Outcome | undefined => OUTCOMES[status];

/** An element that tells how a payment stands. */
interface Teller extends ComponentElement {
	readonly transaction: TransactionRequest | undefined;
	/** The payment could not be loaded when it was asked for last. */
	readonly hasFailed: boolean;
	load(): unknown;
}

/** Nothing as long as nobody knows. */
export function outcomeOf({
	hasFailed,
	transaction,
}: Teller): Outcome | undefined {
	const outcome = outcomeAt(transaction?.status);
	// What has ended stays so; all else may have changed since.
	return hasFailed && outcome === "pending" ? undefined : outcome;
}

/** Loads a payment again with all news of the user's money, until it has ended. */
export function followPayment(teller: Teller): void {
	const follow = () => {
		const outcome = outcomeOf(teller);
		if (outcome !== "success" && outcome !== "declined") teller.load();
	};
	// At once: somebody waits for it.
	teller.listen(webSocket, "accounts:my", follow);
	teller.listen(emitter, "socket:return", follow);
}
