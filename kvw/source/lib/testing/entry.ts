/*
 * Builds the records behind a fantasy entry in its second round, then fills its line-up player by
 * player. `entry` makes the tournament, team, collection and round; `pick` takes that round and
 * adds a new player to its collection, with his club, membership and price in the tournament's
 * first season. Both take ids from one counter.
 */
import type { SportName } from "../../../../kelvane-rules";
import "../../models";
import {
	FantasyPlayer,
	FantasyPlayerCollection,
	FantasyTeam,
	Gameweek,
	RealPlayer,
	RealTeam,
	RealTeamMembership,
	SeasonPrice,
} from "../../models";
import { tournament } from "./tournament";

let ids = 70_000;

interface Setting {
	sport?: SportName;
	rounds?: number[];
	/** Fields of the tournament. */
	[field: string]: unknown;
}

/** An entry's second round, without players. The tournament runs; a transfer is free, others cost 4. */
export function entry({
	sport = "football",
	rounds = [1, 2, 3],
	...fields
}: Setting = {}): Gameweek {
	// Given fields come last and replace these defaults, but the collection below keeps its single
	// captain whatever `captains` is passed.
	const contest = tournament(
		{
			status: "in_progress",
			captains: 1,
			maxPlayersPerTeam: 0,
			maxTransfersPerGameweek: 1,
			transferPenalty: 4,
			...fields,
		},
		{ leagues: [`${sport} league`], sport, rounds, startsIn: -200 },
	);
	const id = ids++;
	return Gameweek.create({
		id,
		gameweek: 2,
		initialRound: 1,
		initialPrices: {},
		tournamentId: contest.id,
		fantasyTeamId: FantasyTeam.create({ id, tournamentId: contest.id }).id,
		fantasyPlayerCollectionId: FantasyPlayerCollection.create({
			id,
			gameType: contest.gameType,
			captains: 1,
		}).id,
	});
}

interface Player {
	name?: string;
	firstName?: string;
	club?: string;
	position?: string;
	/** In millions: today's, and what the team has paid if that was another. */
	price?: number;
	paid?: number;
	benchPosition?: string;
	captaincy?: string;
}

/**
 * Clubs are looked up by name, so players picked for the same club share one team record. A number
 * is used up even when the club is known.
 */
function clubNamed(name: string): RealTeam {
	const known = RealTeam.all.find((team) => team.name === name);
	const id = ids++;
	return known ?? RealTeam.create({ id, uid: `${id}`, name, shirtId: id });
}

/** Picks a player of his own for the line-up of a round. */
export function pick(
	gameweek: Gameweek,
	{
		name = "Marín",
		firstName = "José",
		club = "Wexham Rovers",
		position = "defender",
		price = 8,
		paid,
		benchPosition = "field",
		captaincy = "non_captain",
	}: Player = {},
): FantasyPlayer {
	const realPlayerId = ids++;
	const { id: realTeamId } = clubNamed(club);
	const [seasonId] = gameweek.tournament?.matchCollection?.seasonIds ?? [];
	// The player's number is also the id of his membership and of his price.
	const shared = { id: realPlayerId, realPlayerId, realTeamId, seasonId };
	RealPlayer.create({ id: realPlayerId, firstName, lastName: name });
	RealTeamMembership.create({ ...shared, position });
	SeasonPrice.create({ ...shared, price, active: true });
	// The price paid is kept on the round under the player's id, in a new object that retains the
	// earlier ones. Zero counts as not given.
	if (paid)
		gameweek.initialPrices = {
			...gameweek.initialPrices,
			[realPlayerId]: paid,
		};
	return FantasyPlayer.create({
		id: ids++,
		fantasyPlayerCollectionId: gameweek.fantasyPlayerCollectionId,
		realPlayerId,
		realTeamId,
		position,
		benchPosition,
		captaincy,
	});
}
