/*
 * Renders what the tables of bets have in common: head, rows, pagination, and the notices for a
 * failed load and an empty list. The history supplies the columns and the texts that differ, and
 * takes back presses through `open`, `sortBy` and `page`. A column's name serves as key, class and
 * text, and finds its cell in `cells`, so a new column needs an entry there and a text.
 */
import "../../atoms/button/button";
import "../../atoms/icons/icons";
import "../../atoms/pagination/pagination";
import "../../atoms/table/table";
import { $, type Child, type VNode } from "../../lib/template";
import type { BetSlip } from "../../models/bet-slip";
import { round } from "../../models/rounding";
import { columnHead } from "../../services/histories/sorting";
import { loadFailure } from "../../services/loading/load-failure";
import { withCurrency } from "../../services/texts/money";
import type { BetHistory } from "./bet-history";
import css from "./style.css?inline";

/** Bets are placed and paid in the site's own currency. */
const amountText = ({ t }: BetHistory, amount: number) =>
	withCurrency(t, round(amount, 2).toFixed(2));

/** What a bet brings, or would bring. A drawn one gives the stake back. */
function payoutText(history: BetHistory, bet: BetSlip): string {
	// A known payout goes before the status: a won order of 10 at 3.5 that brought 15 reads 15.00,
	// not 35.00. Zero or none falls through to the status.
	if (bet.payout) return amountText(history, Number(bet.payout));
	// Passed on without decimals, so a lost bet reads "₹0" and not "₹0.00".
	if (bet.status === "lost") return withCurrency(history.t, 0);
	return amountText(
		history,
		bet.status === "draw" ? bet.stake : history.winOf(bet),
	);
}

/** For the keyboard: its press is one of the row. */
const number = (history: BetHistory, bet: BetSlip): Child =>
	$("button", { type: "button", class: "plain" }, [history.numberOf(bet)]);

/**
 * A column without an entry here gets an empty cell, not an error.
 */
const cells: Record<string, (history: BetHistory, bet: BetSlip) => Child> = {
	created: (_, { createdAt }) => createdAt?.format("lll"),
	betslip: number,
	stake: (history, { stake }) => amountText(history, stake),
	odds: (history, bet) => history.priceText(bet),
	payout: payoutText,
	// Counts the drawn bets too: three bets of which one is drawn are still "Multi (3)".
	type: ({ t }, { bets: { length: size } }) =>
		t(size > 1 ? "multi" : "single", { size }),
	status: ({ t }, { status = "pending" }) =>
		$("span", { class: "badge" }, [t(status)]),
};

const row = (history: BetHistory, bet: BetSlip): VNode =>
	$(
		"kv-row",
		{
			key: bet.id,
			role: "row",
			class: [bet.status, "pressable"],
			"(click)": () => history.open(bet),
		},
		history.columns.map((column) =>
			$(
				"kv-col",
				{
					key: column,
					class: column,
					role: "cell",
					header: history.t(column),
				},
				[cells[column]?.(history, bet)],
			),
		),
	);

/** A date needs more room than a figure. */
const widths = ({ columns }: BetHistory): string =>
	columns
		.map((column) => `minmax(0, ${column === "created" ? 1.6 : 1}fr)`)
		.join(" ");

/**
 * Goes through the same columns in the same order as `row`, which keeps the headings above their
 * cells.
 */
const head = (history: BetHistory): VNode =>
	$(
		"header",
		{ role: "row" },
		history.columns.map((column) =>
			history.sortColumns.includes(column)
				? columnHead(history, column, history.t(column), () =>
						history.sortBy(column),
					)
				: $("kv-col", { key: column, class: column, role: "columnheader" }, [
						history.t(column),
					]),
		),
	);

const nothing = ({ t }: BetHistory): VNode =>
	$("div", { class: "empty" }, [
		$("kv-icon", { name: "ui--ticket" }),
		t("no_bets"),
	]);

/**
 * Before the first answer `betSlips` is undefined, and then neither rows nor the notice of an
 * empty list appear. After a failure the rows of before stay, below the offer to repeat the load.
 */
export default (history: BetHistory) => {
	const { betSlips, page = 0, perPage, state, total } = history;
	const isBusy = state === "loading" || state === "late";
	return [
		$("style", {}, [css]),
		state === "failed" && loadFailure(history, () => history.load()),
		$(
			"kv-table",
			{
				class: ["stacked", { late: state === "late" }],
				role: "table",
				style: { "--_columns": widths(history) },
				"aria-busy": String(isBusy),
			},
			[head(history), betSlips?.map((bet) => row(history, bet))],
		),
		betSlips?.length === 0 && state !== "failed" && nothing(history),
		$("kv-pagination", {
			current: page,
			size: perPage,
			total,
			"(currentChanged)": ({ current }) => {
				// Needs no call to load: the changed page makes another query, which `changed`
				// notices and asks.
				history.page = current;
			},
		}),
	];
};
