import { type Answer, mayBePaid } from "../../lib/model";
import type { TransactionRequest } from "../../models/tillora/transaction-request";
import emitter from "../emitter";

/** What the wallet has said to a request, if anything. */
export type Outcome =
	| {
			is: "taken";
			answer: Answer<WalletRecords>;
			request: TransactionRequest;
	  }
	| { is: "refused"; failure: unknown }
	/** It may have been carried out. Whoever sends the same again gets to know, and pays once. */
	| { is: "unanswered" };

/** Sends a deposit or a withdrawal to the wallet. It never rejects. */
export async function send(payment: TransactionRequest): Promise<Outcome> {
	try {
		const answer = await payment.save();
		const { transactionRequest: request } = answer;
		return request ? { is: "taken", answer, request } : { is: "unanswered" };
	} catch (failure) {
		console.warn(failure);
		return mayBePaid(failure)
			? { is: "unanswered" }
			: { is: "refused", failure };
	} finally {
		// Whatever has become of it, those who list payments ask again.
		emitter.emit("payment:sent");
	}
}
