import type { GameType } from "../../kelvane-rules";
import { DAY, HOUR } from "../frame/clock";
import { part } from "../frame/part";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";
import { candidates, costOf, tenths } from "./candidates";
import { draft } from "./drafts";
import { recount, seat } from "./entering";
import type { FantasyTeam } from "./fantasy-teams";
import { isForecast } from "./forecasts";
import { sportOf } from "./game-types";
import { picksFrom, type TeamState } from "./line-ups";
import { collect, type MatchCollection } from "./match-collections";
import { tournamentWith } from "./offering";
import { ownSeason, type Wanted } from "./own-season";
import { forecast, furnish } from "./sample-forecasts";
import { play } from "./sample-tournaments";
import { invitation, type Tournament } from "./tournaments";

/** An entry with a line-up of its own. */
interface Team {
	/** That of somebody one can sign in as, or any other. */
	name: string;
	/** The entry's number, up to 1000. */
	id?: number;
	/** Without one he gets any. */
	lineUp?: TeamState;
	/** Cash left over; else what the budget leaves. */
	funds?: number;
	/** What he paid where it was another price than today's: {real player id: millions}. */
	paid?: Record<number, number>;
}

export interface Wish {
	sport?: GameType;
	/** Seconds. */
	startsIn?: number;
	/** {round: seconds until it starts}, for players of one's own; it lasts as long as a match. */
	rounds?: Record<number, number>;
	/** The only ones that can be picked. */
	players?: Wanted[];
	offers?: (Partial<Tournament> & { isPrivate?: boolean })[];
	/** The entries in each tournament; a name alone gets any line-up. */
	teams?: (string | Team)[];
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

/** Enters somebody in the first round, whatever he has in his wallet. */
function enter(
	world: World,
	tournament: Tournament,
	wanted: string | Team,
): FantasyTeam {
	const { game, clock } = world;
	const {
		id,
		name,
		lineUp,
		funds,
		paid = {},
	} = typeof wanted === "string" ? { name: wanted } : wanted;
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
	if (isForecast(tournament)) return forecast(world, tournament, user, id);
	const { gameweeks } = game.matchCollections.need(
		tournament.matchCollectionId,
	);
	const [round = 1] = gameweeks;
	const players = candidates(world, tournament, round);
	const random = world.random(`${tournament.id} ${name}`);
	const picks = lineUp
		? picksFrom(lineUp, players)
		: (draft(tournament, players, random) ?? []);
	for (const pick of picks) {
		const price = paid[pick.realPlayerId];
		const now = game.seasonPrices.get(pick.$priceId);
		if (!price || !now) continue;
		const { id: _, ...rest } = now;
		const createdAt = clock.time(-40 * DAY);
		const before = { ...rest, price, createdAt };
		pick.$priceId = game.seasonPrices.add(before).id;
	}
	const left = tenths(tournament.budget - costOf(picks, players));
	const entry = { id, picks, funds: funds ?? left };
	return seat(world, tournament, user, round, entry).fantasyTeam;
}

/** Lets tests and people arrange the lobby that they need. */
export default part({
	controls: {
		"POST tournaments": (world, body) => {
			const { sport = "cricket", startsIn = 86_400, players } = body as Wish;
			const { rounds = { 1: startsIn } } = body as Wish;
			const { offers = [{}], teams = [] } = body as Wish;
			const game = sportOf(sport);
			const collection = players
				? collect(world, ownSeason(world, game, players, rounds))
				: soon(world, game, startsIn);
			return offers.map(({ isPrivate, ...offer }) => {
				const tournament = world.game.tournaments.add({
					...tournamentWith(collection, { gameType: sport, ...offer }),
					$private: isPrivate,
				});
				furnish(world, tournament);
				const entries = teams.map((team) => enter(world, tournament, team));
				recount(world, tournament);
				play(world, tournament);
				return {
					...tournament,
					token: isPrivate ? invitation(tournament) : null,
					teamIds: entries.map((entry) => entry.id),
				};
			});
		},
		"DELETE tournaments": ({ game }) => {
			for (const rows of [
				game.tournaments,
				game.tournamentTickets,
				game.wildcards,
				game.predictionRules,
				game.questions,
				game.choices,
				game.predictions,
				game.answers,
				game.pickemCollections,
				game.pickemChoices,
				game.fantasyTeams,
				game.gameweeks,
				game.gameweekTransfers,
				game.gameweekSubstitutions,
				game.wildcardActivations,
				game.fantasyPlayerCollections,
				game.chatRooms,
				game.chatMessages,
			]) {
				rows.empty();
			}
			return {};
		},
	},
});
