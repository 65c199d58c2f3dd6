/*
 * Shows the form for a manual credit to one user, once fresh and once with the notice that follows
 * a request without an answer.
 */
import manualCredit from "../../client/components/transaction-manual-credit/transaction-manual-credit.component";
import type { Control } from "../control";

const UNANSWERED =
	'There was no answer, so the credit may have been booked. Press "Create" again to find out: it is booked once.';

export default {
	title: "Back office: credits",
	examples: {
		"A new credit": () => manualCredit({ user_id: 1001 }),
		"Without an answer": () =>
			manualCredit({ user_id: 1001, notice: UNANSWERED }),
	},
} satisfies Control;
