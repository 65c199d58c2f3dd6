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

/** Sorts a list by one of its columns. `look/history.css` dresses it. */
export const sortButton = (
	list: Sorted,
	column: string,
	label: string,
	sort: () => unknown,
): VNode => {
	const isSorted = list.order === column;
	return $(
		"button",
		{
			type: "button",
			class: ["plain", "column", { sort: isSorted }],
			"aria-pressed": String(isSorted),
			"(click)": sort,
		},
		[$("span", {}, [label]), $("kv-icon", { name: iconOf(list, column) })],
	);
};

/** The head of a column that sorts its table. */
export const columnHead = (
	list: Sorted,
	column: string,
	label: string,
	sort: () => unknown,
): VNode =>
	$(
		"kv-col",
		{
			key: column,
			class: column,
			role: "columnheader",
			"aria-sort":
				list.order === column && (list.descending ? "descending" : "ascending"),
		},
		[sortButton(list, column, label, sort)],
	);
