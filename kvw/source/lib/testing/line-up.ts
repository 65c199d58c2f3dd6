/*
 * Builds an entry whose line-up is filled within the tournament's limits. `lineUp` starts from
 * `entry`, copies the limits to the collection, makes the round's matches and then adds members
 * position by position; once the round has started, each pick also gets a stat in his club's
 * match. Person, club, price and status follow from the number of players already picked, so they
 * repeat from one run to the next.
 */
import type { GameType, PositionName } from "../../../../kelvane-rules";
import {
	type FantasyPlayer,
	MatchInCollection,
	RealMatch,
	RealPlayer,
	RealPlayerMatchStat,
	RealTeam,
	RealTeamMembership,
	SeasonPrice,
} from "../../models";
import { sportOf } from "../../models/formation";
import type { Gameweek } from "../../models/gameweek";
import { entry } from "./entry";

let ids = 60_000;

const HOUR = 3_600_000;

/**
 * After these sixteen the names start again, each time for a new player with his own id.
 */
const people = [
	["Jonas", "Lind"],
	["Alexander", "Featherstonehaugh"],
	["José", "Marín"],
	["Kofi", "Mensah"],
	["Konstantinos", "Papadopoulos-Georgiou"],
	["Luca", "Ré"],
	["Daan", "van der Hoogenband"],
	["Emre", "Yıldız"],
	["Tomás", "Ferreira"],
	["Oskar", "Wójcik"],
	["Ibrahim", "Koné"],
	["Finn", "Ödegård"],
	["Mateo", "Quintanilla"],
	["Sven", "Aho"],
	["Aleksandr", "Bogdanovskiy"],
	["Hugo", "Blanchard"],
];

/**
 * Made once when the module loads, so all line-ups share these six team records.
 */
const clubs = [
	"Wexham Rovers",
	"Borussia Nordkirchen",
	"Atlético Miravalle",
	"Fjord HK",
	"Steel City",
	"Harbour Hawks",
].map((name) => {
	const id = ids++;
	return RealTeam.create({ id, uid: `${id}`, name, shirtId: id });
});

/** What players do in a round, each with his points. */
const doings = [
	["playing", 6],
	["finished", 12.5],
	["not_started", 0],
	["not_play", 0],
	["bench", 1],
	["awaiting_confirmation", 3],
] as const;

const statuses = [
	"confirmed",
	"expected",
	"possible",
	"injured",
	"doubtful",
	"suspended",
];

function play(gameweek: Gameweek, hasStarted: boolean): void {
	const { matchCollection, seasons, sport } = gameweek.tournament ?? {};
	const [season] = seasons ?? [];
	// In races all take part in one event.
	const size = season?.isDuel ? 2 : clubs.length;
	// In duels the six clubs give three matches, with `first` at 0, 2 and 4. Once the round has
	// started, the first two are live and the third is still pending. Without duels there is one
	// match of all six.
	for (let first = 0; first < clubs.length; first += size) {
		const id = ids++;
		RealMatch.create({
			id,
			seasonId: season?.id,
			gameweek: gameweek.gameweek,
			realTeamIds: clubs.slice(first, first + size).map((team) => team.id),
			status: hasStarted && first < 4 ? "live" : "pending",
			startTime: new Date(Date.now() + (hasStarted ? -1 : 1) * HOUR),
			details: { name: `${sport} ${id}` },
		});
		MatchInCollection.create({
			id,
			matchCollectionId: matchCollection?.id,
			realMatchId: id,
		});
	}
}

/** A player who can be picked; his club is the next one, unless one is given. */
export function member(
	gameweek: Gameweek,
	position: PositionName,
	team?: RealTeam,
): RealTeamMembership {
	const { fantasyPlayers = [], tournament } = gameweek;
	// Counted before this member is added, so he must join the collection before the next call, or
	// the next member gets the same name, price and status.
	const number = fantasyPlayers.length;
	const id = ids++;
	const [firstName, lastName] = people[number % people.length] ?? [];
	const club = team ?? clubs[number % clubs.length];
	const shared = {
		id,
		realPlayerId: id,
		realTeamId: club?.id,
		seasonId: tournament?.matchCollection?.seasonIds?.[0],
	};
	RealPlayer.create({ id, firstName, lastName });
	// Prices run from 4 to 12.9 in steps of a tenth: the third player has number 2 and costs 4 +
	// 14 / 10 = 5.4.
	SeasonPrice.create({ ...shared, price: 4 + ((number * 7) % 90) / 10 });
	const status = statuses[number % statuses.length];
	return RealTeamMembership.create({ ...shared, position, status });
}

interface Wish {
	/** The number of players, if not all. */
	picks?: number;
	/** The round has begun, and the players have points. */
	hasStarted?: boolean;
	/** Fields of the tournament. */
	[field: string]: unknown;
}

/** A round of an entry whose line-up may play, with the players' clubs, matches and prices. */
export function lineUp(
	gameType: GameType,
	{ picks = 99, hasStarted = false, ...fields }: Wish = {},
): Gameweek {
	const gameweek = entry({ sport: sportOf(gameType), gameType, ...fields });
	const { fantasyPlayerCollection: collection, tournament } = gameweek;
	if (!tournament || !collection) throw new Error("no entry");
	const { captains, goalkeeperSubstitutes, maxPlayersPerTeam, substitutes } =
		tournament;
	// `entry` gives the collection one captain and no other limits, so the tournament's are copied
	// before anybody is added.
	Object.assign(collection, {
		captains,
		goalkeeperSubstitutes,
		maxPlayersPerTeam,
		substitutes,
	});
	// The matches have to exist before the loop below, because `score` looks up the match of each
	// player's club.
	play(gameweek, hasStarted);

	const { minPlayers, positions } = tournament;
	// First those who have to be there, then whoever still fits.
	const wanted = positions.flatMap((position) =>
		Array<PositionName>(minPlayers[position] ?? 0).fill(position),
	);
	// Nine turns through the positions, one player of each at a time, so that the places left over
	// are spread among them. Full positions are skipped below.
	const others = Array.from({ length: 9 }, () => positions).flat();
	for (const position of [...wanted, ...others]) {
		const number = collection.fantasyPlayers.length;
		if (number >= picks) break;
		if (collection.hasEnoughPosition(position)) continue;
		// Only a player whom the collection has taken gets a stat. `number` is still the count
		// from before he was added, so the first one scores as entry 0 of `doings`.
		const pick = collection.add(member(gameweek, position));
		if (pick && hasStarted) score(gameweek, pick, number);
	}
	// Captains can only be named once the loop has filled the line-up.
	const [first, second] = collection.outPlayers;
	collection.captain = second;
	collection.viceCaptain = first;
	return gameweek;
}

/**
 * Cycles through `doings`: number 1 has finished with 12.5 points, multiplied by the round's
 * factor. Whoever has no points also has no minutes; the others have 60.
 */
function score(gameweek: Gameweek, pick: FantasyPlayer, number: number): void {
	const [status, points] = doings[number % doings.length] ?? [];
	const [match] = gameweek.matches[pick.realTeamId] ?? [];
	RealPlayerMatchStat.create({
		id: ids++,
		realPlayerId: pick.realPlayerId,
		realMatchId: match?.id,
		status,
		totalPoints: (points ?? 0) * gameweek.factor,
		seasonId: match?.seasonId,
		minutesPlayed: points ? 60 : 0,
	});
}
