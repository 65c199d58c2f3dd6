import { sum } from "../lib/util";

interface Team {
	id: number;
}

interface Match {
	id: number;
	status: string;
	/** The goals of the home and the away team. */
	score?: readonly number[] | null;
	/** The declared winner: a play-off that ends level is decided by penalties. */
	winningTeamId?: number | null;
	/** The home team first; none while they aren't known. */
	realTeams?: readonly Team[];
	gameweek?: number | null;
	/** The code of the play-off stage: "QF", "SF", "F", or "LF" for the losers of the semi-finals. */
	playOffStage?: string | null;
}

interface Collection {
	matchInCollections: readonly {
		realMatch?: Match | null;
		gameweek?: number | null;
	}[];
}

interface PredictionRule {
	round: number;
	result?: number | null;
	winner?: number | null;
	qualification?: number | null;
	presence?: number | null;
	tournament?: {
		seasons?: readonly {
			cupResults: readonly { realTeam?: Team | null; rank: number }[];
		}[];
	} | null;
}

interface Prediction {
	type: string;
	realMatch?: Match | null;
	/** Absent where a draw is predicted. */
	realTeam?: Team | null;
	score?: readonly number[] | null;
	rank?: number | null;
	round?: number | null;
}

interface Inputs {
	predictionRules?: readonly PredictionRule[] | null;
	predictions?: readonly Prediction[] | null;
	matchCollection?: Collection | null;
}

export interface ScoreLine {
	/** A translation key of the predictions dashboard. */
	title: string;
	totalTeamPoints: number;
}

/** The round in which each match of the collection counts, by the match's id. */
function roundsOf({ matchInCollections }: Collection) {
	const rounds = new Map<number, number>();
	for (const { realMatch, gameweek } of matchInCollections) {
		const round = gameweek ?? realMatch?.gameweek;
		if (realMatch && typeof round === "number") rounds.set(realMatch.id, round);
	}
	return rounds;
}

const byRound = (rules: readonly PredictionRule[]) =>
	new Map<number | undefined, PredictionRule>(
		rules.map((rule) => [rule.round, rule]),
	);

/** Whether the match was won by the predicted team, or ended level where a draw is predicted. */
function isRightWinner({ realTeam }: Prediction, match: Match): boolean {
	if (match.winningTeamId) return realTeam?.id === match.winningTeamId;
	if (!match.score) return false;
	const [home = 0, away = 0] = match.score;
	const winner =
		home === away ? undefined : match.realTeams?.[home > away ? 0 : 1];
	return realTeam?.id === winner?.id;
}

/** The points for table places, where any rule gives some. */
function tableLine(
	rules: readonly PredictionRule[],
	predictions: readonly Prediction[],
): ScoreLine[] {
	const worth = rules.find((rule) => rule.presence)?.presence;
	if (!worth) return [];
	const seasons = rules[0]?.tournament?.seasons ?? [];
	const results = seasons.flatMap((season) => season.cupResults);
	const right = predictions.filter(({ type, realTeam, rank }) => {
		if (type !== "table" || !realTeam) return false;
		const result = results.find((one) => one.realTeam?.id === realTeam.id);
		return result !== undefined && result.rank === rank;
	});
	return [{ title: "table", totalTeamPoints: right.length * worth }];
}

/** The points for the scores, winners and final tables of the group stage. */
export function groupstage({
	predictionRules,
	predictions,
	matchCollection,
}: Inputs): ScoreLine[] {
	if (!predictionRules || !predictions || !matchCollection) return [];
	const rounds = roundsOf(matchCollection);
	const rules = byRound(predictionRules);
	let result = 0;
	let outcome = 0;
	for (const prediction of predictions) {
		const { type, score, realMatch: match } = prediction;
		if (type !== "outcome" || !score) continue;
		if (!match?.score || match.status === "pending") continue;
		const rule = rules.get(rounds.get(match.id));
		if (!rule) continue;
		const sides = [0, 1].filter((side) => score[side] === match.score?.[side]);
		result += sides.length * (rule.result ?? 0);
		if (isRightWinner(prediction, match)) outcome += rule.winner ?? 0;
	}
	return [
		{ title: "result", totalTeamPoints: result },
		{ title: "outcome", totalTeamPoints: outcome },
		...tableLine(predictionRules, predictions),
	];
}

interface PlayOff {
	stage: string;
	teams: Set<number>;
}

/** The stage of each play-off round and the teams that reached it. */
function playOffsOf(
	{ matchInCollections }: Collection,
	rounds: ReadonlyMap<number, number>,
) {
	const playOffs = new Map<number | undefined, PlayOff>();
	for (const { realMatch: match } of matchInCollections) {
		if (!match?.playOffStage) continue;
		const round = rounds.get(match.id);
		if (round === undefined) continue;
		const { playOffStage: stage, realTeams = [] } = match;
		const playOff = playOffs.get(round) ?? { stage, teams: new Set() };
		for (const team of realTeams) playOff.teams.add(team.id);
		playOffs.set(round, playOff);
	}
	return playOffs;
}

/** The points for the teams of each play-off round, and for the champion. */
export function playoff({
	predictionRules,
	predictions,
	matchCollection,
}: Inputs): ScoreLine[] {
	if (!predictionRules || !predictions || !matchCollection) return [];
	const rounds = roundsOf(matchCollection);
	const rules = byRound(predictionRules);

	const playOffs = playOffsOf(matchCollection, rounds);

	const totals = new Map<number, number>();
	for (const { type, realTeam, round } of predictions) {
		if (type !== "qualification" || !realTeam) continue;
		if (typeof round !== "number") continue;
		const playOff = playOffs.get(round);
		if (!playOff || playOff.stage === "LF") continue;
		const points = playOff.teams.has(realTeam.id)
			? (rules.get(round)?.qualification ?? 0)
			: 0;
		totals.set(round, (totals.get(round) ?? 0) + points);
	}
	const lines = [...totals]
		.sort(([a], [b]) => a - b)
		.map(([round, totalTeamPoints]) => ({
			title: `qualified_${playOffs.get(round)?.stage}`,
			totalTeamPoints,
		}));

	const champion = predictions.find(
		({ realMatch }) =>
			realMatch && playOffs.get(rounds.get(realMatch.id))?.stage === "F",
	);
	if (!champion?.realMatch) return lines;
	const rule = rules.get(rounds.get(champion.realMatch.id));
	const isRight = isRightWinner(champion, champion.realMatch);
	return [
		...lines,
		{ title: "winner", totalTeamPoints: isRight ? (rule?.winner ?? 0) : 0 },
	];
}

/** The points for the answers to the bonus questions. */
export const bonusQuestions = ({
	answers,
}: {
	answers?: readonly { points: number }[] | null;
}): ScoreLine[] => [
	{ title: "questions", totalTeamPoints: sum(answers ?? [], "points") },
];

/** The scoring of each step of the predictions dashboard. */
export default { groupstage, playoff, bonus_questions: bonusQuestions };
