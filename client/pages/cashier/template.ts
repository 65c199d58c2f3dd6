/*
 * Draws the cashier: the balance with its buttons, the controls for the lists, the tabs and the
 * list of the active tab. Events call methods of the page, which change the address or the page's
 * fields; the next render passes row count and hidden columns on to the list. The helpers hold no
 * state of their own.
 */
import { $ } from "../../../kvw/source/lib/template";
import screen from "../../../kvw/source/services/page/screen";
import { current } from "../../services/auth.service";
import { heading } from "../../services/heading";
import type { CashierPage } from "./cashier.page";
import css from "./style.css?inline";

/**
 * Each name is at once a segment of the address, a text key and a case in `history`, so a new tab
 * needs all of them.
 */
const TABS = ["financial", "gaming", "tickets"];

const payments = (page: CashierPage) => {
	// `way` picks both the label and the action, so the two can't drift apart.
	const button = (way: "deposit" | "withdraw", looks: object) =>
		$(
			"kv-button",
			{
				...looks,
				"(click)": () => page.pay(way),
			},
			[page.t(way)],
		);
	return $("div", { key: "payments", class: "payments" }, [
		button("deposit", { accent: true }),
		button("withdraw", { class: "cashout", primary: true, secondary: true }),
	]);
};

/**
 * Options hold strings while the page counts in numbers: 20 goes out as "20" and comes back
 * through `Number`.
 */
const rows = (page: CashierPage) =>
	$("div", { class: "rows" }, [
		page.t("show"),
		$(
			"kv-select",
			{
				noblank: true,
				value: String(page.itemsPerPage),
				"aria-label": page.t("rows_per_page"),
				"(valueChanged)": ({ value }) => page.showRows(Number(value)),
			},
			page.itemsPerPageOptions.map((count) =>
				$("option", { value: String(count) }, [count]),
			),
		),
		page.t("rows_per_page"),
	]);

/**
 * The page keeps the hidden columns, so the toggles show the reverse: with ["id"] the one for "id"
 * is off, "provider" is on, and the button that shows all can be pressed.
 */
const columns = (page: CashierPage) =>
	$("div", { key: "columns", class: "columns" }, [
		$(
			"kv-button",
			{
				secondary: true,
				bordered: true,
				disabled: !page.filterColumns.length,
				"(click)": () => page.showAllColumns(),
			},
			[page.t("display_all")],
		),
		$(
			"kv-dropdown",
			{
				class: "filter-dropdown",
				"keep-open": true,
				label: page.t("display"),
			},
			[
				page.filterTypes.map((name) =>
					$(
						"kv-toggle",
						{
							key: name,
							name: "filter-type",
							checked: !page.filterColumns.includes(name),
							"(toggle)": ({ checked }) => page.showColumn(name, checked),
						},
						[page.t(name)],
					),
				),
			],
		),
	]);

const tabs = (page: CashierPage) =>
	$(
		"kv-tabs",
		{ streched: true, "bottom-bordered": true },
		TABS.map((tab) =>
			$(
				"kv-tab",
				{
					key: tab,
					active: tab === page.activeTab,
					"(click)": () => page.selectTab(tab),
				},
				[page.t(tab)],
			),
		),
	);

function history(page: CashierPage) {
	const { filterColumns, itemsPerPage, kvwConfig } = page;
	// Without a user both become undefined instead of throwing.
	const { id, role } = current() ?? {};
	const shared = {
		"user-id": id,
		limit: itemsPerPage,
		hidecolumns: JSON.stringify(filterColumns),
	};
	switch (page.activeTab) {
		case "financial":
			return $("kv-transactions-financial", shared);
		case "gaming":
			return $("kv-transactions-gaming", {
				...shared,
				role,
				"(show:pool)": ({ bet }) => page.visitPool(bet),
			});
		case "tickets":
			return $("kv-tickets", {
				...shared,
				financial: kvwConfig.currency,
			});
		// The address may name a tab that doesn't exist; then there is no list and no active tab.
		default:
			return undefined;
	}
}

/**
 * The column filter depends on the screen, which the page observes in order to render again.
 */
export default (page: CashierPage) => [
	$("style", {}, [css]),
	heading(page, page.t("@header.routes.cashier"), { isHidden: true }),
	$("section", { class: "card money" }, [
		$("kv-balance-detailed", { "cashier-view": true }),
		!page.kvwConfig.isDepositCashoutDisabled() && payments(page),
	]),
	$("div", { class: "controls" }, [
		rows(page),
		screen.isTablet && columns(page),
	]),
	tabs(page),
	history(page),
];
