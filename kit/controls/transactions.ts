import { Provider, TransactionRequest } from "../../kvw/source/models/tillora";
import transactionsFinancial from "../../kvw/source/organisms/transactions-financial/transactions-financial";
import type { Control } from "../control";

const STATUSES =
	"requested pending processing approved rejected canceled declined expired";

const [card, bank] = Provider.create([
	{ id: 9101, name: "Credit Card" },
	{ id: 9104, name: "Bank Transfer" },
]);

const payments = STATUSES.split(" ").map((status, index) =>
	TransactionRequest.create({
		id: 96_100 + index,
		status,
		providerId: (index % 2 ? bank : card)?.id,
		operation: index % 2 ? "withdraw" : "deposit",
		amount: 12.5 * 7 ** (index % 5),
		fee: 1.5,
		comment: status === "rejected" && "The account belongs to somebody else",
		createdAt: new Date(2026, 4, 30 - index, 18, 45).toISOString(),
	}),
);

/** The kit has no server to ask for these. */
const shown = <E extends HTMLElement>(list: E, properties: object): E => {
	const fields = { attached() {}, changed() {}, state: "loaded" };
	list.style.width = "100%";
	return Object.assign(list, fields, properties);
};

export default {
	title: "Histories of money",
	examples: {
		"Deposits and withdrawals": () =>
			shown(transactionsFinancial(), {
				transactionRequests: payments,
				total: 40,
			}),
		"Nothing yet": () =>
			shown(transactionsFinancial(), { transactionRequests: [] }),
		"Not loaded": () => shown(transactionsFinancial(), { state: "failed" }),
	},
} satisfies Control;
