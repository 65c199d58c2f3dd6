import type { MatchInCollection } from "../../models/match-in-collection";
import type { RealMatch } from "../../models/real-match";

/** The goals of the home and the away team; nothing until they are forecast. */
export type Score = readonly [number | null, number | null];

/** Where a forecast score comes from: a link, a saved entry or chance, or the user's own hand. */
export const FILLED = 1;
export const TYPED = 2;

/** A copy of a real match, on which its score is forecast. */
export type ForecastMatch = Omit<RealMatch, "score"> & {
	/** The id of the real match. */
	originalId: number;
	score: Score;
	isPredicted?: typeof FILLED | typeof TYPED;
};

const NOTHING: Score = [null, null];

/** A copy of each match of a collection, in its order. They stand in no list, so that nobody else sees them. */
export const forecastMatches = (
	entries: readonly Pick<MatchInCollection, "gameweek" | "realMatch">[],
): ForecastMatch[] =>
	entries.flatMap(({ gameweek, realMatch }) =>
		realMatch
			? [
					realMatch.copy({
						originalId: realMatch.id,
						gameweek: gameweek ?? realMatch.gameweek,
						score: realMatch.groupStage ? NOTHING : realMatch.score,
					}) as unknown as ForecastMatch,
				]
			: [],
	);

export function forecast(
	match: ForecastMatch,
	score: Score,
	source: typeof FILLED | typeof TYPED,
): void {
	match.score = score;
	match.isPredicted = source;
}

const isNumberOfGoals = (value: unknown): value is number =>
	Number.isInteger(value) && Number(value) >= 0 && Number(value) < 100;

/** Whether something is a score that can be typed: one or two digits for each side. */
export const isScore = (value: unknown): value is [number, number] =>
	Array.isArray(value) && value.length === 2 && value.every(isNumberOfGoals);

/** Takes what was typed for one side, unless that is no number of goals. The other side has at least none. */
export function type(
	match: ForecastMatch,
	side: "home" | "away",
	text: unknown,
): boolean {
	if (!/^\d{0,2}$/.test(String(text ?? ""))) return false;
	const goals = Number(text ?? 0);
	const [home, away] = match.score;
	const score: Score =
		side === "home" ? [goals, away ?? 0] : [home ?? 0, goals];
	forecast(match, score, TYPED);
	return true;
}

const chance = () => Math.round(Math.random() * 4);

/** Forecasts by chance the scores that are still open, and says how many they were. */
export function fill(matches: readonly ForecastMatch[]): number {
	const open = matches.filter(({ isPredicted }) => !isPredicted);
	for (const match of open) forecast(match, [chance(), chance()], FILLED);
	return open.length;
}
