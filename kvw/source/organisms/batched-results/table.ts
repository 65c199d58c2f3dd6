/*
 * Draws a heat as a table whose header and rows both follow the column list of the heat's current
 * status, so they stay aligned when the heat starts. `content` chooses what a cell holds: a
 * person, points, or a plain value. Clicks go back to the heat, which sorts, opens a profile or
 * shows a dialog.
 */
import { $, type Child, type VNode } from "../../lib/template";
import { kebabCase, snakeCase } from "../../lib/util";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import type { BatchedResults } from "./batched-results";
import { type Column, columns, earnings, names, valueIn } from "./columns";
import { earned } from "./earned";
import type { RaceDay, Role } from "./race-day";

function head(heat: BatchedResults, column: Column): VNode {
	const { order, t } = heat;
	// One key serves two texts: `totalPoints` becomes `total_points` for the title and
	// `short.total_points` for the button.
	const key = snakeCase(column);
	const isSorted = column === order.sortBy;
	// The arrow and `aria-sort` come from the same flag and have to change together: reversed is
	// "up" and "descending".
	const way = order.reverse ? "up" : "down";
	return $(
		"kv-col",
		{
			key: column,
			class: [kebabCase(column), { sorted: isSorted }],
			role: "columnheader",
			title: t(key),
			"aria-sort": isSorted && (order.reverse ? "descending" : "ascending"),
		},
		[
			$(
				"button",
				{
					class: "plain",
					type: "button",
					"(click)": () => heat.setSort(column),
				},
				[
					t(`short.${key}`),
					$("kv-icon", {
						name: isSorted ? `ui--table_sorted_${way}` : "ui--table_sort",
					}),
				],
			),
		],
	);
}

/** A name leads to the profile of those who can be picked for teams. */
function person(
	heat: BatchedResults,
	day: RaceDay,
	horse: RealPlayerMatchStat,
	role: Role,
): Child {
	const player = day.playerOf(horse, role);
	const icon = $("kv-icon", {
		class: { role: true, unpriced: !player?.isPriced },
		name: `uic--${role}`,
	});
	// Also taken when the player is unknown: the icon stays, with no name and no button. Past this
	// line there is a player to open.
	if (!player?.isPriced)
		return [icon, $("span", { class: "who" }, [player?.name])];
	return [
		icon,
		$(
			"button",
			{
				class: "plain who priced",
				type: "button",
				"(click)": () => heat.openProfile(player),
			},
			[$("kv-icon", { name: "ui--original-info" }), player.name],
		),
	];
}

function points(
	heat: BatchedResults,
	day: RaceDay,
	horse: RealPlayerMatchStat,
	column: Column,
	role: Role,
): Child {
	const bubble = earned(heat, day, horse, column);
	// The button depends on the entry of whoever earns the points, not on the horse's. A rider can
	// have one where the horse has none.
	if (!day.entryOf(horse, role)?.isPriced) return bubble;
	return $(
		"button",
		{
			class: "plain",
			type: "button",
			"(click)": () => heat.showMatch(day, horse, role),
		},
		[bubble],
	);
}

function content(
	heat: BatchedResults,
	day: RaceDay,
	horse: RealPlayerMatchStat,
	column: Column,
): Child {
	// Names and earnings come first, since they need more than their bare value. What is left is
	// shown as `valueIn` gives it.
	const named = names[column];
	if (named) return person(heat, day, horse, named);
	const earning = earnings[column];
	if (earning) return points(heat, day, horse, column, earning);
	if (column === "position" && !horse.isPriced) return undefined;
	return valueIn(day, horse, column, heat.t);
}

const row = (
	heat: BatchedResults,
	day: RaceDay,
	horse: RealPlayerMatchStat,
): VNode =>
	$(
		"kv-row",
		{ key: horse, class: heat.status, role: "row" },
		columns[heat.status].map((column) =>
			$(
				"kv-col",
				{
					key: column,
					class: [
						kebabCase(column),
						{
							top: column === "rank" && isOnPodium(horse),
							// These say by themselves what they are.
							"hide-label": names[column] || earnings[column],
						},
					],
					role: "cell",
					header: heat.t(snakeCase(column)),
				},
				[content(heat, day, horse, column)],
			),
		),
	);

/**
 * A missing rank becomes NaN, which fails both comparisons, so unplaced horses are never marked.
 */
const isOnPodium = ({ stats }: RealPlayerMatchStat) =>
	!stats.disqualified && Number(stats.rank) >= 1 && Number(stats.rank) <= 3;

/** The horses of a heat, with whoever trains and rides them. */
export const table = (heat: BatchedResults, day: RaceDay): VNode =>
	$(
		"kv-table",
		{ role: "table", "aria-label": heat.t("batch", { batch: heat.batch }) },
		[
			$(
				"header",
				{ role: "row" },
				columns[heat.status].map((column) => head(heat, column)),
			),
			heat.horsesOf(day).map((horse) => row(heat, day, horse)),
		],
	);
