import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import type { Season } from "../../models/season";
import type { Translate } from "../../services/texts/translation";
import { valueIn } from "./values";

export interface Order {
	sortBy: string;
	isRising: boolean;
}

/** Shown as marks and words, but compared by their numbers. */
const countable = ["teamVictory", "shirtEarned", "aggressive"];

function keyOf(
	record: RealPlayerMatchStat,
	sortBy: string,
	t: Translate,
): string | number {
	if (countable.includes(sortBy)) return Number(record.stats[sortBy]) || 0;
	const value = valueIn(record, sortBy, t);
	// Who has no place yet comes behind all who have.
	return sortBy === "rank" ? value || Number.POSITIVE_INFINITY : value;
}

/** The players by a column. Equals stand by their positions, whichever way the column is sorted. */
export function inOrder(
	records: readonly RealPlayerMatchStat[],
	{ isRising, sortBy }: Order,
	t: Translate,
): RealPlayerMatchStat[] {
	const direction = isRising ? 1 : -1;
	return records
		.map((record) => ({
			record,
			key: keyOf(record, sortBy, t),
			position: record.positionIndex,
		}))
		.sort((a, b) =>
			a.key === b.key
				? a.position - b.position
				: // A mark has no distance to a number: the two stay as they are.
					(Number(a.key) - Number(b.key)) * direction || 0,
		)
		.map(({ record }) => record);
}

const raw = ({ stats }: RealPlayerMatchStat, name: string) =>
	Number(stats[name]) || 0;

type Compare = (a: RealPlayerMatchStat, b: RealPlayerMatchStat) => number;

const hockey: Readonly<Record<string, Compare>> = {
	positionIndex: (a, b) =>
		b.positionIndex - a.positionIndex || raw(a, "shirt") - raw(b, "shirt"),
	minutesPlayed: (a, b) => raw(a, "secondsPlayed") - raw(b, "secondsPlayed"),
};

/** In hockey's table shirts and seconds decide, and both columns begin the other way round. */
export function inHockeyOrder(
	records: readonly RealPlayerMatchStat[],
	{ isRising, season, sortBy }: Order & { season: Season | undefined },
): readonly RealPlayerMatchStat[] {
	const compare = season?.sport === "hockey" && hockey[sortBy];
	if (!compare) return records;
	const sorted = records.toSorted(compare);
	return isRising ? sorted.reverse() : sorted;
}
