/*
 * Answers one call with the match books of the round that the match KNOWN belongs to, reshaped for
 * a reader who gets team names instead of team ids.
 */
import { part } from "../frame/part";
import { matchBook } from "./bookmaking";
import { oddsIn } from "./markets";
import { KNOWN } from "./sample-books";

export default part({
	api: "game",
	path: "proxy_odds",
	calls: {
		/** What a partner offers: he knows teams by their names alone. */
		"GET hollix"({ world }) {
			const { game } = world;
			const { seasonId, gameweek } = game.realMatches.need(KNOWN);
			const matches = game.realMatches
				.where("seasonId", seasonId)
				.filter((match) => match.gameweek === gameweek);
			// Prices lose two percent and are rounded to hundredths, so 2.1 becomes 2.06; an
			// outcome without a known team, such as a draw, has an empty name.
			const proxyBooks = matches.map((match) => ({
				uid: `p${match.id}`,
				game: "match",
				event: "goals",
				proxyOdds: oddsIn(world, matchBook(world, match)).map(
					([{ odds, row }, { realTeamId, draw }], index) => ({
						uid: `p${match.id}-${index}`,
						teamName: game.realTeams.get(realTeamId)?.name ?? "",
						value: null,
						over: null,
						draw: Boolean(draw),
						odds: Math.round(odds * 98) / 100,
						row,
					}),
				),
			}));
			return { proxyBooks };
		},
	},
});
