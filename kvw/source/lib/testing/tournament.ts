import type { SportName } from "../../../../kelvane-rules";
import "../../models";
import { League } from "../../models/league";
import { MatchCollection } from "../../models/match-collection";
import { Season } from "../../models/season";
import { Tournament } from "../../models/tournament";

const HOUR = 3_600_000;

let ids = 90_000;

/** What the records around a tournament are to be like. */
interface Setting {
	/** Leagues by their names. */
	leagues?: string[];
	sport?: SportName;
	rounds?: number[];
	/** Hours from now until the first round, each of which takes a day of the week after. */
	startsIn?: number;
	matchCount?: number;
}

function season(name: string, gameType: SportName): Season {
	const known = Season.all.find((one) => one.name === name);
	if (known) return known;
	const league = League.create({ id: ids++, uid: `${ids}`, name, gameType });
	const id = ids++;
	return Season.create({ id, leagueId: league.id, iconId: id, season: "2027" });
}

/** A tournament with the records that its screens read, as the server would have sent them. */
export function tournament(
	fields: object = {},
	{
		leagues = ["Monsoon Premier League"],
		sport = "cricket",
		rounds = [12],
		startsIn = 30,
		matchCount = 5,
	}: Setting = {},
): Tournament {
	const at = (hours: number) =>
		new Date(Date.now() + (startsIn + hours) * HOUR).toISOString();
	const times = (offset: number) =>
		Object.fromEntries(
			rounds.map((round, index) => [round, at(index * 168 + offset)]),
		);
	const collection = MatchCollection.create({
		id: ids++,
		seasonIds: leagues.map((name) => season(name, sport).id),
		gameweeks: rounds,
		matchCount,
		startTimes: times(0),
		endTimes: times(24),
		startTime: at(0),
		endTime: at((rounds.length - 1) * 168 + 24),
	});
	return Tournament.create({
		id: ids++,
		name: "Sunday Sixes",
		type: "fantasy",
		gameType: sport,
		status: "waiting",
		matchCollectionId: collection.id,
		buyIn: 10,
		rake: 1,
		budget: 100,
		captains: 2,
		substitutes: 0,
		goalkeeperSubstitutes: 0,
		maxPlayersPerTeam: 4,
		maxTransfersPerGameweek: -1,
		maxTransfersTotal: null,
		fantasyTeamsCount: 20,
		maxFantasyTeams: 0,
		maxFantasyTeamsPerUser: 0,
		prizeDistributionType: "normal",
		prizeDistributionRatio: 15,
		guaranteedPrizePoolAmount: 0,
		prizes: [],
		details: {},
		...fields,
	});
}
