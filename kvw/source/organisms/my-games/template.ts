/*
 * Draws the whole list of entries from the state of its element: the summary with its filters, the
 * sorting panel, the rows and the pagination. Nothing is kept here; each handler calls a method of
 * the list, which changes the state. The width of the screen chooses between a table and cards,
 * and both take their rows from the same function, which groups them by month as long as no column
 * sorts. Loading the figures and loading the entries fail separately, each with its own message
 * and its own way to try again.
 */
import { $, type Child } from "../../lib/template";
import { Tournament } from "../../models/tournament";
import { nothing } from "../../services/histories/nothing";
import { columnHead, sortButton } from "../../services/histories/sorting";
import { loadFailure } from "../../services/loading/load-failure";
import screen from "../../services/page/screen";
import { monthGroups } from "./months";
import type { MyGames } from "./my-games";
import { columnsOf, financialColumns, monthRow, row } from "./rows";
import css from "./style.css?inline";

/**
 * Not a status of a tournament but the choice of all of them; toggleStatus turns it into the full
 * list.
 */
const ALL = "all_statuses";
const DURATIONS = ["all_time", "last_month", "last_week", "last_day"];

/** A drop-down with a button for each choice, the present one marked. */
const choice = <T extends string>(
	list: MyGames,
	present: string,
	items: readonly T[],
	choose: (item: T) => unknown,
) =>
	$("kv-dropdown", { class: "filter-dropdown", label: list.t(present) }, [
		items.map((item) =>
			$(
				"button",
				{
					key: item,
					type: "button",
					"aria-current": item === present && "true",
					"(click)": () => choose(item),
				},
				[list.t(item)],
			),
		),
	]);

const filters = (list: MyGames) => {
	const { duration, statuses } = list.statsFilter;
	// The drop-down can show one value only: ["closed"] gives "closed", while several statuses, or
	// none, give an empty array and so the default. Choosing the marked status again leads back to
	// all, as toggleStatus sees that it is the only one.
	const [status = ALL] = statuses.length === 1 ? statuses : [];
	return $("div", { class: "filters" }, [
		choice(list, status, [ALL, ...Tournament.statuses], (item) =>
			list.toggleStatus(item),
		),
		choice(list, duration, DURATIONS, (item) =>
			list.setStatsFilter({ duration: item }),
		),
		$("kv-form-control", {
			class: "search",
			type: "search",
			inputmode: "numeric",
			placeholder: list.t("search_by_id"),
			"aria-label": list.t("search_by_id"),
			"[value]": list.searched,
			"(valueChanged)": ({ value }) => list.search(String(value)),
		}),
	]);
};

/** Narrow screens have no heads to press. */
const sorting = (list: MyGames) => {
	// The marks follow currentFilter and not order, because order is empty while the list is
	// grouped by month. In that state start_time counts as the active column, and the toggle has
	// no dot.
	const { currentFilter, descending, mobFilterOpen: isOpen, t } = list;
	return $("div", { class: "sorting" }, [
		$("div", { class: "bar" }, [
			$("h2", { class: "title" }, [t("title", {}, "My games")]),
			$(
				"button",
				{
					type: "button",
					class: ["plain", "toggle", { active: isOpen }],
					"aria-expanded": String(isOpen),
					"aria-label": t("sorting"),
					"(click)": () => list.toggleSorting(),
				},
				[
					isOpen && $("span", {}, [t("sorting")]),
					$("kv-icon", { name: "ui--sorting" }),
					currentFilter !== "start_time" && $("span", { class: "dot" }),
				],
			),
		]),
		isOpen &&
			$("ul", { class: "panel" }, [
				financialColumns.map((column) => {
					const isActive = column === currentFilter;
					// Each line carries a reset button, and all of them do the same: they drop the
					// sorting as a whole, whichever column they stand beside.
					return $("li", { key: column, class: { active: isActive } }, [
						$(
							"button",
							{
								type: "button",
								class: "plain choose",
								"aria-pressed": String(isActive),
								"(click)": () => list.chooseSorting(column),
							},
							[
								t(column),
								isActive &&
									$("kv-icon", {
										name: descending ? "ui--expand" : "ui--collapse",
									}),
							],
						),
						$(
							"button",
							{
								type: "button",
								class: "plain reset",
								"aria-label": t("reset"),
								"(click)": () => list.resetFilter(),
							},
							[$("kv-icon", { name: "ui--status_incorrect" })],
						),
					]);
				}),
			]),
	]);
};

