import { formations, type SportName } from "../../../kelvane-rules";

/** Millions that a team has to spend, which every sport's prices are made for. */
const BUDGET = 100;

/** What an average player costs, so that a line-up of them leaves something over. */
const level = (sport: SportName): number =>
	(0.9 * BUDGET) / (formations[sport].active + 1);

/** The price of somebody who is better than this share of his rivals: a few cost much more. */
export const price = (sport: SportName, share: number): number =>
	tenth(level(sport) * (0.66 + 0.42 * share + 0.75 * share ** 6));

/** The price after a round: a step towards what the form is worth. */
export function moved(sport: SportName, before: number, share: number): number {
	const worth = price(sport, share);
	const step = Math.max(-0.3, Math.min(0.3, (worth - before) / 8));
	return tenth(before + step);
}

/** The price for a single round, which follows the form at once. */
export const single = (before: number, share: number): number =>
	tenth(before * (0.88 + 0.24 * share));

const tenth = (value: number): number => Math.round(value * 10) / 10;

/** For each player, the share of the others of his position that he beats. */
export function shares<T extends { position: string }>(
	players: readonly T[],
	worth: (player: T) => number,
): Map<T, number> {
	const places = new Map<T, number>();
	const positions = new Set(players.map(({ position }) => position));
	for (const position of positions) {
		const sorted = players
			.filter((player) => player.position === position)
			.sort((a, b) => worth(a) - worth(b));
		for (const [index, player] of sorted.entries()) {
			places.set(player, sorted.length > 1 ? index / (sorted.length - 1) : 0.5);
		}
	}
	return places;
}
