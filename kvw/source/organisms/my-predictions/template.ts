/*
 * Draws the whole predictions page from the state of the list component: sport selector, figures,
 * filters, table and pages. Nothing is kept here. Every press or typed value goes to a method of
 * the list, which changes its own state, and the next drawing shows the outcome. Entries and
 * figures load separately, each with a state and a failure message of its own, so one may fail
 * while the other is shown. Phones get the filters one tab at a time, wider screens get the
 * statuses and the search together.
 */
import "../../atoms/button/button";
import "../../atoms/calendar/calendar";
import "../../atoms/chip/chip";
import "../../atoms/form-control/form-control";
import "../../atoms/icons/icons";
import "../../atoms/pagination/pagination";
import "../../atoms/tabs/tabs";
import "../../atoms/toggle/toggle";
import "../../molecules/sport-selector/sport-selector";
import { $, type Child, type VNode } from "../../lib/template";
import { Tournament, type TournamentStatus } from "../../models/tournament";
import { config } from "../../services/config";
import type { EntryFigures } from "../../services/histories/entries";
import { nothing } from "../../services/histories/nothing";
import { loadFailure } from "../../services/loading/load-failure";
import screen from "../../services/page/screen";
import { format } from "../../services/texts/number";
import type { MyPredictions } from "./my-predictions";
import { head, row, sortColumns } from "./rows";
import css from "./style.css?inline";

/** What phones show one at a time. */
const tabs = ["filter", "sorting", "search"] as const;
/**
 * Taken from the array, so a new tab there also demands an entry in panels. Its name serves for
 * the icon, as in "ui--filter", and as the key of its text as well.
 */
export type Tab = (typeof tabs)[number];

/**
 * Each is both the duration that the filter receives and the key of the chip's text. A chip is
 * checked when the filter's duration equals it, so none is while the filter holds another value.
 */
const DURATIONS = ["all_time", "last_month", "last_week"];

// --- figures ---------------------------------------------------------------------------------

const days = (list: MyPredictions): VNode =>
	$("div", { class: ["period", { open: list.calendarsOpen }] }, [
		$("span", { class: "section-title" }, [list.t("period")]),
		(["from", "to"] as const).map((end) =>
			$("kv-calendar", {
				key: end,
				placeholder: list.t(end),
				"(dateChanged)": ({ value }) => list.chooseDay(end, value),
			}),
		),
		$("kv-button", { transparent: true, "(click)": () => list.resetDays() }, [
			list.t("reset"),
		]),
	]);

const heading = (list: MyPredictions): VNode => {
	// The component sets "allSports" when it is attached without a sport, so "all" serves only a
	// drawing with no sport set.
	const { calendarsOpen, sport = "all", statsFilter, t } = list;
	return $("div", { class: "heading" }, [
		$("h2", { class: "title" }, [
			`${t(`@sports.${sport}`)} ${t("statistics")}`,
		]),
		$("div", { class: "durations" }, [
			DURATIONS.map((duration) =>
				$(
					"kv-chip",
					{
						key: duration,
						checked: duration === statsFilter.duration,
						"(toggle)": () => list.setStatsFilter({ duration }),
					},
					[t(duration)],
				),
			),
			$(
				"button",
				{
					type: "button",
					class: "plain square calendars",
					"aria-label": t("period"),
					"aria-expanded": String(calendarsOpen),
					"(click)": () => list.toggleCalendars(),
				},
				[$("kv-icon", { name: "ui--calendar" })],
			),
		]),
	]);
};

/**
 * The value only decides whether the figure is muted, and the content is what gets shown. They are
 * separate because the content is already formatted, and because for buy-ins it holds more than
 * the value: 100 of buy-ins with 10 of rake are shown as 110.
 */
const figure = (value: number, content: Child, titles: string[]): VNode =>
	$("div", { class: ["sum", { muted: value === 0 }] }, [
		$("span", { class: "amount" }, [content]),
		titles.map((title) => $("span", { key: title, class: "soft" }, [title])),
	]);

const figures = (list: MyPredictions, stats: EntryFigures): VNode => {
	const { money, t } = list;
	const { totalBuyIn, totalPayout, totalRake, tournamentsCount } = stats;
	// The title of the tournament count is one text or two, depending on the configured label.
	// Each line becomes a span of its own.
	const hasTwoLines = config.whiteLabel !== "yarsk";
	return $("div", { class: "figures" }, [
		figure(totalPayout, money(totalPayout), [t("payouts")]),
		figure(totalBuyIn, money(totalBuyIn + totalRake), [t("buyins")]),
		figure(tournamentsCount, format(tournamentsCount), [
			t("played_tournaments"),
			...(hasTwoLines ? [t("played_tournaments2")] : []),
		]),
	]);
};

/**
 * The colours of the dots. A status that isn't named here gets "success", so a new one that means
 * trouble has to be added.
 */
const kinds: Partial<Record<TournamentStatus, string>> = {
	closed: "danger",
	cancelled: "danger",
	pending_confirmation: "warning",
	in_progress: "warning",
};

