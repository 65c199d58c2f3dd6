import "../../atoms/col/col";
import "../../atoms/icons/icons";
import { $, type VNode } from "../../lib/template";

/** A list that its columns sort. */
export interface Sorted {
	order?: string | undefined;
	descending?: boolean | undefined;
}

/** The same column again turns the direction; another one begins with its highest. */
export function sortBy(list: Sorted, column: string): void {
	list.descending = list.order !== column || !list.descending;
	list.order = column;
}

const iconOf = ({ descending, order }: Sorted, column: string) => {
	if (order !== column) return "ui--table_sort";
	return descending ? "ui--table_sorted_down" : "ui--table_sorted_up";
};

/** The head of a column that sorts its list. `look/history.css` dresses it. */
export const columnHead = (
	list: Sorted,
	column: string,
	label: string,
	sort: () => unknown,
	properties: object = {},
): VNode =>
	$("kv-col", { key: column, class: column, ...properties }, [
		$(
			"button",
			{
				type: "button",
				class: ["plain", "column", { sort: list.order === column }],
				"aria-pressed": String(list.order === column),
				"(click)": sort,
			},
			[$("span", {}, [label]), $("kv-icon", { name: iconOf(list, column) })],
		),
	]);
