/*
 * Builds the pick list beside the field: a warning, a header, the filter, the tabs and, once there
 * is a line-up to pick for, the player table. Tabs and filter don't touch the table themselves.
 * They call the builder, whose `showPosition` and `filter` the table is given when it is built
 * again. The table's own events go back to the builder in the same way, so the builder holds the
 * state that these parts share.
 */
import { $, type VNode } from "../../../lib/template";
import screen from "../../../services/page/screen";
import { STARRED } from "../../player-table/filter";
import type { TeamCreation } from "../team-creation";
import { budget, count, figure, warning } from "./figures";

/** What the list hides on a phone, and the way back to it. */
const header = (builder: TeamCreation): VNode =>
	$("header", {}, [
		figure("players", builder.t("selected_players"), count(builder)),
		figure("budget", builder.t("remaning_budget"), budget(builder)),
		$(
			"button",
			{
				class: "plain close",
				type: "button",
				"aria-label": builder.t("@modal.close"),
				"(click)": () => builder.togglePlayerList(),
			},
			[$("kv-icon", { name: "ui--cross" })],
		),
	]);

/**
 * One tab for each position, and a last one that serves two purposes: favourites, or the search
 * while a name is being looked for.
 */
function tabs(builder: TeamCreation): VNode {
	// `nameFilter` is the length of the name or false, so an empty name leaves the star. "Ann"
	// gives 3, and the last tab shows the magnifier and its label instead.
	const { nameFilter, positions, showPosition, t, tournament } = builder;
	return $(
		"kv-tabs",
		{
			class: "player-table-tabs",
			"bottom-bordered": true,
			direction: "row",
		},
		[
			positions.map((position) =>
				$(
					"kv-tab",
					{
						key: position,
						class: position,
						active: position === showPosition,
						title: t(tournament?.positionKey(position, "long") ?? ""),
						"(click)": () => builder.setPositionTab(position),
					},
					[t(tournament?.positionKey(position, "short") ?? "")],
				),
			),
			$(
				"kv-tab",
				{
					key: STARRED,
					class: STARRED,
					active: showPosition === STARRED,
					"aria-label": t(nameFilter ? "@player_filter.search" : "favourites"),
					"(click)": () => builder.showStarred(),
				},
				[$("kv-icon", { name: nameFilter ? "ui--search" : "ui--rate" })],
			),
		],
	);
}

/**
 * Called only where a line-up exists. The round may still be absent, and then `budget` and `round`
 * are undefined.
 */
function table(builder: TeamCreation): VNode {
	// The line-up decides whether the shown position is full, which disables the table for it.
	const { fantasyPlayerCollection: collection, gameweek } = builder;
	const { showPosition: position, tournament } = builder;
	return $("kv-player-table", {
		expanded: true,
		gameweek,
		tournament,
		disabled: collection?.hasEnoughPosition(position),
		position,
		budget: gameweek?.budget,
		round: gameweek?.gameweek,
		filter: builder.filter,
		"sort-by": "price",
		context: builder.context,
		size: builder.playerTableSize,
		collection,
		"status-fallback": builder.statusFallback,
		"[index]": builder.playerTablePage,
		"(toggle:real-team-membership)": (event) => builder.togglePlayer(event),
		"(show:real-player)": (event) => builder.showPlayerInfo(event),
		"(load)": (event) => builder.updateRealTeamMemberships(event),
		"(reset:filter)": () => builder.resetFilter(),
		"(indexChanged)": ({ index }) => {
			// The setter renders the builder, so the new page comes back to the table as
			// `[index]`. Writing the page past the setter would leave the table with the old one.
			builder.playerTablePage = index;
		},
	});
}

/** Who can be picked: a column, or on phones a sheet that slides over the page. */
export const players = (builder: TeamCreation): VNode =>
	$(
		"section",
		{
			class: [
				"player-list",
				{
					open: builder.showPlayerList,
					// A phone that is turned meanwhile keeps it.
					sheet: screen.isMobile || builder.showPlayerList,
				},
			],
			tabindex: builder.showPlayerList && -1,
		},
		[
			warning(builder, { class: "warning-message" }),
			header(builder),
			$("div", { class: "player-filter" }, [
				$("kv-player-filter", {
					tournament: builder.tournament,
					"(change:filter)": ({ filter }) => builder.setFilter(filter),
				}),
			]),
			tabs(builder),
			builder.fantasyPlayerCollection &&
				$(
					"div",
					{
						class: ["player-tables", builder.showPosition],
						// Whoever is dropped on the list again is not meant for the field.
						"(kv-drop)": (event: Event) => event.stopPropagation(),
					},
					[$("kv-loading", {}, [table(builder)])],
				),
		],
	);
