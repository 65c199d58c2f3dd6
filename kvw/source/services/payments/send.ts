import { type Answer, intentionOf, mayBePaid } from "../../lib/model";
import { TransactionRequest } from "../../models/tillora/transaction-request";
import emitter from "../emitter";
import { serverNow } from "../server-time";

/** What has come of sending a payment. */
export type Outcome =
	| {
			is: "taken";
			answer: Answer<WalletRecords>;
			request: TransactionRequest;
	  }
	| { is: "refused"; failure: unknown }
	/** It may have been carried out. Whoever sends the same again gets to know, and pays once. */
	| { is: "unanswered"; failure: unknown }
	/**
	 * Nothing was made: this is an earlier payment, whose answer had got lost. Whoever sends the same
	 * again pays again.
	 */
	| { is: "earlier"; request: TransactionRequest };

/**
 * When a wizard has begun with the payments that others may have begun before it, or have finished, by
 * their `uuid`; 0 for its own.
 */
export type Attempts = Map<string, number>;

/** The wallet's clock and ours may differ by so many milliseconds. */
const TOLERANCE = 2000;

/** Whether the wallet wants a new log-in before it tells anything. */
export const isSignedOut = (failure: unknown): boolean =>
	(failure as { error?: unknown }).error === "user.not_logged_in";

/** Whether a payment still waits for its user to go on at the provider's page. */
async function canGoOn(request: TransactionRequest): Promise<boolean> {
	if (!request.url) return false;
	// The answer is that of the first time. What has become of the payment since goes into its record.
	await TransactionRequest.load(request.id, { $reload: true }).catch(
		console.warn,
	);
	return /^(requested|pending)$/.test(request.status);
}

/** Sends a deposit or a withdrawal to the wallet. It never rejects. */
export async function send(
	payment: TransactionRequest,
	attempts: Attempts,
): Promise<Outcome> {
	const now = serverNow();
	const begun = (outcome: unknown): number => {
		const intention = intentionOf(outcome);
		const { isRepeated = false, uuid = "" } = intention ?? {};
		const known = intention?.isAnsweredElsewhere ? now : attempts.get(uuid);
		const time = known ?? (isRepeated ? now : 0);
		attempts.set(uuid, time);
		return time;
	};
	try {
		const answer = await payment.save();
		const request = answer.transactionRequest as TransactionRequest;
		const isEarlier = Date.parse(request.createdAt) < begun(answer) - TOLERANCE;
		if (!isEarlier) return { is: "taken", answer, request };
		// Another press would make a new payment by now.
		payment.$isSubmitting = true;
		const isOpen = await canGoOn(request);
		payment.$isSubmitting = false;
		return isOpen
			? { is: "taken", answer, request }
			: { is: "earlier", request };
	} catch (failure) {
		console.warn(failure);
		begun(failure);
		return { is: mayBePaid(failure) ? "unanswered" : "refused", failure };
	} finally {
		// Whatever has become of it, those who list payments ask again.
		emitter.emit("payment:sent");
	}
}