const rows = (list: MyGames): Child => {
	const { fantasyTeams, order } = list;
	const { isMobile } = screen;
	// A sorted list is flat, since neighbours may then belong to different months and dividers
	// would make no sense.
	if (order) return fantasyTeams.map((team) => row(list, team, isMobile));
	// Each month gives its divider followed by its own entries, so the order of the months is that
	// of monthGroups.
	return monthGroups(fantasyTeams).map((month) => [
		monthRow(list, month, isMobile),
		month.fantasyTeams.map((team) => row(list, team, isMobile)),
	]);
};

/**
 * The head has the same three parts as a wide row: the name, the columns of columnsOf and the
 * action. A part added to one has to be added to the other and to the months' dividers, or the
 * cells no longer stand under their heads.
 */
const table = (list: MyGames) =>
	$("kv-table", { role: "table" }, [
		$("header", { role: "row" }, [
			$("kv-col", { class: "name", role: "columnheader" }, [
				list.t("tournament"),
			]),
			columnsOf(list).map((column) =>
				columnHead(list, column, list.t(column), () => list.sortBy(column)),
			),
			$("kv-col", { class: "action", role: "cell" }),
		]),
		rows(list),
	]);

/** On narrow screens each row is a card, and the head but a strip that sorts them. */
const cards = (list: MyGames) =>
	$("kv-table", {}, [
		$(
			"header",
			{},
			columnsOf(list).map((column) =>
				$("kv-col", { key: column }, [
					sortButton(list, column, list.t(column), () => list.sortBy(column)),
				]),
			),
		),
		rows(list),
	]);

export default (list: MyGames) => {
	const { fantasyTeams, sports, state, stats, statsState } = list;
	// Together with a failure this decides what the list shows. Entries that are already there
	// stay under the message; with none, the message stands alone. Without a failure an empty list
	// keeps its head, and the notice that there is nothing waits until the sports are known.
	const isEmpty = fantasyTeams.length === 0;
	const hasFailed = state === "failed";
	const haveStatsFailed = statsState === "failed";
	// The filters come with the first figures and also when these fail, so that another choice
	// remains possible. The summary is then hidden and not removed, because the list holds on to
	// the setters that its charts handed over once through takeCharts. While new figures load, the
	// old ones stay and are marked as waiting.
	return [
		$("style", {}, [css]),
		$("div", { class: "top" }, [
			sports &&
				$("kv-sport-selector", {
					sport: list.sport,
					hidden: !list.sportsAll,
					showAllSports: true,
					"[sports]": list.sportsAll,
					"(sportChanged)": ({ sport }) => list.chooseSport(sport),
				}),
			(stats || haveStatsFailed) && filters(list),
			haveStatsFailed &&
				loadFailure(list, () => list.reloadStats(), "figures_failed"),
			$("kv-statistic", {
				class: { waiting: stats && statsState === "loading" },
				hidden: haveStatsFailed,
				financial: list.financial,
				"(chart:ready)": (event) => list.takeCharts(event),
			}),
		]),
		screen.isMobile && sorting(list),
		hasFailed && loadFailure(list, () => list.reload(), "@failure.unknown"),
		$(
			"div",
			{
				class: [
					"list",
					{ late: state === "late" },
					{ financial: list.financial },
				],
				"aria-busy": String(state === "loading" || state === "late"),
			},
			[
				(!isEmpty || !hasFailed) && (screen.isMobile ? cards : table)(list),
				isEmpty && sports && !hasFailed && nothing(list),
			],
		),
		!isEmpty &&
			$("kv-pagination", {
				current: list.page,
				size: list.perPage,
				total: list.total,
				"(currentChanged)": ({ current }) => list.changePage(current),
			}),
	];
};
