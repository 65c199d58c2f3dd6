import type { RealMatch } from "../../models/real-match";
import type { Season } from "../../models/season";
import loadMatches from "../../services/load-matches";
import type { LiveResults } from "./live-results";

// What changes the choice of the screen: a sport, a league, a round, a match or the live feed.

/** Opens a season at its current round and match. */
export function chooseSeason(screen: LiveResults, season: Season): void {
	const { currentMatch, currentRound, firstRound } = season;
	screen.coming = undefined;
	screen.choose({
		season,
		sport: season.sport ?? screen.sport,
		round: currentRound ?? firstRound ?? undefined,
		match: currentMatch,
	});
}

export function chooseSport(screen: LiveResults, sport: string): void {
	const season = screen.seasons?.find(
		(one) => one.sport === sport && one.currentMatch,
	);
	screen.choose({ sport });
	if (season) chooseSeason(screen, season);
}

export function chooseMatch(screen: LiveResults, match?: RealMatch): void {
	// Other lists inside tell of their match's changes by the same name.
	if (!match) return;
	screen.choose({ match });
	screen.showResults();
}

export function chooseLiveFeed(screen: LiveResults): void {
	screen.fakeMatch = true;
	screen.choose({ match: undefined });
	screen.showResults();
}

/** The match with which a round opens. */
function firstToSee(
	season: Season,
	round: number,
	matches: readonly RealMatch[],
): RealMatch | undefined {
	const { currentMatch, currentRound = 0, isHorses } = season;
	if (isHorses || round > currentRound)
		return matches.find(({ bout }) => bout !== -1);
	return round === currentRound ? currentMatch : matches.at(-1);
}

const choiceOf = ({ match, round, season }: LiveResults) =>
	[season, round, match].join();

/** Whether a round was chosen whose matches are on their way, and nothing else since. */
export const awaitsRound = (screen: LiveResults): boolean =>
	screen.coming !== undefined && screen.leaving === choiceOf(screen);

/**
 * Opens a round of the season with its matches. A past one without any is not opened. Whatever is
 * chosen before the answer is there counts more.
 */
export async function chooseRound(
	screen: LiveResults,
	round: number,
): Promise<void> {
	const { season } = screen;
	if (!season) return;
	const before = choiceOf(screen);
	screen.coming = round;
	screen.leaving = before;
	screen.render();
	const load = loadMatches({ round, season }).then(
		({ realMatches = [] }) => ({ matches: realMatches }),
		(error) => {
			// The list of the round's matches tells of it, and loads again.
			console.error(error);
			return { matches: undefined };
		},
	);
	const answer = await screen.latest("round", load);
	if (!answer) return;
	screen.coming = undefined;
	const { matches } = answer;
	const isDeadEnd = matches?.length === 0 && round < (season.currentRound ?? 0);
	if (isDeadEnd || before !== choiceOf(screen)) {
		screen.resetRounds();
		return;
	}
	screen.choose({
		match: matches && firstToSee(season, round, matches),
		round,
	});
}