const counts = ({ t }: MyPredictions, stats: EntryFigures): VNode =>
	$("ul", { class: "counts" }, [
		stats.fantasyTeamsCount.map(({ count, status }) =>
			$("li", { key: status }, [
				$("span", { class: ["dot", kinds[status] ?? "success"] }),
				t(`@tournament_statuses.${status}`),
				$("b", {}, [format(count)]),
			]),
		),
	]);

// --- filters ---------------------------------------------------------------------------------

const statuses = (list: MyPredictions): Child[] => [
	$(
		"kv-toggle",
		{
			"prevent-toggle": true,
			checked: list.isAllChecked,
			"(toggle)": () => list.toggleAll(),
		},
		[list.t("@tournament_statuses.showAll")],
	),
	Tournament.statuses.map((status) =>
		$(
			"kv-toggle",
			{
				key: status,
				"prevent-toggle": true,
				checked: list.statsFilter.statuses.includes(status),
				"(toggle)": () => list.toggleStatus(status),
			},
			[list.t(`@tournament_statuses.${status}`)],
		),
	),
];

/**
 * Phones ask for a "number" field and wide screens for a "search" field. The control may therefore
 * report a number or a text, and both go to the list as text. An emptied field, or a 0, becomes ""
 * and so ends the search.
 */
const search = (list: MyPredictions, type: "search" | "number"): VNode =>
	$("kv-form-control", {
		class: "search",
		type,
		inputmode: "numeric",
		placeholder: list.t("search_by_id"),
		"aria-label": list.t("search_by_id"),
		// In a field of numbers an empty text would read 0.
		"[value]": list.searched || undefined,
		"(valueChanged)": ({ value }) => list.search(String(value || "")),
	});

const sorting = (list: MyPredictions): VNode[] =>
	["name", ...sortColumns].map((column) => {
		// Only the active column has an arrow, which tells the direction. The name comes before
		// the sortable columns because it has no place in their record.
		const isActive = column === list.currentFilter;
		return $(
			"button",
			{
				key: column,
				type: "button",
				class: ["plain", "sorter", { active: isActive }],
				"aria-pressed": String(isActive),
				"(click)": () => list.chooseSorting(column),
			},
			[
				list.t(column),
				isActive &&
					$("kv-icon", {
						name: list.descending ? "ui--expand" : "ui--collapse",
					}),
			],
		);
	});

const panels: Record<Tab, (list: MyPredictions) => Child> = {
	filter: statuses,
	sorting,
	search: (list) => search(list, "number"),
};

/**
 * The screen is asked at each drawing, so the layout follows its size only when the list is drawn
 * again. Both layouts share the same status toggles and the same search, and differ in what is
 * visible at once.
 */
const filters = (list: MyPredictions): Child => {
	const { currentTab, t } = list;
	if (!screen.isMobile)
		return $("div", { class: "filters" }, [
			statuses(list),
			search(list, "search"),
		]);
	// The panel has the current tab as its key, so that changing tabs replaces it instead of
	// turning one panel's fields into another's.
	return [
		$("kv-tabs", { "bottom-bordered": true, streched: true }, [
			tabs.map((tab) =>
				$(
					"kv-tab",
					{
						key: tab,
						active: tab === currentTab,
						"(click:button)": () => list.openTab(tab),
					},
					[$("kv-icon", { name: `ui--${tab}` }), t(tab)],
				),
			),
		]),
		$("div", { key: currentTab, class: "panel" }, [panels[currentTab](list)]),
	];
};

export default (list: MyPredictions) => {
	// The two loads are told apart here: state belongs to the entries, statsState to the figures.
	const { fantasyTeams, sportsAll, state, stats, statsState } = list;
	const isEmpty = fantasyTeams.length === 0;
	const hasFailed = state === "failed";
	const haveStatsFailed = statsState === "failed";
	// Before the first figures have come or failed, neither the card nor the filters are drawn.
	// After a failure they stay, so that another period or status can still be tried. While new
	// figures load, the old ones remain and the card is marked as waiting.
	const hasFilters = stats || haveStatsFailed;
	return [
		$("style", {}, [css]),
		sportsAll &&
			$("kv-sport-selector", {
				sport: list.sport,
				showAllSports: true,
				"[sports]": sportsAll,
				"(sportChanged)": ({ sport }) => list.chooseSport(sport),
			}),
		hasFilters &&
			$(
				"section",
				{ class: ["card", { waiting: stats && statsState === "loading" }] },
				[
					heading(list),
					days(list),
					haveStatsFailed
						? loadFailure(list, () => list.reloadStats(), "figures_failed")
						: stats && [figures(list, stats), counts(list, stats)],
				],
			),
		hasFilters && filters(list),
		hasFailed && loadFailure(list, () => list.reload(), "@failure.unknown"),
		$(
			"kv-table",
			{
				class: ["stacked", { late: state === "late" }],
				role: "table",
				"aria-busy": String(state === "loading" || state === "late"),
			},
			[head(list), fantasyTeams.map((team) => row(list, team))],
		),
		isEmpty && !hasFailed && nothing(list),
		!isEmpty &&
			$("kv-pagination", {
				current: list.page,
				size: list.perPage,
				total: list.total,
				"(currentChanged)": ({ current }) => list.changePage(current),
			}),
	];
};
