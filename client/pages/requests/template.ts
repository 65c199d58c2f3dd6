/*
 * Draws three tabs, some with a count, and the list that belongs to the open one. Titles and
 * counters come from one table, while the order on screen is that of the calls in the exported
 * template. Both lists report changes to the same method, so a decision in one brings both counts
 * up to date. If a count can't be loaded, the message stands above the list and does not replace
 * it.
 */
import "../../../kvw/source/atoms/bubble/bubble";
import "../../../kvw/source/atoms/tabs/tabs";
import { $, type VNode } from "../../../kvw/source/lib/template";
import "../../../kvw/source/organisms/transactions-admin-financial/transactions-admin-financial";
import { taskFailure } from "../../../kvw/source/services/loading/task";
import "../../components/account-verifications/account-verifications.component";
import { heading } from "../../services/heading";
import type { RequestsPage, Tab } from "./requests.page";
import css from "./style.css?inline";

/**
 * The Record type makes the compiler ask for an entry as soon as a name is added to Tab.
 */
const tabs: Record<
	Tab,
	[title: string, count?: (page: RequestsPage) => number]
> = {
	transactions: ["Transaction Requests", (page) => page.transactionsTotal],
	recent: ["Verification Requests", (page) => page.verificationsTotal],
	all: ["All Verifications"],
};

const tab = (page: RequestsPage, name: Tab): VNode => {
	const [title, countOf] = tabs[name];
	// Undefined for a tab without a counter. Both that and 0 give no bubble, whereas 3 gives one
	// that reads 3.
	const count = countOf?.(page);
	return $(
		"kv-tab",
		{
			key: name,
			active: name === page.activeTab,
			"(click)": () => page.selectTab(name),
		},
		[title, Boolean(count) && $("kv-bubble", { success: true }, [count])],
	);
};

/** The withdrawals that an administrator has to make. */
const withdrawals = (page: RequestsPage): VNode =>
	$("kv-transactions-admin-financial", {
		operations: JSON.stringify(["withdraw"]),
		providers: JSON.stringify(["bank_transfer_india"]),
		statuses: JSON.stringify(["pending", "requested", "processing"]),
		"(manual:change)": () => page.loadTransactionsCount(),
	});

/**
 * Serves two tabs: the scope is "recent" or "all" here, as the template takes the other branch for
 * "transactions".
 */
const identities = (page: RequestsPage): VNode =>
	$("kv-account-verifications", {
		scope: page.activeTab,
		"(status:change)": () => page.loadTransactionsCount(),
	});

export default (page: RequestsPage) => [
	$("style", {}, [css]),
	heading(page, page.t("routes.requests"), { isHidden: true }),
	$("kv-tabs", { streched: true, "bottom-bordered": true }, [
		tab(page, "transactions"),
		tab(page, "recent"),
		tab(page, "all"),
	]),
	taskFailure([page.payments, page.identities]),
	page.activeTab === "transactions" ? withdrawals(page) : identities(page),
];
