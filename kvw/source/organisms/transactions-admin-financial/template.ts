/*
 * Draws an administrator's list of deposits and withdrawals as a table with a row of filters and,
 * for each request, buttons for the decisions that are open on it. The exported function gets the
 * host element and reads from it the filter, the choices, the texts and the set of requests that
 * wait for an outcome. It keeps no state of its own: a press calls the host's choose, chooseAll or
 * decide, and the result shows when the host draws again. The column names tie the parts together,
 * since both hidecolumns and the filters refer to columns by name.
 */
import "../../atoms/button/button";
import "../../atoms/toggle/toggle";
import { $, type Child, type VNode } from "../../lib/template";
import { upperFirst } from "../../lib/util";
import type { TransactionRequest } from "../../models/tillora/transaction-request";
import "../../molecules/transaction-status/transaction-status";
import {
	filterChoices,
	filterField,
	filterRow,
} from "../../services/histories/filter-row";
import {
	type Field,
	moneyTable,
	ticket,
} from "../../services/histories/money-table";
import { taskFailure } from "../../services/loading/task";
import dates from "../../services/texts/dates";
import { decisionsOn, isBankTransfer } from "./decisions";
import css from "./style.css?inline";
import type {
	Choice,
	TransactionsAdminFinancial,
} from "./transactions-admin-financial";

type List = TransactionsAdminFinancial;
type Request = TransactionRequest;

const dateText = ({ createdAt }: Request) => dates(createdAt).format("lll");

/**
 * The link is built from the user's uid, not from the id that requests refer to as userId. The bdi
 * element keeps a name written right to left from disturbing the text around it.
 */
const userOf = (list: List, { user }: Request): Child => {
	if (!user) return undefined;
	const { context = "user-transactions" } = list;
	const href = list.link(context, { user: user.uid });
	return $("a", { class: "hyperlink", href }, [$("bdi", {}, [user.name])]);
};

/**
 * Without a provider id only a tournament ticket has something to show; for another type the
 * result is false. A bank transfer links to its details whether it is a deposit or a withdrawal,
 * because isBankTransfer looks at the provider's name alone.
 */
function providerOf(list: List, request: Request): Child {
	const { provider, providerId, type } = request;
	if (!providerId)
		return type === "TournamentTicket" && ticket(list.t("ticket"));
	if (!isBankTransfer(request)) return provider?.name;
	const href = list.link("bank-transfer-details", { transaction: request.id });
	return $("a", { class: "hyperlink", href }, [provider?.name]);
}

const statusOf = ({ status }: Request) =>
	$("kv-transaction-status", { status });

/**
 * Colours go by position: the first decision is marked as success and the others as danger, so the
 * order of the lists behind decisionsOn matters here. While the request's id is in `decided`, all
 * its buttons are disabled, but those of other requests stay usable.
 */
const actions = (list: List, request: Request): Child => {
	const { comment, id, operation, user } = request;
	const isBusy = list.decided.has(id);
	return [
		decisionsOn(request).map((decision, index) =>
			$(
				"kv-button",
				{
					key: decision,
					class: "small",
					success: index === 0,
					danger: index > 0,
					disabled: isBusy,
					"aria-label": `${upperFirst(decision)}: ${list.t(operation)} ${id}, ${user?.name ?? ""}`,
					"(click)": () => list.decide(request, decision),
				},
				[upperFirst(decision)],
			),
		),
		comment &&
			$("span", { key: "comment", class: "comment" }, [
				`${list.t("comment")}: `,
				$("bdi", {}, [comment]),
			]),
	];
};

const columnsOf = (list: List): Field<Request>[] => [
	{ name: "id", width: 0.5, content: ({ id }) => id },
	{ name: "date", width: 1.4, content: dateText },
	{ name: "user", width: 0.8, content: (request) => userOf(list, request) },
	{
		name: "belongs_to",
		width: 0.95,
		content: ({ user }) =>
			user?.campaign ? $("bdi", {}, [user.campaign.name]) : false,
	},
	{
		name: "provider",
		width: 0.95,
		content: (request) => providerOf(list, request),
	},
	{
		name: "operation",
		width: 1.05,
		content: ({ operation }) => list.t(operation),
	},
	{
		name: "amount",
		width: 0.75,
		classOf: ({ operation }) => operation,
		content: ({ amount }) => amount,
	},
	{ name: "fee", width: 0.55, content: ({ fee }) => fee },
	{ name: "status", width: 1.3, content: statusOf },
	{
		name: "action",
		isUntitled: true,
		width: 2.4,
		content: (request) => actions(list, request),
	},
];

/** The host decides what is chosen: a press alone changes nothing. */
const toggle = (
	key: string,
	label: string,
	checked: boolean,
	press: () => void,
): VNode =>
	$("kv-toggle", { key, checked, "prevent-toggle": true, "(toggle)": press }, [
		label,
	]);

function choices(list: List, name: Choice): VNode {
	const { t } = list;
	const chosen = list.filter[name];
	const all = list.choices[name];
	// Choosing nothing and choosing everything both count as no restriction. With eight statuses,
	// "show all" is on at zero or eight chosen and off at one to seven.
	const isFree = !chosen.length || chosen.length === all.length;
	return filterChoices(t(name), [
		toggle("", t("show_all"), isFree, () => list.chooseAll(name)),
		all.map((value) =>
			toggle(value, t(value), chosen.includes(value), () =>
				list.choose(name, value),
			),
		),
	]);
}

const filters = (list: List, columns: readonly Field<Request>[]): VNode =>
	filterRow(columns, {
		id: () => filterField(list, "id"),
		date: () =>
			filterField(list, "date", { type: "date", placeholder: "yyyy-mm-dd" }),
		provider: () => choices(list, "providers"),
		operation: () => choices(list, "operations"),
		status: () => choices(list, "statuses"),
	});

/**
 * The table gets the columns twice: `columns` without those the host hides, and `fields` with all
 * of them. The filters are built from the visible ones.
 */
export default (list: List) => {
	const all = columnsOf(list);
	const columns = all.filter(({ name }) => !list.hidecolumns?.includes(name));
	return [
		$("style", {}, [css]),
		taskFailure(list.offer),
		moneyTable(list, {
			columns,
			fields: all,
			summary: (request) => [
				$("span", { class: "line" }, [
					$("b", { class: request.operation }, [request.amount]),
					` / ${list.t(request.operation)} / `,
					$("bdi", {}, [request.user?.name]),
					` / ${dateText(request)}`,
				]),
				statusOf(request),
			],
			filters: filters(list, columns),
		}),
	];
};
