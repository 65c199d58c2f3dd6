import type { Tournament } from "../../models/tournament";
import type { MatchGroup } from "../../molecules/edit-fixtures/match-groups";
import { canComplete } from "../prediction-games/can-complete";
import { forecastMatches } from "../prediction-games/matches";
import type { CreateTournament } from "./create-tournament";
import { hasWrongFigure } from "./figures";
import { namedPrizes } from "./prizes/terms";

/** What can keep a tournament from being made, with the section of the form that it stands in. */
export const places = {
	matches: "matches",
	rounds: "matches",
	/** Players foretell no scores of a league's matches. */
	forecast: "matches",
	/** Nobody could tell who plays in the play-offs. */
	groups: "matches",
	/** Nobody can get so many rows right. */
	jackpot: "entry",
	/** Nobody could win the jackpot. */
	prizes: "entry",
	/** Without a name for one, money would be paid. */
	things: "entry",
	/** The clubs that play can't fill a team. */
	players: "rules",
	questions: "questions",
	answers: "questions",
	/** Each is marked. Only the questions have fields that aren't the form's own. */
	figures: "questions",
} as const;

export type Missing = keyof typeof places;

function inForecast(
	gameweeks: readonly MatchGroup[],
	tournament: Tournament,
	hasQuestions: boolean,
): Missing | undefined {
	const entries = gameweeks.flatMap(({ gameweek, matches }) =>
		Object.values(matches)
			.filter(({ groupStage, playOffStage }) => groupStage || playOffStage)
			.map((realMatch) => ({ gameweek: Number(gameweek), realMatch })),
	);
	if (!canComplete(forecastMatches(entries), tournament)) return "groups";
	return entries.length > 0 || hasQuestions ? undefined : "forecast";
}

/** Its rows are checked where they are put together, and come here when they are to be sent. */
function inPickem({
	playerRows,
	tournament,
}: CreateTournament): Missing | undefined {
	const counts = Object.keys(tournament?.jackpotLimits ?? {}).map(Number);
	const isTooHigh = Math.max(...counts) > playerRows.length;
	return playerRows.length && isTooHigh ? "jackpot" : undefined;
}

/** What has to be chosen before the tournament can be made. */
export function missingIn(form: CreateTournament): Missing | undefined {
	const { guessScore, headToHead, predictions, priceContext } = form;
	const { selectedGameweeks, tournament } = form;
	if (hasWrongFigure(form)) return "figures";
	const isJackpot = tournament?.prizeDistributionType === "jackpot";
	if (isJackpot && !form.jackpotPrizes.length) return "prizes";
	if (form.prizeType === "prizes" && !namedPrizes(tournament).length)
		return "things";
	if (form.pickem) return inPickem(form);
	const [first] = selectedGameweeks;
	const isLong = priceContext === "season" && !headToHead;
	if (!tournament || !first || first.gameweek === "") return "matches";
	if (isLong && !form.hasRounds) return "rounds";
	if (!tournament.isForecast)
		return Number(tournament.maxPlayersPerTeam) < form.leastPlayersPerTeam
			? "players"
			: undefined;
	const questions = form.hasQuestions ? tournament.questions : [];
	if (guessScore && !questions.length) return "questions";
	if (questions.some(({ isClear }) => !isClear)) return "answers";
	return predictions
		? inForecast(selectedGameweeks, tournament, questions.length > 0)
		: undefined;
}
