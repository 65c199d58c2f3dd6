/*
 * Draws the list of accounts as a table, and the control that turns its pages, from the state of a
 * `UserTable`. One array of columns feeds the head, the filters and the rows, so the cells of all
 * three stay in line. Nothing is stored here: clicks and typing call the list's methods, and the
 * next drawing reads its changed fields and its latest answer.
 */
import "../../../kvw/source/atoms/form-control/form-control";
import "../../../kvw/source/atoms/pagination/pagination";
import "../../../kvw/source/atoms/table/table";
import { $, type Child, type VNode } from "../../../kvw/source/lib/template";
import { columnHead } from "../../../kvw/source/services/histories/sorting";
import { taskFailure } from "../../../kvw/source/services/loading/task";
import type { Account, UserTable } from "./user-table";

export interface UserColumn {
	/** The key of its title, its class, and what the list is sorted and searched by. */
	name: string;
	cell: (user: Account) => Child;
	/** What hovering a cell shows. */
	hint?: (user: Account) => string;
	/** How much room it takes, 1 unless given. */
	width?: number;
	/** Nothing to sort or search by. */
	isPlain?: boolean;
}

function head(list: UserTable, columns: readonly UserColumn[]): VNode {
	// Only the first entry of the order counts: `{ id: -1 }` gives `id` with -1, so descending. An
	// empty order leaves both undefined, and no column is marked as sorted.
	const [[order, way] = []] = Object.entries(list.order);
	const sorted = { order, descending: way === -1 };
	return $(
		"header",
		{ role: "row" },
		columns.map(({ isPlain, name }) =>
			isPlain
				? $("kv-col", { key: name, class: name, role: "columnheader" }, [
						list.t(name),
					])
				: columnHead(sorted, name, list.t(name), () => list.sort(name)),
		),
	);
}

/**
 * A plain column still gets its cell, only without a field in it; otherwise the fields after it
 * would slip under the wrong titles.
 */
const filters = (list: UserTable, columns: readonly UserColumn[]): VNode =>
	$(
		"kv-row",
		{ key: "filters", class: "filters", role: "row" },
		columns.map(({ isPlain, name }) =>
			$("kv-col", { key: name, role: "cell" }, [
				!isPlain &&
					$("kv-form-control", {
						name,
						placeholder: list.t(name),
						"aria-label": list.t(name),
						"[value]": list.filter[name],
						"(valueChanged)": ({ value }) => list.narrow(name, value),
					}),
			]),
		),
	);

/**
 * Keyed by the account's id, so that a row keeps its element when the order changes. `t` is called
 * without its list here and must not need `this`.
 */
const row = (
	{ t }: UserTable,
	columns: readonly UserColumn[],
	user: Account,
): VNode =>
	$(
		"kv-row",
		{ key: user.id, role: "row", "data-private": "" },
		columns.map(({ cell, hint, name }) =>
			$(
				"kv-col",
				{
					key: name,
					class: name,
					role: "cell",
					header: t(name),
					title: hint?.(user),
				},
				[cell(user)],
			),
		),
	);

/**
 * The table with its filters. A failed load says so above it. `style.css` beside this module dresses it:
 * the page's own style sheet imports it.
 */
export function userTable(
	list: UserTable,
	columns: readonly UserColumn[],
): Child[] {
	// Undefined before the first answer, which differs from an empty list: the first shows a
	// placeholder once loading is late, the second the line that nobody was found.
	const { users } = list;
	const { state } = list.listing;
	// Widths of 2 and none give `minmax(0, 2fr) minmax(0, 1fr)`. The minimum of 0 lets a column
	// become narrower than its content.
	const widths = columns.map(({ width = 1 }) => `minmax(0, ${width}fr)`);
	return [
		taskFailure(list.listing),
		$(
			"kv-table",
			{
				class: { late: state === "late" },
				style: { "--_columns": widths.join(" ") },
				role: "table",
				"aria-busy": String(state === "loading" || state === "late"),
			},
			[
				head(list, columns),
				filters(list, columns),
				!users &&
					state === "late" &&
					$("kv-row", { key: "waiting", "aria-hidden": "true" }, [
						$("span", { class: "skeleton" }, ["somebody@example.com"]),
					]),
				users?.map((user) => row(list, columns, user)),
				users?.length === 0 &&
					$("kv-row", { key: "nothing", role: "row" }, [
						$("kv-col", { class: "nothing", role: "cell" }, [
							list.t("@users.not_found"),
						]),
					]),
			],
		),
	];
}

/**
 * Page numbers pass unchanged in both directions, counted from 0 as in the list.
 */
export const userPages = (list: UserTable): VNode =>
	$("kv-pagination", {
		current: list.page,
		size: list.perPage,
		total: list.total,
		"(currentChanged)": ({ current }) => list.turnTo(current),
	});
