/*
 * Draws the standings from the element's state: tabs for the order, the user's own entries, and
 * below them either the qualifiers of a dummy tournament or the searchable, paged list. Both
 * tables of entries go through the same functions, with `isOwn` telling them apart. Nothing is
 * kept here: handlers write `search` and `page` to the element or call its methods, and what they
 * change shows with the next rendering.
 */
import { each } from "../../lib/each";
import { $, type VNode } from "../../lib/template";
import { Gameweek } from "../../models/gameweek";
import { loadFailure } from "../../services/loading/load-failure";
import { taskFailure } from "../../services/loading/task";
import { signedIn } from "../../services/network/login-token";
import { format } from "../../services/texts/number";
import { ordinal } from "../../services/texts/ordinal";
import {
	type Column,
	entryOf,
	figureOf,
	type Order,
	placeOf,
	type Row,
	ranked,
} from "./columns";
import type { Participants } from "./participants";
import css from "./style.css?inline";

/** The column that the entries are ranked by. */
const ranking: Readonly<Record<Order, Column>> = {
	score: "totalPoints",
	round_score: "gwPoints",
	stage_score: "stagePoints",
};

/**
 * No entry has a rank while the tournament is waiting. By score the span is there even without a
 * place, then empty; in the other orders a row without a round gets no span at all.
 */
function rank(list: Participants, row: Row): VNode | false {
	if (list.tournament?.status === "waiting") return false;
	const { order } = list;
	const place = placeOf(row, order);
	if (order === "score") {
		return $("span", { class: { rank: true, winner: list.isWinner(place) } }, [
			place && ordinal(place),
		]);
	}
	// Whoever isn't in the round has no place in it.
	if (!(row instanceof Gameweek)) return false;
	// A round that has no place yet is shown as first.
	return $("span", { class: "rank" }, [ordinal(place ?? 1)]);
}

/**
 * With real names on, entry "Blue" of user "Ann" reads "Blue - Ann". Own entries and those named
 * just like their user keep the plain name.
 */
function nameOf(list: Participants, row: Row, isOwn: boolean): string {
	const name = row.displayName ?? "";
	const user = row.user?.name;
	const hasOther = user && user !== name && list.showRealName && !isOwn;
	return hasOther ? `${name} - ${user}` : name;
}

function line(list: Participants, row: Row, isOwn: boolean): VNode {
	const entry = entryOf(row);
	// Without the check of `list.user`, a row without a user would count as the user's own before
	// he is loaded, as both are undefined then. Users are compared by identity, not by id.
	const isMine = !isOwn && list.user && row.user === list.user;
	// The button inside has no handler: its click, by mouse or key, bubbles up to the row's.
	return $(
		"div",
		{
			key: entry?.id,
			class: {
				row: true,
				active: entry && entry === list.team,
				myteam: isMine,
				"my-teams": isOwn,
			},
			role: "row",
			"(click)": () => entry && list.selectTeam(entry.id),
		},
		[
			$("span", { class: "name", role: "cell", title: row.displayName }, [
				rank(list, row),
				// The keyboard's way to what a click on the row does.
				$("button", { class: "plain", type: "button", dir: "auto" }, [
					nameOf(list, row, isOwn),
				]),
			]),
			list.columns.map((column) =>
				$(
					"span",
					{
						class: { figure: true, main: column === ranking[list.order] },
						"data-column": column,
						"data-label": list.t(`short.${column}`),
						role: "cell",
					},
					[figureOf(column, row, isOwn)],
				),
			),
		],
	);
}

/**
 * The cells carry the same `data-column` as the figures in `line`, so one selector reaches a whole
 * column.
 */
function head({ columns, t }: Participants): VNode {
	return $("div", { class: "row head", role: "row" }, [
		$("span", { class: "name", role: "columnheader" }, [t("team_name")]),
		columns.map((column) =>
			$(
				"span",
				{
					class: "figure",
					"data-column": column,
					role: "columnheader",
					title: t(column),
				},
				[t(`short.${column}`)],
			),
		),
	]);
}

