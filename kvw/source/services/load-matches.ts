import type { Answer } from "../lib/model";
import { RealMatch } from "../models/real-match";
import type { RealTeam } from "../models/real-team";
import type { Season } from "../models/season";
import type { Tournament } from "../models/tournament";
import { complete } from "./network/request";

interface Options {
	/** The round wanted; without it the current one. */
	round?: number | undefined;
	season?: Season | undefined;
	/** Goes before the season: its rounds are its own. */
	tournament?: Tournament | undefined;
	/** Gives the season, and is the focus match where it is part of the answer. */
	match?: (RealMatch & { round?: number }) | undefined;
	/** Leaves out a season of another sport. */
	sport?: string | undefined;
	/** Asks for matches that have not started. */
	pending?: boolean | undefined;
	/** Asks for the matches of one team. */
	team?: RealTeam | undefined;
}

/** The matches of a round. */
export type LoadedRound = Answer & {
	round: number | undefined;
	/** The match to show first: the one asked for, else the last that has started. */
	realMatch: RealMatch | undefined;
};

/** The current round of each season and tournament, as the server told it last. */
const currentRounds = new Map<string, number | undefined>();

type Scope = { season_id: number } | { tournament_id: number };

function scopeOf({ tournament, ...options }: Options): Scope {
	if (tournament) return { tournament_id: tournament.id };
	const season = options.season ?? options.match?.season;
	const fits = !options.sport || season?.gameType === options.sport;
	if (season && fits && season.id > 0) return { season_id: season.id };
	throw new Error("season or tournament required");
}

async function request(
	params: Scope & object,
	round: number | undefined,
	memory: string,
): Promise<Answer> {
	// Asked for without its number, the current round shares the request of those who want it anyway.
	const isCurrent = round === undefined || round === currentRounds.get(memory);
	const answer = complete(
		await RealMatch.load(isCurrent ? params : { ...params, round }),
		"realMatches",
	);
	const { currentGameweek } = answer;
	if (isCurrent || round === currentGameweek)
		currentRounds.set(memory, currentGameweek);
	const hasMovedOn =
		isCurrent && round !== undefined && round !== currentGameweek;
	return hasMovedOn ? request(params, round, memory) : answer;
}

/**
 * Loads the real matches of one round of a season or of a tournament. It throws at once when neither
 * is given.
 */
export default function loadMatches(options: Options): Promise<LoadedRound> {
	const { match, pending, team } = options;
	const scope = scopeOf(options);
	const params = {
		...scope,
		...(pending && { pending }),
		...(team && { realTeamId: team.id }),
	};
	const round = options.round ?? match?.round;
	return request(params, round, JSON.stringify(scope)).then((answer) => {
		const { realMatches = [], currentGameweek } = answer;
		const focus =
			realMatches.find(({ id }) => id === match?.id) ??
			realMatches.findLast(({ isStarted }) => isStarted) ??
			realMatches[0];
		return { ...answer, round: round ?? currentGameweek, realMatch: focus };
	});
}
