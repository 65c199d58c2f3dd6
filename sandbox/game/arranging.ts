import type { GameType } from "../../kelvane-rules";
import { HOUR } from "../frame/clock";
import { part } from "../frame/part";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";
import { candidates, costOf, tenths } from "./candidates";
import { draft } from "./drafts";
import { recount, seat } from "./entering";
import { collect, type MatchCollection } from "./match-collections";
import { tournamentWith } from "./offering";
import type { Tournament } from "./tournaments";

interface Wish {
	sport?: GameType;
	/** Seconds. */
	startsIn?: number;
	offers?: Partial<Tournament>[];
	/** Names of the entries in each tournament. */
	teams?: string[];
}

/** The sport's next matches, as if they began when the test wants. */
function soon(world: World, sport: string, startsIn: number): MatchCollection {
	const { game, clock } = world;
	const league = game.leagues.find((one) => one.gameType === sport);
	const season = game.seasons.find((one) => one.leagueId === league?.id);
	const matches = game.realMatches
		.where("seasonId", season?.id ?? 0)
		.filter((match) => match.status === "pending");
	const round = Math.min(...matches.map((match) => match.gameweek));
	const next = matches.filter((match) => match.gameweek === round);
	if (!next.length) refuse(`no matches of ${sport}`);
	const collection = collect(world, next, { fullRound: true });
	const startTime = clock.time(startsIn * 1000);
	const endTime = clock.time(startsIn * 1000 + 4 * HOUR);
	return Object.assign(collection, {
		startTime,
		endTime,
		startTimes: { [round]: startTime },
		endTimes: { [round]: endTime },
	});
}

/** Lets tests and people arrange the lobby that they need. */
export default part({
	controls: {
		"POST tournaments": (world, body) => {
			const { sport = "cricket", startsIn = 86_400 } = body as Wish;
			const { offers = [{}], teams = [] } = body as Wish;
			const { game } = world;
			const collection = soon(world, sport, startsIn);
			const [round = 1] = collection.gameweeks;
			return offers.map((offer) => {
				const tournament = game.tournaments.add(
					tournamentWith(collection, { gameType: sport, ...offer }),
				);
				const players = candidates(world, tournament, round);
				const random = world.random(`${tournament.id}`);
				for (const name of teams) {
					const picks = draft(tournament, players, random) ?? [];
					const user =
						game.users.find((one) => one.name === name) ??
						game.users.add({
							uid: 1_000_000 + game.users.nextId,
							name,
							role: "user",
							whiteLabelId: 1,
							subscribed: false,
							mutedUntil: null,
						});
					const funds = tenths(tournament.budget - costOf(picks, players));
					seat(world, tournament, user, round, { picks, funds });
				}
				recount(world, tournament);
				return tournament;
			});
		},
		"DELETE tournaments": ({ game }) => {
			for (const rows of [
				game.tournaments,
				game.tournamentTickets,
				game.wildcards,
				game.predictionRules,
				game.fantasyTeams,
				game.gameweeks,
				game.fantasyPlayerCollections,
			]) {
				rows.clear();
			}
			return {};
		},
	},
});
