/*
 * Draws a match's players as a table with one column for each category. `columnsOf` settles the
 * columns first, and the heads and each row's cells follow that one list, so that they line up.
 * The players come filtered and sorted from the element's `playersOf`, are sorted again for hockey
 * and then lose those who have no row. Clicks go back to the element, which sorts and renders
 * again or opens a dialog.
 */
import { $, type VNode } from "../../lib/template";
import { snakeCase } from "../../lib/util";
import type { RealMatch } from "../../models/real-match";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import type { Translate } from "../../services/texts/translation";
import { categoriesOf } from "./categories";
import { hasRow } from "./filter";
import { inHockeyOrder } from "./order";
import type { PlayerStatsTable } from "./player-stats-table";
import { valueIn } from "./values";

interface Column {
	/** A category, "positionIndex", "team" or "totalPoints". */
	name: string;
	/**
	 * The visible text of the head.
	 */
	short: string;
	/**
	 * The full name: the head's tooltip, and the `header` of each cell below it.
	 */
	title: string;
}

const texts: Readonly<Record<string, string>> = { positionIndex: "position" };

function columnsOf(
	{ position, side, t }: PlayerStatsTable,
	match: RealMatch,
): Column[] {
	const { sport } = match;
	const isCycling = sport === "cycling";
	// The total has to stay last: `row` takes the last column apart from the others to make it a
	// button.
	const names = [
		...(side || isCycling ? ["positionIndex"] : []),
		...(isCycling || sport === "cycling_vm" ? ["team"] : []),
		...categoriesOf(match, position),
		"totalPoints",
	];
	return names.map((name) => {
		// "minutesPlayed" becomes `minutes_played`, with `short.minutes_played` for the head;
		// "positionIndex" is looked up as `position` instead.
		const key = texts[name] ?? snakeCase(name);
		return { name, short: t(`short.${key}`), title: t(key) };
	});
}

function head(table: PlayerStatsTable, { name, short, title }: Column): VNode {
	const { isRising, sortBy } = table;
	const isSorted = name === sortBy;
	const way = isRising ? "up" : "down";
	const order = isRising ? "ascending" : "descending";
	const icon = isSorted ? `ui--table_sorted_${way}` : "ui--table_sort";
	// The team's head is plain text, so no click can make "team" the column to sort by.
	const isSortable = name !== "team";
	return $(
		"kv-col",
		{
			key: name,
			class: [name, { sorted: isSorted }],
			role: "columnheader",
			title,
			"aria-sort": isSorted && order,
		},
		[
			isSortable
				? $("button", { class: "plain", "(click)": () => table.sort(name) }, [
						$("kv-icon", { name: icon }),
						short,
					])
				: short,
		],
	);
}

/**
 * Position and team are no categories, so they are answered here before `valueIn` is asked.
 */
function textOf(
	record: RealPlayerMatchStat,
	name: string,
	t: Translate,
): string | number {
	if (name === "positionIndex") return t(record.positionKey());
	if (name === "team") return record.realTeam?.short ?? "";
	return valueIn(record, name, t);
}

/**
 * 0 and an empty text are "zero" and -2 is "negative". A mark such as "✓" is no number, so its
 * comparison fails and it has no class, like a positive figure.
 */
const sign = (value: string | number) =>
	value ? Number(value) < 0 && "negative" : "zero";

const cell = ({ name, title }: Column, value: string | number): VNode =>
	$("kv-col", { header: title, class: [name, sign(value)], role: "cell" }, [
		value,
	]);

/** Sports whose athletes are known by their whole names. */
const inFull = ["cycling_vm", "cc_ski"];

/**
 * Texts are worked out before the drawing, since they are also the values handed to `rows.of` with
 * it. `heads` is among them because the cells carry the columns' titles: a change of columns or
 * language has to count as a change of the row.
 */
function row(
	table: PlayerStatsTable,
	record: RealPlayerMatchStat,
	columns: readonly Column[],
	heads: string,
): VNode {
	const { t } = table;
	const { realPlayer, realTeam, sport = "", status = "" } = record;
	const fullName = realPlayer?.fullName;
	const name = inFull.includes(sport) ? fullName : realPlayer?.name;
	const shirt = realTeam?.shirt;
	const isInGame = table.isInGame(record);
	// One text for each column, at the same index; the drawing below pairs them by it.
	const cells = columns.map((column) => textOf(record, column.name, t));
	const standing = status && t(`status.${status}`);
	const values = [heads, name, fullName, shirt, isInGame, status, standing];

	return table.rows.of(record, [...values, ...cells], () => {
		const total = columns.at(-1);
		return $("kv-row", { key: record, role: "row" }, [
			$("kv-col", { class: "player", role: "rowheader", title: fullName }, [
				shirt && $("img", { src: shirt, alt: "", loading: "lazy" }),
				isInGame
					? $(
							"button",
							{
								class: "plain name",
								"(click)": () => table.openProfile(record),
							},
							[name],
						)
					: $("span", { class: "name" }, [name]),
			]),
			columns
				.slice(0, -1)
				.map((column, index) => cell(column, cells[index] ?? 0)),
			$("kv-col", { header: total?.title, class: total?.name, role: "cell" }, [
				$(
					"button",
					{
						class: ["plain", { outside: !isInGame }],
						title: standing,
						"(click)": () => table.openPoints(record),
					},
					[
						$(
							"kv-bubble",
							{ success: true, class: status && ["status", status] },
							[cells.at(-1)],
						),
					],
				),
			]),
		]);
	});
}

/** The players as rows, with a column for each category of the sport. */
export function table(
	element: PlayerStatsTable,
	match: RealMatch,
	title: string,
): VNode {
	const columns = columnsOf(element, match);
	// The columns are a new array at each rendering, but their joined titles are equal as long as
	// the titles are.
	const heads = columns.map((column) => column.title).join();
	// The element serves as the order too, with its `sortBy`, `isRising` and `season`. Outside
	// hockey, or by a column without a rule there, the order of `playersOf` stands.
	const players = inHockeyOrder(element.playersOf(match), element).filter(
		(record) => hasRow(match, record),
	);
	return $("div", { class: "scroller" }, [
		$(
			"kv-table",
			{
				role: "table",
				"aria-label": title,
				style: { "--_columns": columns.length },
			},
			[
				$("header", { role: "row" }, [
					$("kv-col", { class: "player", role: "columnheader" }, [title]),
					columns.map((column) => head(element, column)),
				]),
				players.map((record) => row(element, record, columns, heads)),
			],
		),
	]);
}
