import "../../atoms/accordion/accordion";
import "../../atoms/icons/icons";
import "../../atoms/pagination/pagination";
import "../../atoms/table/table";
import { $, type Child, type VNode } from "../../lib/template";
import { loadFailure } from "../loading/load-failure";
import { reveal } from "../page/reveal";
import screen from "../page/screen";
import type { MoneyHistory } from "./money-history";
import { columnHead } from "./sorting";

/** What a row tells under one heading. */
export interface Field<Row> {
	/** The key of its heading, and its class. */
	name: string;
	/** The key of its title beside a value, unless it is that of the heading. */
	title?: string;
	/** A heading that sorts. */
	sorts?: boolean;
	/** Its column has no heading, as buttons need none. */
	isUntitled?: boolean;
	/** How much room its column takes, 1 unless given. */
	width?: number;
	classOf?: (row: Row) => string | undefined;
	/** What hovering the cell shows. */
	hint?: (row: Row) => string | undefined;
	/** A card leaves out a field whose content is false. */
	content: (row: Row) => Child;
}

export interface Layout<Row> {
	/** Those of the table; without any there is none. */
	columns: readonly Field<Row>[];
	/** Those of a card, which stands for a row on phones. */
	fields: readonly Field<Row>[];
	/** What a folded card tells. */
	summary: (row: Row) => readonly Child[];
	/** A line below the headings. */
	filters?: Child;
}

/** What was paid with a ticket. */
export const ticket = (label: string): VNode =>
	$("kv-icon", { name: "ui--ticket", role: "img", "aria-label": label });

/** The cards that stand open, as long as their records live. */
const unfolded = new WeakSet<object>();

function card<Row extends { id: number }>(
	list: MoneyHistory<Row>,
	{ fields, summary }: Layout<Row>,
	row: Row,
): VNode {
	const open = unfolded.has(row);
	const fold = (event: { open: boolean }) => {
		if (event.open) unfolded.add(row);
		else unfolded.delete(row);
		list.render();
	};
	return $(
		"kv-accordion",
		{ key: row.id, open, "data-private": "", "(openChanged)": fold },
		[
			$("div", { slot: "header", class: "summary" }, [
				summary(row),
				$("span", { class: "more" }, [
					list.t("show_more"),
					$("kv-icon", { name: open ? "ui--collapse" : "ui--expand" }),
				]),
			]),
			$(
				"dl",
				{},
				fields.map(({ classOf, content, name, title = name }) => {
					const shown = content(row);
					return (
						shown !== false &&
						$("div", { key: name }, [
							$("dt", {}, [list.t(title)]),
							$("dd", { class: classOf?.(row) }, [shown]),
						])
					);
				}),
			),
		],
	);
}

const wideRow = <Row extends { id: number }>(
	{ t }: MoneyHistory<Row>,
	{ columns }: Layout<Row>,
	row: Row,
): VNode =>
	$(
		"kv-row",
		{ key: row.id, role: "row", "data-private": "" },
		columns.map(({ classOf, content, hint, name, title = name }) =>
			$(
				"kv-col",
				{
					key: name,
					class: [name, classOf?.(row)],
					role: "cell",
					header: t(title),
					title: hint?.(row),
				},
				[content(row)],
			),
		),
	);

const head = <Row extends object>(
	list: MoneyHistory<Row>,
	{ columns }: Layout<Row>,
): VNode =>
	$(
		"header",
		{ role: "row" },
		columns.map(({ isUntitled, name, sorts }) => {
			if (isUntitled)
				return $("kv-col", { key: name, class: name, role: "cell" });
			const title = list.t(name);
			return sorts
				? columnHead(list, name, title, () => list.sortBy(name))
				: $("kv-col", { key: name, class: name, role: "columnheader" }, [
						title,
					]);
		}),
	);

/** What stands for the first rows while they take their time. */
const waiting = (): VNode[] =>
	["a", "b", "c", "d", "e"].map((key) =>
		$("kv-row", { key, "aria-hidden": "true" }, [
			$("span", { class: "skeleton" }, ["The length of what is on its way"]),
		]),
	);

/**
 * The rows of a history with its pager: a table, and on phones cards that unfold. `look/money-table.css`
 * dresses it.
 */
export function moneyTable<Row extends { id: number }>(
	list: MoneyHistory<Row>,
	layout: Layout<Row>,
): Child {
	const { count, page = 0, perPage, rows, state } = list;
	const isBusy = state === "loading" || state === "late";
	const isNarrow = screen.isMobile;
	const failure = state === "failed" && loadFailure(list, () => list.load());
	const widths = layout.columns.map(({ width = 1 }) => `minmax(0, ${width}fr)`);
	return [
		rows && failure,
		layout.columns.length > 0 &&
			$(
				"kv-table",
				{
					class: { late: state === "late", cards: isNarrow },
					style: { "--_columns": widths.join(" ") },
					role: !isNarrow && "table",
					"aria-busy": String(isBusy),
				},
				[
					!isNarrow && head(list, layout),
					layout.filters,
					!rows && state === "late" && waiting(),
					rows?.map((row) => (isNarrow ? card : wideRow)(list, layout, row)),
				],
			),
		!rows && failure,
		rows?.length === 0 &&
			state !== "failed" &&
			$("div", { class: "empty" }, [
				$("kv-icon", { name: "ui--sad_face" }),
				list.t("do_not_have_transactions"),
			]),
		$("kv-pagination", {
			current: page,
			size: perPage,
			total: count,
			"(currentChanged)": ({ current }) => {
				list.page = current;
				reveal(list.shadowRoot?.querySelector("kv-table"));
			},
		}),
	];
}