/**
 * The stylesheet learns the number of columns from `--_figures`, as it differs between
 * tournaments.
 */
function table(list: Participants, rows: Row[], isOwn = false): VNode {
	const { t } = list;
	return $(
		"div",
		{
			class: "table",
			style: { "--_figures": list.columns.length },
			role: "table",
			"aria-label": t(isOwn ? "your_teams" : "teams"),
		},
		[head(list), each(rows, (row) => line(list, row, isOwn))],
	);
}

function qualifiers({ qualifiers, t }: Participants) {
	return [
		$("h3", { class: "heading" }, [
			t("qualifiers"),
			" ",
			$("span", { class: "soft" }, [qualifiers.length]),
		]),
		$(
			"ol",
			{},
			qualifiers.map(({ user }) => $("li", {}, [user?.name])),
		),
	];
}

/** How many entries there are, and how many of them a search has found. */
function count({ search, total, tournament }: Participants): string {
	// A search that finds 12 of 340 gives "12/340". Until the total is known, or when the search
	// finds everybody, the full number stands alone.
	const all = tournament?.fantasyTeamsCount ?? 0;
	const isNarrowed = search && total !== undefined && total < all;
	return isNarrowed ? `${format(total)}/${format(all)}` : format(all);
}

/**
 * The table stays while entries load or after a failure; the note that there are none waits until
 * neither is the case. Key events end at the search field, so that a typed j or k doesn't go on to
 * the shortcuts.
 */
function entries(list: Participants) {
	const { hasFailed, isLoading, page, search, t, teams, tournament } = list;
	return [
		$("div", { class: "tools" }, [
			$("h3", { class: "heading" }, [
				t("teams"),
				" ",
				tournament && $("span", { class: "soft count" }, [count(list)]),
			]),
			$("kv-form-control", {
				type: "search",
				placeholder: t("search"),
				"aria-label": t("search"),
				"[value]": search ?? "",
				"(valueChanged)": ({ value }) => {
					// Only sets the attribute: the element goes back to page 0 and loads after its
					// pause, so not with every letter.
					list.search = value;
				},
				"(keydown)": (event) => event.stopPropagation(),
				"(keyup)": (event) => event.stopPropagation(),
			}),
		]),
		hasFailed && loadFailure(list, () => list.loadTournament(true)),
		table(list, teams),
		tournament && isLoading && $("kv-loader", {}),
		teams.length === 0 &&
			!isLoading &&
			!hasFailed &&
			$("div", { class: "empty" }, [
				$("kv-icon", { name: search ? "ui--search" : "ui--group" }),
				t(search ? "not_found" : "no_teams"),
			]),
		teams.length > 0 &&
			page !== undefined &&
			$("kv-pagination", {
				current: page,
				display: 4,
				size: list.perPage,
				total: list.total,
				"(currentChanged)": ({ current }) => {
					list.page = current;
				},
			}),
	];
}

/**
 * The own entries are ranked here, since `myTeams` holds them as they came, while `teams` is
 * already in order.
 */
export default (list: Participants) => {
	const { myTeams, order, t, tabs, tournament } = list;
	return [
		$("style", {}, [css]),
		tabs.length > 0 &&
			$(
				"kv-tabs",
				{ class: "orders" },
				tabs.map((name) =>
					$(
						"kv-tab",
						{
							key: name,
							rounded: true,
							active: name === order,
							"(click)": () => list.setOrder(name),
						},
						[t(`sort_${name}`)],
					),
				),
			),
		tournament &&
			myTeams.length > 0 && [
				$("h3", { class: "heading own" }, [t("your_teams")]),
				table(list, ranked(myTeams, order), true),
			],
		// A guest has none, and may not ask.
		signedIn() && taskFailure(list.own, "own_failed"),
		tournament?.isDummy ? qualifiers(list) : entries(list),
	];
};
