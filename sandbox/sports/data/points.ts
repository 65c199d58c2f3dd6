import {
	type PositionName,
	ruleSets,
	rules,
	type SportName,
} from "../../../kelvane-rules";
import type { Stats } from "../play/script";

/** The rules know no points for poker; a rival out of chips is worth these. */
const poker = { knockout: 10 };

const factors = new Map(
	ruleSets.map(({ sport, factor = 1 }) => [sport, factor]),
);

/** By what stored scores of a sport are larger than the points shown. */
export const factor = (sport: SportName): number => factors.get(sport) ?? 1;

/** The points that a player's figures are worth, as they are stored. */
export function points(
	sport: SportName,
	position: PositionName,
	stats: Stats,
): number {
	const table = rules[sport] ?? poker;
	let sum = 0;
	for (const name in stats) {
		const rule = table[name as keyof typeof table];
		const times = stats[name];
		if (rule === undefined || typeof times !== "number") continue;
		if (typeof rule === "number") {
			sum += rule * times;
			continue;
		}
		const worth = rule[position] || rule.all || 0;
		sum += worth * Math.floor(times / (rule.n ?? 1));
	}
	return Math.round(sum * factor(sport));
}
