import { nonDuelSports, type SportName } from "../../kelvane-rules";
import { DAY } from "../frame/clock";
import type { Row } from "../frame/records";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";

type Match = Row<"game", "realMatches">;

/** A player as a test wants him. */
export interface Wanted {
	/** Also that of somebody who plays elsewhere. */
	id?: number;
	/** "José Marín"; else his position and number. */
	name?: string;
	position: string;
	/** The league's first, second … club; else they take turns. */
	club?: number;
	/** Millions. */
	price: number;
	/** In the season so far, times the sport's factor. */
	points?: number;
}

/** Who plays whom in a round: each club the next one, or all together. */
function pairs(sport: SportName, clubs: number[]): number[][] {
	if (nonDuelSports.includes(sport)) return [clubs];
	return clubs.flatMap((_, index) =>
		index % 2 ? [] : [clubs.slice(index, index + 2)],
	);
}

/**
 * A season for one test, with these players alone. `rounds` says for each round how many seconds
 * from now it starts; one that has begun is over. Gives the season's matches.
 */
export function ownSeason(
	{ game, clock }: World,
	sport: SportName,
	players: Wanted[],
	rounds: Record<number, number>,
): Match[] {
	const league = game.leagues.find((one) => one.gameType === sport);
	const model = game.seasons.find((one) => one.leagueId === league?.id);
	if (!model) return refuse(`no season of ${sport}`);
	const clubs = game.seasonParticipations
		.where("seasonId", model.id)
		.map((one) => one.realTeamId);
	const numbers = Object.keys(rounds).map(Number);
	const { id: seasonId } = game.seasons.add({
		leagueId: model.leagueId,
		season: model.season,
		firstRound: Math.min(...numbers),
		finalRound: Math.max(...numbers),
		lastRound: numbers.findLast((round) => Number(rounds[round]) < 0) ?? null,
		nextRound: numbers.find((round) => Number(rounds[round]) > 0) ?? null,
		lastMatchId: null,
		nextMatchId: null,
		lastMatchStart: null,
		lastMatchEnd: null,
		iconId: model.iconId,
	});

	const createdAt = clock.time(-30 * DAY);
	for (const [index, one] of players.entries()) {
		const { position, club = (index % clubs.length) + 1, points = 0 } = one;
		const realPlayerId = one.id ?? game.realPlayers.nextId;
		const [firstName = "", ...names] = (
			one.name ?? `${position} ${realPlayerId}`
		).split(" ");
		const name = {
			firstName,
			lastName: names.join(" "),
			customName: undefined,
		};
		const known = game.realPlayers.get(realPlayerId);
		if (known) game.realPlayers.patch(known, name);
		else game.realPlayers.add({ id: realPlayerId, ...name });
		const realTeamId = clubs[club - 1] ?? refuse(`no club ${club}`);
		const place = { realPlayerId, realTeamId, seasonId };
		const price = { ...place, price: one.price, active: true };
		game.realTeamMemberships.add({
			...place,
			position,
			status: "available",
			form: 0,
			totalPoints: points,
			sum: points,
			pointsPerGame: points,
			minutesPerPoint: 0,
			selectedBy: 0,
			$minutes: 0,
			$rounds: new Map(),
		});
		game.seasonPrices.add({ ...price, createdAt });
		for (const gameweek of numbers) {
			game.gameweekPrices.add({ ...price, gameweek });
		}
	}

	return numbers.flatMap((gameweek) => {
		const startsIn = Number(rounds[gameweek]) * 1000;
		return pairs(sport, clubs).map((realTeamIds) =>
			game.realMatches.add({
				seasonId,
				realTeamIds,
				status: startsIn > 0 ? "pending" : "confirmed",
				startTime: clock.time(startsIn),
				updatedAt: createdAt,
				gameweek,
				score: startsIn > 0 ? undefined : [0, 0],
				winningTeamId: null,
				timerReference: null,
				matchTypeEnum: 0,
				details: {},
			}),
		);
	});
}
