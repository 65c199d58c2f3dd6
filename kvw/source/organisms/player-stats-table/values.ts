import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import type { Translate } from "../../services/texts/translation";

type Read = (record: RealPlayerMatchStat, t: Translate) => unknown;

const number = (value: unknown): number => Number(value) || 0;

/** The counts of several categories as one, each as often as it is named. */
const sumOf =
	(...categories: string[]): Read =>
	(record) =>
		categories.reduce((sum, name) => sum + number(record.count(name)), 0);

const penalties = [2, 4, 5, 10, 20];

const bout =
	(index: number): Read =>
	({ stats }) =>
		stats.bouts?.[index];

/** What differs from the record's own count. */
const values: Readonly<Record<string, Read>> = {
	shirtEarned: ({ shirtEarned }, t) => shirtEarned && t(String(shirtEarned)),
	positionIndex: ({ positionIndex }) => positionIndex,
	bout1: bout(0),
	bout2: bout(1),
	bout3: bout(2),
	bout4: bout(3),
	blunder: ({ blunder, stats }) => blunder + number(stats.penaltyCaused),
	goal: sumOf("goal", "powerPlayGoal", "boxPlayGoal"),
	assist: sumOf("assist", "powerPlayAssist", "boxPlayAssist"),
	penaltyMinutes: ({ stats }) =>
		stats.penaltyMinutes ??
		penalties.reduce(
			(sum, minutes) => sum + minutes * number(stats[`penalty${minutes}`]),
			0,
		),
	plusMinus: (record) =>
		record.count("plusMinus") ||
		number(record.count("teamGoal")) - number(record.count("concededGoal")),
	points: (record) =>
		number(record.count("freethrowGoal")) +
		2 * number(record.count("fieldGoal")) +
		3 * number(record.count("threepointGoal")),
	stumping: sumOf("stumping", "runOut"),
};

/** What stands in the cell of a category: a number, a mark or a word, and 0 for nothing. */
export function valueIn(
	record: RealPlayerMatchStat,
	category: string,
	t: Translate,
): string | number {
	const read = values[category];
	const value = read ? read(record, t) : record.count(category);
	return (value || 0) as string | number;
}
