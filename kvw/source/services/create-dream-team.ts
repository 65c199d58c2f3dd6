import { sum } from "../lib/util";
import type { DreamTeamPlayer } from "../models/dream-team-player";
import { FantasyPlayerCollection } from "../models/fantasy-player-collection";
import { FantasyTeam } from "../models/fantasy-team";
import { Gameweek } from "../models/gameweek";
import type { MatchCollection } from "../models/match-collection";
import { exact, round } from "../models/rounding";
import { Tournament } from "../models/tournament";

/** The best line-up of a round, as an entry that nobody has made: so the field can show it. */
export interface DreamTeam {
	readonly collection: FantasyPlayerCollection;
	readonly tournament: Tournament;
	readonly team: FantasyTeam;
	readonly gameweek: Gameweek;
	/** Those whom the formation has room for. */
	readonly dreamTeam: readonly DreamTeamPlayer[];
	readonly totalScore: number;
	/** In millions, with one decimal. */
	readonly totalCost: string;
}

function build(
	matchCollection: MatchCollection,
	gameType: string,
	players: readonly DreamTeamPlayer[],
): DreamTeam {
	const terms = {
		gameType,
		substitutes: 0,
		goalkeeperSubstitutes: 0,
		captains: 0,
	};
	const collection = FantasyPlayerCollection.create(terms);
	for (const player of players) collection.add(player);

	const tournament = Tournament.create({
		...terms,
		matchCollection,
		// Where riders have no positions, the field draws as many places.
		maxPlayersPerTeam: collection.maxPlayers.total,
	});
	const team = FantasyTeam.create({ tournament });
	const gameweek = Gameweek.create({
		fantasyPlayerCollection: collection,
		fantasyTeam: team,
		tournament,
		// Of a whole season's collection, the best of its last round are told.
		gameweek: matchCollection.endedGameweek ?? matchCollection.gameweeks?.[0],
	});

	const dreamTeam = collection.fantasyPlayers.flatMap(
		({ realPlayerId }) =>
			players.find((player) => player.realPlayerId === realPlayerId) ?? [],
	);
	return {
		collection,
		tournament,
		team,
		gameweek,
		dreamTeam,
		totalScore: exact(sum(dreamTeam, "form")),
		totalCost: round(sum(dreamTeam, "price"), 1).toFixed(1),
	};
}

/** Loads the best line-up of a round. Nothing comes when that fails; the console tells why. */
export default async function createDreamTeam(
	matchCollection: MatchCollection,
	gameType: string,
): Promise<DreamTeam | undefined> {
	try {
		const { dreamTeamPlayers } = await matchCollection.load("dream_team");
		if (!dreamTeamPlayers) throw new Error("No dream team in the answer");
		return build(matchCollection, gameType, dreamTeamPlayers);
	} catch (error) {
		console.error((error as Error | undefined)?.message ?? error);
		return undefined;
	}
}
