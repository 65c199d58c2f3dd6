/*
 * Draws a match's players as a heading followed by one accordion each, in the order that the
 * table's `playersOf` gives. An accordion that opens or closes reports it through `setOpen`, which
 * changes the table's set of open ids and renders again, so the next drawing finds the new state
 * there.
 */
import { $, type Child, type VNode } from "../../lib/template";
import type { RealMatch } from "../../models/real-match";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import type { PlayerStatsTable } from "./player-stats-table";

function accordion(
	table: PlayerStatsTable,
	record: RealPlayerMatchStat,
): VNode {
	const { opened, season, t } = table;
	// Openness is kept by id on the table and not in the accordion; `attached` empties the set.
	const isOpen = opened.has(record.id);
	const icon = record.realTeam?.icon;
	const name = record.realPlayer?.fullName;
	const position = record.position && t(record.positionKey());
	// False instead of a number for a golfer who is not priced; in other sports `isInGame` holds
	// for everybody.
	const total = table.isInGame(record) && record.totalPoints;
	const values = [isOpen, season, icon, name, position, total];
	return table.accordions.of(record, values, () =>
		$(
			"kv-accordion",
			{
				key: record,
				open: isOpen,
				"(openChanged)": ({ open }) => table.setOpen(record, open),
			},
			[
				$("div", { slot: "header", class: "row" }, [
					icon && $("img", { src: icon, alt: "" }),
					$("span", { class: "name" }, [name]),
					position && $("kv-bubble", { subtle: true }, [position]),
					$("span", { class: "figure" }, [total]),
					$("kv-icon", { name: "ui--expand", class: { open: isOpen } }),
				]),
				// A closed one holds nothing that would follow the match.
				isOpen &&
					$("kv-player-stats", {
						season,
						stats: record,
						"show-match-status": true,
					}),
			],
		),
	);
}

/** The players as accordions, where there is no room for columns. */
export const accordions = (
	table: PlayerStatsTable,
	match: RealMatch,
	title: string,
): Child => [
	$("h3", { class: "section-title" }, [title]),
	table.playersOf(match).map((record) => accordion(table, record)),
];
