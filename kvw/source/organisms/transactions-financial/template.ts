/*
 * Draws the table of a user's payment requests. The default export builds one field per column for
 * the element, leaves the hidden ones out of the columns, and hands both lists to moneyTable with
 * a summary for folded requests. The action cell calls back into the element's cancel, whose set
 * of running cancellations decides how the button looks on the next drawing. canBeCancelled also
 * serves the element itself, which asks it again after a failed cancellation.
 */
import "../../atoms/button/button";
import { $, type Child } from "../../lib/template";
import type { TransactionRequest } from "../../models/tillora/transaction-request";
import "../../molecules/transaction-status/transaction-status";
import {
	type Field,
	moneyTable,
	ticket,
} from "../../services/histories/money-table";
import dates from "../../services/texts/dates";
import { withCurrency } from "../../services/texts/money";
import css from "./style.css?inline";
import type { TransactionsFinancial } from "./transactions-financial";

type Request = TransactionRequest;

/** In the wallet's own currency. */
const amountText = (
	{ t }: TransactionsFinancial,
	{ amount }: Request,
): string => ` ${withCurrency(t, Number(amount).toFixed(2))}`;

const dateText = ({ createdAt }: Request) => dates(createdAt).format("lll");

/**
 * A providerId goes before the type: the ticket is drawn when a "TournamentTicket" has no
 * provider, and other requests without one get an empty cell.
 */
const providerOf = (
	{ t }: TransactionsFinancial,
	{ provider, providerId, type }: Request,
): Child =>
	providerId
		? provider?.name
		: type === "TournamentTicket" && ticket(t("ticket"));

/** What a bank has begun to transfer can't be called back. */
export const canBeCancelled = ({ provider, status }: Request): boolean =>
	status === "requested" ||
	(status === "pending" && provider?.name !== "Bank Transfer");

const statusOf = ({ status }: Request) =>
	$("kv-transaction-status", { status });

const actions = (list: TransactionsFinancial, request: Request): Child => {
	// The id stays in the set until the list has loaded again, so the button remains disabled
	// across the redraws in between.
	const isBusy = list.cancelled.has(request.id);
	const isOpen = canBeCancelled(request);
	if (!isOpen && !request.comment) return false;
	return [
		isOpen &&
			$(
				"kv-button",
				{
					class: "cancel-btn small",
					primary: true,
					disabled: isBusy,
					loading: isBusy,
					"aria-label": `${list.t("cancel")}: ${list.t(request.operation)}${amountText(list, request)}, ${dateText(request)}`,
					"(click)": () => list.cancel(request),
				},
				[list.t("cancel")],
			),
		request.comment &&
			$("span", { class: "comment" }, [
				`${list.t("comment")}: `,
				$("bdi", {}, [request.comment]),
			]),
	];
};

const fieldsOf = (list: TransactionsFinancial): Field<Request>[] => [
	{ name: "id", sorts: true, width: 0.6, content: ({ id }) => id },
	{ name: "date", sorts: true, width: 1.4, content: dateText },
	{
		name: "provider",
		width: 1.1,
		content: (request) => providerOf(list, request),
	},
	{
		name: "amount",
		sorts: true,
		classOf: ({ operation }) => operation,
		// The text begins with a space, which the cancel button's label needs between the
		// operation and the amount: "12.5" is shown with two decimals, as 12.50.
		content: (request) => amountText(list, request),
	},
	{ name: "fee", width: 0.6, content: ({ fee }) => fee },
	{
		name: "operation",
		width: 1.25,
		content: ({ operation }) => list.t(operation),
	},
	{ name: "status", sorts: true, width: 1.2, content: statusOf },
	{
		name: "action",
		width: 1.4,
		content: (request) => actions(list, request),
	},
];

export default (list: TransactionsFinancial) => {
	// Stays whole while the columns shrink: hiding "id" and "fee" leaves six columns of the eight
	// fields.
	const fields = fieldsOf(list);
	return [
		$("style", {}, [css]),
		moneyTable(list, {
			columns: fields.filter(({ name }) => !list.hidecolumns?.includes(name)),
			fields,
			summary: (request) => [
				$("span", { class: "line" }, [
					$("b", { class: request.operation }, [amountText(list, request)]),
					` / ${list.t(request.operation)} / ${dateText(request)}`,
				]),
				statusOf(request),
			],
		}),
	];
};
