import { $ } from "../../lib/template";
import { rounds } from "./rounds";
import css from "./style.css?inline";
import type { TournamentMatches } from "./tournament-matches";

export default (matches: TournamentMatches) => {
	const { round, tournament } = matches;
	return [
		$("style", {}, [css]),
		tournament &&
			rounds({
				tournament,
				round,
				choose: (chosen) => {
					matches.round = chosen;
				},
				// The first load tells which round there is to begin with.
				loaded: (data) => {
					matches.round ??= data?.round;
				},
			}),
	];
};
