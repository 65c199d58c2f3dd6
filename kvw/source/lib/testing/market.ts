/*
 * Builds a football tournament full of players to choose from, and an empty line-up to put them
 * in. Clubs come first, then their matches in round 8, then the squads with prices, and last the
 * expected line-ups, which need both matches and players. Everything that varies is computed from
 * a player's place in the whole list, so a market of the same size has the same values each time,
 * apart from ids.
 */
import {
	FantasyPlayerCollection,
	Gameweek,
	MatchInCollection,
	RealMatch,
	RealPlayer,
	RealPlayerMatchStat,
	RealTeam,
	RealTeamMembership,
	SeasonPrice,
} from "../../models";
import type { Tournament } from "../../models/tournament";
import { tournament } from "./tournament";

let ids = 500_000;

const firstNames = [
	"Jonas",
	"José",
	"Kofi",
	"Luca",
	"Daan",
	"Ibrahim",
	"Mateo",
];

const lastNames = [
	"Lind",
	"Marín",
	"Featherstonehaugh",
	"Papadopoulos-Georgiou",
	"Ré",
	"van der Hoogenband",
	"Yıldız",
	"Ødegård",
	"Quintanilla",
	"Wójcik",
	"Koné",
];

const clubNames = [
	"Wexham Rovers",
	"Borussia Nordkirchen",
	"Atlético Miravalle",
	"Steel City",
	"Harbour Hawks",
	"Real Deportivo de la Costa",
];

/** The positions of a club's squad, over and over. */
const positions = [
	"goalkeeper",
	"defender",
	"midfielder",
	"forward",
	"defender",
	"midfielder",
	"midfielder",
	"defender",
];

/** Of some nothing is known. */
const lineups = ["expected", "possible", undefined, "expected", "injured"];

/**
 * Wraps round at the end of the list, so a short list serves for as many items as are asked for.
 * The list must not be empty.
 */
const nth = <T>(list: readonly T[], index: number): T =>
	list[index % list.length] as T;

export interface Market {
	tournament: Tournament;
	/** The round of an entry that is being made, with 100M to spend. */
	gameweek: Gameweek;
	collection: FantasyPlayerCollection;
	realTeamMemberships: RealTeamMembership[];
	realPlayerMatchStats: RealPlayerMatchStat[];
}

/** A football tournament with clubs whose players can be picked. */
export function market({ clubs = 6, squad = 24, points = true } = {}): Market {
	const contest = tournament(
		{ maxPlayersPerTeam: 3 },
		{ sport: "football", leagues: ["Northern League"], rounds: [8, 9] },
	);
	const { matchCollection, seasons } = contest;
	const seasonId = seasons?.[0]?.id;
	const teams = Array.from({ length: clubs }, (_, index) => {
		const id = ids++;
		const name = nth(clubNames, index);
		return RealTeam.create({ id, uid: `${id}`, name, shirtId: id });
	});
	// Clubs meet in pairs, in the order they were made. With an odd number the last match has one
	// team only.
	for (let first = 0; first < clubs; first += 2) {
		const id = ids++;
		const realTeamIds = teams.slice(first, first + 2).map((team) => team.id);
		const status = "pending";
		RealMatch.create({ id, seasonId, gameweek: 8, realTeamIds, status });
		const matchCollectionId = matchCollection?.id;
		MatchInCollection.create({ id, matchCollectionId, realMatchId: id });
	}
	const realTeamMemberships = teams.flatMap((team, club) =>
		Array.from({ length: squad }, (_, number) => {
			const id = ids++;
			// Counts on across the clubs: with squads of 24, number 3 of the club at index 2 has
			// place 51. His price is then 4 + (357 % 90) / 10 = 12.7.
			const place = club * squad + number;
			const shared = { id, realPlayerId: id, realTeamId: team.id, seasonId };
			RealPlayer.create({
				id,
				firstName: nth(firstNames, place),
				lastName: nth(lastNames, place),
			});
			SeasonPrice.create({ ...shared, price: 4 + ((place * 7) % 90) / 10 });
			// Positions go by the number within the club, not by the place, so each squad starts
			// with a goalkeeper. A squad of 24 has three goalkeepers, nine defenders, nine
			// midfielders and three forwards.
			return RealTeamMembership.create({
				...shared,
				position: nth(positions, number),
				form: ((place * 13) % 90) / 10,
				totalPoints: points ? (place * 37) % 310 : 0,
			});
		}),
	);
	// The index here equals the place above, as the memberships are one flat list in the same
	// order.
	const realPlayerMatchStats = realTeamMemberships.flatMap((player, place) => {
		const { realPlayerId, realTeamId } = player;
		const [match] = matchCollection?.matchesIn(8).byTeam[realTeamId] ?? [];
		const lineup = nth(lineups, place);
		// An empty list vanishes in `flatMap`, so one player in five has no stat at all. Of the
		// default 144 players 115 have one.
		if (!lineup) return [];
		const realMatchId = match?.id;
		return RealPlayerMatchStat.create({
			id: ids++,
			realPlayerId,
			realMatchId,
			lineup,
		});
	});
	const collection = FantasyPlayerCollection.create({
		gameType: "football",
		maxPlayersPerTeam: 3,
		captains: 1,
	});
	// The round is linked to the collection by id, and the collection starts without players.
	const gameweek = Gameweek.create({
		gameweek: 8,
		tournamentId: contest.id,
		fantasyPlayerCollectionId: collection.id,
		funds: 100,
	});
	return {
		tournament: contest,
		gameweek,
		collection,
		realTeamMemberships,
		realPlayerMatchStats,
	};
}
