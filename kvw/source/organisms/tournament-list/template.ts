/*
 * Draws the whole lobby list: filters, table and pagination, chosen by the loading state and the
 * loaded groups. Groups not yet known give placeholder shapes, an empty answer gives a message,
 * and a failure gives a way to load again in place of the table. The drawn table is kept on the
 * list itself, so that a render during loading can show it unchanged. In swipe mode scrolling and
 * bullets work on the same rows, and the list's slide says which bullet is active.
 */
import { $ } from "../../lib/template";
import type { Tournament } from "../../models/tournament";
import { loadFailure } from "../../services/loading/load-failure";
import { reveal } from "../../services/page/reveal";
import screen from "../../services/page/screen";
import row from "./row";
import css from "./style.css?inline";
import type { TournamentList } from "./tournament-list";

const skeleton = (text: string) => $("span", { class: "skeleton" }, [text]);

/** The shape of the rows that are on their way. */
const expected = [...Array(6).keys()].map((key) =>
	$("div", { key, class: "shape", "aria-hidden": "true" }, [
		skeleton("League · Saturday"),
		skeleton("₹1,000"),
		skeleton("The league's name"),
		skeleton("Play (₹10)"),
	]),
);

/**
 * In the order of a row's cells. The last column, for entering, has no title and is added in the
 * table's head.
 */
const TITLES = ["name", "buyIn", "prize_short", "duration", "teams"];

const filters = (list: TournamentList) => {
	const { showFull, status, t } = list;
	const hasSwitch =
		list.tab === "draft_and_go" && list.statuses?.includes("waiting");
	return $("div", { class: "filters" }, [
		status &&
			$("kv-tournament-filter-statuses", {
				status,
				"(statusChanged)": ({ statuses }) => list.statusChanged(statuses),
			}),
		hasSwitch &&
			$(
				"kv-toggle",
				{
					"[checked]": Boolean(showFull),
					"(toggle)": () => list.toggleShowFull(),
				},
				[t("show_full")],
			),
	]);
};

/**
 * The button appears only for a season with a positive id, as only such a season narrows the
 * query.
 */
const nothing = (list: TournamentList) =>
	$("div", { class: "empty" }, [
		$("kv-icon", { name: "ui--sad_face" }),
		list.t("no_tournaments"),
		// The league may be one of another sport.
		list.season &&
			list.season.id > 0 &&
			$(
				"kv-button",
				{ bordered: true, "(click)": () => list.showAllLeagues() },
				[list.t("@seasons_pane.league_all")],
			),
	]);

/** In swipe mode the browser's own snapping makes the rows slides. */
const bullets = (list: TournamentList, count: number) =>
	$(
		"div",
		{ class: "bullets" },
		[...Array(count).keys()].map((index) =>
			$("button", {
				key: index,
				type: "button",
				class: { plain: true, bullet: true, active: index === list.slide },
				"aria-label": `${index + 1}/${count}`,
				"(click)": () =>
					reveal(list.shadowRoot?.querySelectorAll("kv-row")[index], "nearest"),
			}),
		),
	);

/**
 * Finds the slide from the distance between two rows, gaps included: with rows 320 pixels apart, a
 * scroll of 500 gives 1.56 and so slide 2. A single row has no such distance and needs no
 * following.
 */
function followSlide(list: TournamentList, table: Element) {
	const [first, second] = table.querySelectorAll("kv-row");
	if (!first || !second) return;
	const step = second.offsetLeft - first.offsetLeft;
	const slide = Math.round(table.scrollLeft / step);
	// Scroll events come in quick succession; only a new slide is worth a render.
	if (slide === list.slide) return;
	list.slide = slide;
	list.render();
}

/** The rows that are drawn by now, and the place of the others. */
const rows = (list: TournamentList, official: Tournament[][]) => {
	// With 30 groups and 10 drawn, one element stands for the other 20 and passes that number to
	// the style sheet.
	const rest = official.length - list.drawn;
	return [
		official
			.slice(0, list.drawn)
			.map((group, index) => row(list, group, list.selected[index])),
		rest > 0 && $("div", { class: "rest", style: { "--_rows": rest } }),
	];
};

const table = (list: TournamentList) => {
	const { horizontalMode, official, t } = list;
	return $(
		"kv-table",
		{
			class: { swipe: horizontalMode },
			role: "table",
			"(scroll)":
				horizontalMode &&
				((event) => followSlide(list, event.target as Element)),
		},
		[
			!screen.isMobile &&
				$("header", { role: "row" }, [
					TITLES.map((title) =>
						$("kv-col", { class: title, key: title, role: "columnheader" }, [
							t(title),
						]),
					),
					$("kv-col", { class: "entry", role: "cell" }),
				]),
			official ? rows(list, official) : expected,
		],
	);
};

/**
 * Bullets are counted by the groups that show a tournament, since the others draw no row to go to.
 */
const pages = (list: TournamentList) => {
	const { horizontalMode, page = 0, perPage, selected, total } = list;
	return [
		horizontalMode && bullets(list, selected.filter(Boolean).length),
		$("kv-pagination", {
			current: page,
			size: perPage,
			display: 4,
			total,
			"(currentChanged)": ({ current }) => list.changePage(current),
		}),
	];
};

export default (list: TournamentList) => {
	const { official, state } = list;
	const hasFailed = state === "failed";
	const hasRows = !hasFailed && Boolean(official?.length);
	// Rows about to be replaced stay as they are: their links go by another category.
	const isBusy = state === "loading" || state === "late";
	// The first table is drawn even while loading. Later, whatever changes during a load, such as
	// the slide or the selection, reaches the rows only when the load is over.
	if (!isBusy || !list.table) list.table = table(list);
	return [
		$("style", {}, [css]),
		$("kv-scroll-button"),
		filters(list),
		$("div", { class: "list", "aria-busy": String(isBusy) }, [
			hasFailed &&
				loadFailure(list, () => list.load({ $reload: true }), "load_failed"),
			!hasFailed && official?.length === 0 && nothing(list),
			!hasFailed && (hasRows || !official) && list.table,
			state === "late" &&
				official &&
				$("div", { class: "late-answer" }, [$("kv-loader")]),
		]),
		hasRows && pages(list),
	];
};
