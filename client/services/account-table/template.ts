/*
 * Draws one page of an account's table inside a folding card, with the pagination below it. The
 * list component holds all the state; its load state and rows decide between a failure with a
 * retry, a note that there is nothing yet, and the table. Turning a page or trying again calls
 * back into the list, which loads and then has new rows to draw.
 */
import "../../../kvw/source/atoms/icons/icons";
import "../../../kvw/source/atoms/pagination/pagination";
import "../../../kvw/source/atoms/table/table";
import { $, type Child, type VNode } from "../../../kvw/source/lib/template";
import { loadFailure } from "../../../kvw/source/services/loading/load-failure";
import { foldingCard } from "../../../kvw/source/services/page/folding-card";
import type { AccountTable } from "./account-table";
import css from "./style.css?inline";

export interface Column<Row> {
	/** Its class, by which the style sheet places it. */
	name: string;
	/**
	 * Used twice: as the heading of the column and as the `header` of each of its cells.
	 */
	title: string;
	cell: (row: Row) => Child;
	/** What hovering a cell shows. */
	hint?: (row: Row) => string;
}

/**
 * Placeholder rows for the first load, as many as a full page has. They are hidden from screen
 * readers, which get `aria-busy` from the table instead.
 */
const waiting = <Row>(columns: readonly Column<Row>[], count: number) =>
	Array.from({ length: count }, (_, index) =>
		$("kv-row", { key: index, "aria-hidden": "true" }, [
			columns.map(({ name }) =>
				$("kv-col", { key: name, class: name }, [
					$("span", { class: "skeleton" }, ["00:00 01/01"]),
				]),
			),
		]),
	);

function table<Row>(
	{ perPage, rows, state }: AccountTable<Row>,
	columns: readonly Column<Row>[],
): VNode {
	// Rows that were loaded before stay visible while the next ones are on their way.
	const isBusy = state === "loading" || state === "late";
	return $(
		"kv-table",
		{
			class: { late: state === "late" },
			role: "table",
			"aria-busy": String(isBusy),
		},
		[
			$(
				"header",
				{ role: "row" },
				columns.map(({ name, title }) =>
					$("kv-col", { key: name, class: name, role: "columnheader" }, [
						title,
					]),
				),
			),
			rows
				? rows.map((row, index) =>
						$(
							"kv-row",
							{ key: index, role: "row" },
							columns.map(({ cell, hint, name, title }) =>
								$(
									"kv-col",
									{
										key: name,
										class: name,
										role: "cell",
										header: title,
										title: hint?.(row),
									},
									[$("span", {}, [cell(row)])],
								),
							),
						),
					)
				: waiting(columns, perPage),
		],
	);
}

function content<Row>(
	list: AccountTable<Row>,
	columns: readonly Column<Row>[],
): VNode {
	// Comes first, so a failure shows even if older rows are still there.
	if (list.state === "failed")
		return loadFailure(list, () => list.reload(), "list_failed");
	// Only an answer without rows counts as empty. Before the first answer `rows` is undefined,
	// and the table draws placeholders.
	if (list.rows?.length === 0)
		return $("div", { class: "empty" }, [
			$("kv-icon", { name: "ui--list" }),
			list.t("nothing_yet"),
		]);
	return table(list, columns);
}

export const accountTable = <Row>(
	list: AccountTable<Row>,
	title: string,
	columns: readonly Column<Row>[],
): VNode[] => [
	$("style", {}, [css]),
	foldingCard(
		title,
		{ isOpen: list.opened, toggle: () => list.toggle() },
		() => [
			content(list, columns),
			$("kv-pagination", {
				current: list.page,
				size: list.perPage,
				total: list.total,
				"(currentChanged)": ({ current }) => list.turnTo(current),
			}),
		],
	),
];
