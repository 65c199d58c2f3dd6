import { TransactionRequest } from "../../models/tillora/transaction-request";
import { signedIn } from "../network/login-token";
import { complete } from "../network/request";
import { serverNow } from "../network/server-time";

const HOUR = 60 * 60 * 1000;
/** So many hours after a deposit nobody withdraws. */
const HOLD = 72;
const PER_PAGE = 50;

const isWithinHold = ({ createdAt }: TransactionRequest): boolean => {
	const hours = Math.abs(serverNow() - Date.parse(createdAt)) / HOUR;
	return Math.round(hours * 10) / 10 < HOLD;
};

/** Whether a payment keeps its user from withdrawing: a deposit that was approved lately. */
export const holdsWithdrawals = (payment: TransactionRequest): boolean =>
	payment.operation === "deposit" &&
	payment.status === "approved" &&
	isWithinHold(payment);

/** Whether the signed-in user has to wait with a withdrawal, whatever payments are on screen. */
export async function isWithdrawalHeld(): Promise<boolean> {
	for (let page = 0; ; page++) {
		const answer = await TransactionRequest.load("financial", {
			userId: signedIn()?.id,
			descending: true,
			order: "date",
			page,
			limit: PER_PAGE,
			$reload: true,
		});
		const { transactionRequests: payments } = complete(
			answer,
			"transactionRequests",
		);
		if (payments.some(holdsWithdrawals)) return true;
		// What follows is older.
		if (payments.length < PER_PAGE || !payments.every(isWithinHold))
			return false;
	}
}
