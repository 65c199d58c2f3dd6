import { $, type Child } from "../../lib/template";
import type { Tournament } from "../../models/tournament";

interface Choice {
	tournament: Tournament;
	round: number | undefined;
	/** How many rounds it takes for a choice to be offered. */
	least?: number;
	choose(round: number | undefined): void;
	/** Called with what the fixture list has loaded. */
	loaded?(data: { round?: number } | undefined): void;
}

/** The rounds of a tournament to choose from, and the matches of the chosen one. */
export function rounds(choice: Choice): Child[] {
	const { least = 2, loaded, round, tournament } = choice;
	const { currentGameweek, gameweeks = [] } = tournament;
	return [
		gameweeks.length >= least &&
			$("kv-gameweeks", {
				tournament,
				gameweeks: JSON.stringify(gameweeks),
				"current-gameweek": currentGameweek,
				gameweek: round ?? currentGameweek,
				"gameweek-size": "xs",
				"(gameweekChanged)": ({ gameweek }) => choice.choose(gameweek),
			}),
		$("kv-fixtures", {
			tournament,
			round,
			"(load)": ({ detail }) => loaded?.(detail),
		}),
	];
}
