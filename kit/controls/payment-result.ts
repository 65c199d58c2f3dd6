/*
 * Shows the outcome of a payment for several statuses and for an error. The element gets only an
 * id, so the request must be filled under that id before the element is made.
 */
import { e } from "../../kvw/source/lib/e";
import { TransactionRequest } from "../../kvw/source/models/tillora/transaction-request";
import "../../kvw/source/molecules/transaction-request-status/transaction-request-status";
import type { Control } from "../control";

/**
 * Raised before use, so the first request is 901. Every opening takes a new number and never meets
 * the state of an earlier one.
 */
let count = 900;

const withStatus = (fields: Partial<TransactionRequest>) => () => {
	const request = TransactionRequest.instance(++count);
	Object.assign(request, { operation: "deposit", amount: 50, ...fields });
	// The kit has no server.
	Object.assign(request, { load: async () => ({}) });
	return e("kv-transaction-request-status", { transaction: request.id });
};

export default {
	title: "Payment result",
	examples: {
		"A deposit that is done": withStatus({ status: "approved" }),
		"A withdrawal that waits": withStatus({
			status: "requested",
			operation: "withdraw",
		}),
		"A payment that isn't confirmed yet": withStatus({ status: "pending" }),
		"A refused payment": () =>
			e("kv-transaction-request-status", { error: true }),
	},
} satisfies Control;
