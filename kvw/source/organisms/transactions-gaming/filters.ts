/*
 * Builds the ledger's filter row: fields for id, date, pool and bet, and a group of toggles for
 * the kinds. filterRow gets the visible columns and one builder per filter, keyed by column name.
 * A toggle goes to the element's toggleKind, which replaces the filter and searches.
 */
import { $, type VNode } from "../../lib/template";
import {
	filterChoices,
	filterField,
	filterRow,
} from "../../services/histories/filter-row";
import type { TransactionsGaming } from "./transactions-gaming";

/**
 * Each kind is both the value searched for and the end of a text key, so a new one needs a text
 * under kinds.fantasy.
 */
const KINDS = [
	"manual_credit",
	"buyin_refund",
	"withdraw_unlock",
	"affiliate_share",
	"withdraw_lock",
	"distribute",
	"buyin",
	"deposit",
	"rake",
	"rake_refund",
	"guaranteed_prize_pool",
	"bonus_payback_refund",
	"distribute_refund",
	"bonus_payback",
	"withdraw",
];

const kinds = (ledger: TransactionsGaming): VNode =>
	filterChoices(
		ledger.t("type"),
		KINDS.map((kind) =>
			$(
				"kv-toggle",
				{
					key: kind,
					name: "type",
					value: kind,
					checked: ledger.filter.types.includes(kind),
					"(toggle)": ({ checked }) => ledger.toggleKind(kind, checked),
				},
				[ledger.t(`kinds.fantasy.${kind}`)],
			),
		),
	);

/** What administrators look for in the ledger. */
export const ledgerFilters = (
	ledger: TransactionsGaming,
	columns: readonly { name: string }[],
): VNode =>
	filterRow(columns, {
		id: () => filterField(ledger, "id"),
		date: () => filterField(ledger, "date", { type: "date" }),
		pool: () => filterField(ledger, "pool"),
		bet: () => filterField(ledger, "bet"),
		type: () => kinds(ledger),
	});
