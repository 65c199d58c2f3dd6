/*
 * Makes three players with matches played and to come, and shows for each the tiles of a season
 * above two lists of games. A short list of rounds is expanded into one resolved answer, which the
 * player's own load then returns. The players are made once and kept, whereas the elements are new
 * on each call. Ids come from one counter that all the players share.
 */
import type { SportName } from "../../kelvane-rules";
import { seasonOf } from "../../kvw/source/lib/testing/match";
import { RealPlayer } from "../../kvw/source/models/real-player";
import playerGames from "../../kvw/source/molecules/player-games/player-games";
import playerStatTiles from "../../kvw/source/molecules/player-stat-tiles/player-stat-tiles";
import type { Control } from "../control";

/**
 * Moves on for each player, team, membership, match record and price. Match ids are derived from
 * the player's id instead.
 */
let ids = 99_000;

interface Played {
	gameweek: number;
	name?: string;
	/**
	 * Left out for a match to come, which becomes pending and gets no record. The test is against
	 * undefined, so 0 points still counts as played.
	 */
	points?: number;
	/**
	 * Taken as 90 when a played match leaves it out.
	 */
	minutes?: number;
	stats?: object;
}

/** A player with matches that are over, and one to come; the kit has no server. */
function person(
	sport: SportName,
	position: string,
	all: readonly Played[],
	sum: object,
): RealPlayer {
	const season = seasonOf(sport);
	// Match ids are this times 100 plus the round: the first player has 99000, so round 2 is match
	// 9900002. The records find their match by the same sum, so a round must be unique for a
	// player and stay below 100.
	const realPlayerId = ids++;
	const ofPlayer = { realPlayerId, seasonId: season.id };
	const [home, away] = [ids++, ids++];
	// The last record names no match and holds the totals in sum. They aren't computed from the
	// rounds, so both must be changed together. The start day is 10 plus the round, which stays
	// within January up to round 21.
	const answer = RealPlayer.resolve({
		realTeams: [
			{ id: home, name: "Pinara", emblemId: home },
			{ id: away, name: "Wexham Rovers-on-the-Water", emblemId: away },
		],
		realTeamMembership: { id: ids++, ...ofPlayer, realTeamId: home, position },
		realMatches: all.map(({ gameweek, name, points }) => ({
			id: realPlayerId * 100 + gameweek,
			seasonId: season.id,
			realTeamIds: [home, away],
			status: points === undefined ? "pending" : "confirmed",
			startTime: `2027-01-${10 + gameweek}T14:30:00`,
			bout: 0,
			gameweek,
			details: { name },
		})),
		realPlayerMatchStats: [
			...all
				.filter(({ points }) => points !== undefined)
				.map(({ gameweek, minutes = 90, points, stats }) => ({
					id: ids++,
					...ofPlayer,
					realMatchId: realPlayerId * 100 + gameweek,
					position,
					status: "finished",
					minutesPlayed: minutes,
					totalPoints: points,
					stats,
				})),
			{ ...ofPlayer, position, gameType: sport, ...sum },
		],
		gameweekPrices: all.map(({ gameweek }) => ({
			id: ids++,
			...ofPlayer,
			gameweek,
			price: 7 + gameweek / 2,
		})),
	});
	const player = RealPlayer.create({ id: realPlayerId });
	// Set on this one player, so other players keep the load of their class.
	player.load = async () => answer;
	return player;
}

const forward = person(
	"football",
	"forward",
	[
		{ gameweek: 1, points: 0, minutes: 12 },
		{ gameweek: 2, points: 9, stats: { goal: 2, yellow_card: 1 } },
		{ gameweek: 3 },
	],
	{ totalPoints: 9, minutesPlayed: 102, stats: { goal: 2, yellow_card: 1 } },
);
/**
 * The 36 and 66 points add up to the 102 of the totals.
 */
const climber = person(
	"cycling",
	"climber",
	[
		{ gameweek: 1, name: "Aubrevin / Montcastel", points: 36 },
		{
			gameweek: 2,
			name: "Montcastel / Sorvel",
			points: 66,
			stats: { rank: 4, rank4: 1, climber_shirt: 1 },
		},
		{ gameweek: 3, name: "Sorvel / Pierrelune" },
	],
	{ totalPoints: 102, stats: { rank4: 1, climber_shirt: 1 } },
);
const golfer = person(
	"golf",
	"player",
	[
		{ gameweek: 1, name: "Heathervale Masters of the North", points: 27 },
		{ gameweek: 2, name: "Larkmoor Open" },
	],
	{ totalPoints: 27, stats: { rank3: 1, made_cut: 1 } },
);

/**
 * Returns a function, so that the box and its three parts are built anew whenever the example is
 * opened.
 */
const all = (sport: SportName, player: RealPlayer) => () => {
	const season = seasonOf(sport);
	const box = document.createElement("div");
	box.style.cssText = "display: grid; gap: 16px; max-width: 528px";
	box.append(
		playerStatTiles({ player, season }),
		playerGames({ player, season, type: "history" }),
		playerGames({ player, season, type: "fixtures" }),
	);
	return box;
};

export default {
	title: "A player's season: totals, matches played and to come",
	examples: {
		Football: all("football", forward),
		Cycling: all("cycling", climber),
		Golf: all("golf", golfer),
	},
} satisfies Control;
