import "../../atoms/dropdown/dropdown";
import "../../atoms/form-control/form-control";
import "../../atoms/toggle/toggle";
import { $, type Child, type VNode } from "../../lib/template";
import screen from "../../services/page/screen";
import type { TransactionsGaming } from "./transactions-gaming";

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

const field = (
	ledger: TransactionsGaming,
	name: "id" | "pool" | "bet" | "date",
	type = "text",
): VNode =>
	$("kv-form-control", {
		type,
		placeholder: ledger.t(name),
		"aria-label": ledger.t(name),
		"(valueChanged)": ({ value }) => ledger.type(name, String(value)),
		"(blur)": () => ledger.search(),
		"(keydown)": ({ key }) => key === "Enter" && ledger.search(),
	});

const kinds = (ledger: TransactionsGaming): VNode =>
	$(
		"kv-dropdown",
		{
			class: "filter-dropdown",
			type: "link",
			"keep-open": true,
			label: ledger.t("type"),
		},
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

const filters: Record<string, (ledger: TransactionsGaming) => Child> = {
	id: (ledger) => field(ledger, "id"),
	date: (ledger) => field(ledger, "date", "date"),
	pool: (ledger) => field(ledger, "pool"),
	bet: (ledger) => field(ledger, "bet"),
	type: kinds,
};

/** What administrators look for, each below the heading of its column. */
export const filterRow = (
	ledger: TransactionsGaming,
	columns: readonly { name: string }[],
): VNode => {
	// Above the cards of a phone it belongs to no table.
	const isInTable = !screen.isMobile;
	return $(
		"kv-row",
		{ key: "filters", class: "admin-filters", role: isInTable && "row" },
		columns.map(({ name }) =>
			$("kv-col", { key: name, role: isInTable && "cell" }, [
				filters[name]?.(ledger),
			]),
		),
	);
};
