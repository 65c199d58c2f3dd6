import "../../atoms/col/col";
import "../../atoms/dropdown/dropdown";
import "../../atoms/form-control/form-control";
import "../../atoms/toggle/toggle";
import { isHandedIn } from "../../lib/keyboard";
import { $, type Child, type VNode } from "../../lib/template";
import screen from "../page/screen";
import type { MoneyHistory } from "./money-history";

/** The search begins when the field is left, or with Enter. */
export const filterField = <Filter extends object>(
	list: MoneyHistory & { filter: Filter },
	name: keyof Filter & string,
	{ placeholder = list.t(name), type = "text" } = {},
): VNode =>
	$("kv-form-control", {
		type,
		placeholder,
		"aria-label": list.t(name),
		"[value]": String(list.filter[name] ?? ""),
		"(valueChanged)": ({ value }) => list.type(name, String(value).trim()),
		"(blur)": () => list.search(),
		"(keydown)": (event) => isHandedIn(event) && list.search(),
	});

/** Things to choose from, which stay open while somebody does. */
export const filterChoices = (label: string, toggles: Child): VNode =>
	$(
		"kv-dropdown",
		{ class: "filter-dropdown", type: "link", "keep-open": true, label },
		[toggles],
	);

/**
 * What administrators look for, each below the heading of its column: `filters` names them by it.
 * `look/money-table.css` dresses the row.
 */
export function filterRow(
	columns: readonly { name: string }[],
	filters: Readonly<Record<string, () => Child>>,
): VNode {
	// Above the cards of a phone it belongs to no table.
	const isInTable = !screen.isMobile;
	return $(
		"kv-row",
		{ key: "filters", class: "admin-filters", role: isInTable && "row" },
		columns.map(({ name }) =>
			$("kv-col", { key: name, class: name, role: isInTable && "cell" }, [
				filters[name]?.(),
			]),
		),
	);
}
