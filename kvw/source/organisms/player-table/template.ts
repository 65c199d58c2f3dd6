/*
 * Draws the whole player table as virtual nodes from the state that the table object holds. The
 * default export puts the header, one page of rows, the messages and the pagination together, and
 * user events go back to methods of the table. Drawing also writes: each page of rows stores its
 * new seats on the table, and the next drawing starts from them. Focus on a row changes the
 * entrance and draws again.
 */
import { $, type VNode } from "../../lib/template";
import { figuresOf } from "../../molecules/team-membership/figures";
import type { TeamMembership } from "../../molecules/team-membership/team-membership";
import { loadFailure } from "../../services/loading/load-failure";
import { signedIn } from "../../services/network/login-token";
import screen from "../../services/page/screen";
import type { Candidate, Column } from "./candidates";
import { STARRED } from "./filter";
import type { PlayerTable } from "./player-table";
import { seats } from "./seats";
import css from "./style.css?inline";

/**
 * The click listener sits on the whole cell. The button inside has none of its own: its clicks,
 * also those made by keyboard, bubble up to the cell.
 */
function column(table: PlayerTable, name: Column): VNode {
	const isSorted = name === table.sortBy;
	const icon = table.reverse ? "ui--table_sorted_up" : "ui--table_sorted_down";
	const order = table.reverse ? "ascending" : "descending";
	return $(
		"div",
		{
			key: name,
			id: `column_${name}`,
			class: ["column", name, { sort: isSorted }],
			role: "columnheader",
			"aria-sort": isSorted ? order : "none",
			"data-sort-by": name,
			"(click)": () => table.setSort(name),
		},
		[
			$("button", { type: "button", class: "plain" }, [
				table.t(name),
				isSorted && $("kv-icon", { name: icon }),
			]),
		],
	);
}

const head = (table: PlayerTable): VNode =>
	$("header", { role: "row" }, [
		$("span", { class: "start", role: "gridcell" }),
		column(table, "team"),
		figuresOf(table.tournament?.sport).map((name) => column(table, name)),
		$("span", { class: "end", role: "gridcell" }),
	]);

function row(
	table: PlayerTable,
	{ membership, price }: Candidate,
	{
		isEntrance,
		isFull,
		isGuest,
	}: { isEntrance: boolean; isFull: boolean; isGuest: boolean },
): VNode {
	// A missing budget becomes NaN, and comparing with NaN gives false, so no player counts as
	// affordable until there is one. A budget equal to the price is enough.
	const { budget = Number.NaN, collection } = table;
	const isAdded = table.playerIsAdded(collection, membership);
	const isClosed = isFull || table.teamIsMaxed(collection, membership.realTeam);
	// The key is the seat, not the player, so an element can be filled with another player when
	// the page changes. A player who is already added isn't marked as disabled, even where his
	// position or team is full.
	return $("kv-team-membership", {
		key: table.seats.get(membership),
		// The guided tour points at the first one.
		class: "team-membership",
		role: "row",
		tabindex: isEntrance ? 0 : -1,
		"aria-selected": String(isAdded),
		"aria-disabled": isClosed && !isAdded ? "true" : undefined,
		player: membership,
		tournament: table.tournament,
		gameweek: table.gameweek,
		round: table.round,
		"status-fallback": table.statusFallback,
		affordable: String(budget >= price),
		added: isAdded,
		"team-disabled": isClosed,
		"hide-favourite": isGuest,
		// A finger scrolls.
		"(kv-drag)":
			!screen.isDevice && ((event) => table.dragPlayer(event, membership)),
		"(kv-end)": !screen.isDevice && ((event) => table.destroyDragPlayer(event)),
	});
}

function rows(table: PlayerTable, players: readonly Candidate[]): VNode {
	const { entrance, size = 0 } = table;
	// Pages count from zero: page 2 with a size of 20 shows the players from index 40 up to 59, or
	// fewer at the end.
	const start = table.page(0, players) * size;
	const page = players.slice(start, start + size);
	// This must come before the rows are drawn, since they read their keys here. If A, B and C had
	// seats 0, 1 and 2 and the page now shows B, C and D, then D gets seat 0.
	table.seats = seats(
		page.map(({ membership }) => membership),
		table.seats,
	);
	// Only one row can be reached by Tab: the one focused last, or the first if that one isn't on
	// this page.
	const first =
		page.find(({ membership }) => membership === entrance) ?? page[0];
	const isGuest = !signedIn();
	const closed = table.closedPositions(page);
	return $(
		"i-scroll",
		{
			class: { pages: players.length > size },
			style: { "--_size": size },
			role: "rowgroup",
			disabled: screen.isLow || (!screen.isMobile && !screen.isTabletPortrait),
			"(keydown)": (event) => table.onKey(event),
			"(focusin)": ({ target }) => {
				table.entrance = (target as TeamMembership).player;
				// The tabindex is worked out while drawing, so it moves to the focused row only
				// now.
				table.render();
			},
		},
		page.map((player) =>
			row(table, player, {
				isEntrance: player === first,
				isFull: table.disabled || closed.has(player.membership.position),
				isGuest,
			}),
		),
	);
}

/** How many the filter hides, and the way back to them. */
const hidden = (table: PlayerTable, count: number): VNode =>
	$("div", { class: "filtered" }, [
		$("span", { role: "status" }, [
			`${table.t("filtered")}: `,
			$("b", {}, [count]),
		]),
		$(
			"kv-button",
			{
				class: "small",
				bordered: true,
				"(click)": () => table.resetFilter(),
			},
			[table.t("clear_all")],
		),
	]);

const failure = (table: PlayerTable): VNode =>
	loadFailure(table, () => table.loadPlayers(), "@failure.unknown");

function nobody({ position, t }: PlayerTable, isFiltered: boolean): VNode {
	// If the filter hides players, an empty list of starred ones doesn't mean that none are
	// starred, so the general message is shown.
	const isStarred = position === STARRED && !isFiltered;
	return $("div", { class: "empty" }, [
		$("kv-icon", {
			class: "large",
			name: isStarred ? "ui--rate" : "ui--search",
		}),
		t(isStarred ? "starred_info" : "nobody"),
	]);
}

export default (table: PlayerTable) => {
	const { players, realTeamMemberships, size, state } = table;
	const count = table.filteredCount(players);
	// While players are still loading, neither the failure nor the empty message appears.
	return [
		$("style", {}, [css]),
		count > 0 && hidden(table, count),
		$("div", { role: "grid" }, [
			head(table),
			players.length > 0 && rows(table, players),
		]),
		!realTeamMemberships && state === "failed" && failure(table),
		realTeamMemberships && !players.length && nobody(table, count > 0),
		$("kv-pagination", {
			border: "top",
			display: 4,
			current: table.page(0, players),
			size,
			total: players.length,
			"(currentChanged)": ({ current }) => table.setPage(current),
		}),
	];
};
