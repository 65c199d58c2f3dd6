/*
 * Wraps the line of a match in an accordion that holds the player's statistics. The sport picks
 * stageLine or matchLine for the header. The accordion reports its state to setOpen(), which
 * renders again and so adds or removes the content.
 */
import { $ } from "../../lib/template";
import { sportRelevancy } from "../../services/sport-relevancy";
import { matchLine } from "./match-line";
import type { PlayerMatch } from "./player-match";
import { stageLine } from "./stage-line";
import css from "./style.css?inline";

export default (row: PlayerMatch) => {
	const { isOpen, match, membership, record } = row;
	const style = $("style", {}, [css]);
	// Both lines read from match and membership without a check of their own.
	if (!match || !membership) return [style];
	const { sport } = match;
	const line = sportRelevancy(sport).hasStages ? stageLine : matchLine;
	return [
		style,
		$(
			"kv-accordion",
			{
				open: isOpen,
				"(openChanged)": ({ open }) => row.setOpen(open),
			},
			[
				$(
					"div",
					{ slot: "header", class: ["player-match", "columns", sport] },
					line(row, match, membership),
				),
				// A closed one holds nothing that would follow the match.
				isOpen &&
					record &&
					$("kv-player-stats", { season: match.season, stats: record }),
			],
		),
	];
};
