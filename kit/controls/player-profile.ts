/*
 * Shows a player's profile when its data arrives and when it fails, and the module loader while it
 * waits and after a failure. One answer is made when the module loads, with 16 weekly rounds dated
 * around the present: 11 played and 5 to come. Matches, records and prices each add the round to a
 * base number of their own, and the records point to their match by the same sum.
 */
import moduleLoader from "../../kvw/source/atoms/module-loader/module-loader";
import { seasonOf } from "../../kvw/source/lib/testing/match";
import { RealPlayer } from "../../kvw/source/models/real-player";
import { User } from "../../kvw/source/models/user";
import playerProfile from "../../kvw/source/organisms/player-profile/player-profile";
import type { Control } from "../control";

const PLAYER = 98_000;
const DAY = 24 * 60 * 60_000;

const season = seasonOf("football");
const nextSeason = { id: 98_002, leagueId: season.leagueId, season: "2028" };
const ofPlayer = { realPlayerId: PLAYER, seasonId: season.id };
/**
 * Two places below split these rounds and must agree: slice(0, 11) for the records and the test
 * for less than 12 for confirmed matches.
 */
const rounds = Array.from({ length: 16 }, (_, index) => index + 1);
/**
 * Round 12 falls on the present moment, round 11 a week ago and round 16 four weeks ahead.
 * Fractions work too: 3.5 is half a week before round 4.
 */
const dayOf = (round: number) =>
	new Date(Date.now() + (round - 12) * 7 * DAY).toISOString();

// The kit has no server.
Object.assign(User, {
	// Replaces load on the class itself, so it holds for everything that shares this User.
	load: async () => ({ user: User.create({ id: 98_001 }) }),
});
/**
 * The player's team comes first in odd rounds and second in even ones. The last record has no
 * match, and its 990 minutes are 11 times 90.
 */
const answer = RealPlayer.resolve({
	realPlayer: {
		id: PLAYER,
		firstName: "Konstantinos",
		lastName: "Papadopoulos-Georgiou",
	},
	seasons: [season, nextSeason],
	realTeams: [
		{ id: 98_010, name: "Borussia Nordkirchen", shirtId: 98_010 },
		{ id: 98_011, name: "Wexham Rovers", emblemId: 98_011 },
	],
	realTeamMembership: {
		id: 98_020,
		...ofPlayer,
		realTeamId: 98_010,
		position: "midfielder",
		totalPoints: 71,
		form: 6.5,
	},
	realMatches: rounds.map((gameweek) => ({
		id: 98_100 + gameweek,
		seasonId: season.id,
		realTeamIds: gameweek % 2 ? [98_010, 98_011] : [98_011, 98_010],
		status: gameweek < 12 ? "confirmed" : "pending",
		startTime: dayOf(gameweek),
		gameweek,
	})),
	realPlayerMatchStats: [
		...rounds.slice(0, 11).map((gameweek) => ({
			id: 98_200 + gameweek,
			...ofPlayer,
			realMatchId: 98_100 + gameweek,
			position: "midfielder",
			status: "finished",
			minutesPlayed: 90,
			totalPoints: gameweek % 9,
		})),
		{ ...ofPlayer, totalPoints: 71, minutesPlayed: 990, stats: { goal: 6 } },
	],
	gameweekPrices: rounds.map((gameweek) => ({
		id: 98_300 + gameweek,
		...ofPlayer,
		gameweek,
		price: 9 + (gameweek % 5) / 2,
	})),
	seasonPrices: [1, 4, 8].map((gameweek) => ({
		id: 98_400 + gameweek,
		...ofPlayer,
		price: 8 + gameweek / 4,
		createdAt: dayOf(gameweek - 0.5),
	})),
});

const profile =
	(load: () => Promise<object>, id = PLAYER) =>
	() => {
		const player = RealPlayer.create({ id });
		// The cast is needed because the loaders here promise no more than a plain object.
		player.load = load as RealPlayer["load"];
		// Round 11 is the last confirmed one.
		return playerProfile({ player, season, round: 11 });
	};

/**
 * The failing profile uses another id, so its player has no part in the answer above. A promise
 * with an empty executor never settles, which keeps the loader waiting.
 */
export default {
	title: "A player's profile",
	examples: {
		"With two seasons": profile(async () => answer),
		"Not to be had": profile(() => Promise.reject(new Error()), PLAYER + 1),
		"Its module is on its way": () =>
			moduleLoader({ load: () => new Promise(() => {}) }),
		"Its module can't be had": () =>
			moduleLoader({ load: () => Promise.reject(new Error()) }),
	},
} satisfies Control;
