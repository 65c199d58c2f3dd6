import { nonDuelSports, type SportName } from "../../kelvane-rules";
import { DAY } from "../frame/clock";
import type { Row } from "../frame/records";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";
import { endOf } from "./match-collections";

type Match = Row<"game", "realMatches">;
type Member = Row<"game", "realTeamMemberships">;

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
	/** In rounds that have begun, times the sport's factor: {round: points}. Else he has not played. */
	scores?: Record<number, number>;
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
 * from now it starts. Gives the season's matches.
 */
export function ownSeason(
	world: World,
	sport: SportName,
	players: Wanted[],
	rounds: Record<number, number>,
): Match[] {
	const { game, clock } = world;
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
			$rounds: {},
		});
		game.seasonPrices.add({ ...price, createdAt });
		for (const gameweek of numbers) {
			game.gameweekPrices.add({ ...price, gameweek });
		}
	}

	const matches = numbers.flatMap((gameweek) => {
		const startsIn = Number(rounds[gameweek]) * 1000;
		return pairs(sport, clubs).map((realTeamIds) => {
			const match = game.realMatches.add({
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
			});
			if (startsIn > 0 || endOf(world, match) < clock.now()) return match;
			const { startTime: timerReference } = match;
			return Object.assign(match, {
				status: "live",
				period: 1,
				timerReference,
			});
		});
	});
	score(world, matches, players);
	return matches;
}

/** Writes down what players have done in the rounds that have begun. */
function score({ game }: World, matches: Match[], players: Wanted[]): void {
	const [{ seasonId = 0 } = {}] = matches;
	const members = game.realTeamMemberships.where("seasonId", seasonId);
	for (const [index, { scores = {} }] of players.entries()) {
		const { realPlayerId, realTeamId, position } = members[index] as Member;
		for (const match of matches) {
			const totalPoints = scores[match.gameweek];
			if (totalPoints === undefined || match.status === "pending") continue;
			if (!match.realTeamIds.includes(realTeamId)) continue;
			const isOn = match.status === "live";
			game.realPlayerMatchStats.add({
				realPlayerId,
				realMatchId: match.id,
				realTeamId,
				seasonId,
				position,
				lineup: "confirmed",
				status: isOn ? "playing" : "finished",
				minutesPlayed: isOn ? 45 : 90,
				fullTeam: 0,
				totalPoints,
				stats: {},
			});
		}
	}
}
