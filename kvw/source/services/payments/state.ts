import type { ComponentElement } from "../../lib/component/element";
import type { TransactionRequest } from "../../models/tillora/transaction-request";
import emitter from "../emitter";
import webSocket from "../live/web-socket";

/** How a payment stands. */
export type PaymentState = "success" | "pending" | "declined";

const STATES: Record<string, PaymentState> = {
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
export const stateAt = (status = ""): PaymentState | undefined =>
	STATES[status];

/** An element that tells how a payment stands. */
interface Teller extends ComponentElement {
	readonly transaction: TransactionRequest | undefined;
	/** The payment could not be loaded when it was asked for last. */
	readonly hasFailed: boolean;
	load(): unknown;
}

/** Nothing as long as nobody knows. */
export function stateOf({
	hasFailed,
	transaction,
}: Teller): PaymentState | undefined {
	const state = stateAt(transaction?.status);
	// What has ended stays so; all else may have changed since.
	return hasFailed && state === "pending" ? undefined : state;
}

/** Loads a payment again with all news of the user's money, until it has ended. */
export function followPayment(teller: Teller): void {
	const follow = () => {
		const state = stateOf(teller);
		if (state !== "success" && state !== "declined") teller.load();
	};
	// At once: somebody waits for it.
	teller.listen(webSocket, "accounts:my", follow);
	teller.listen(emitter, "socket:return", follow);
}
