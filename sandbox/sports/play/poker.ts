/*
 * Decides a poker match at five tables, pairing the starters of both teams by index. Each table
 * draws a winner by skill and a minute for the knockout, which scores one for his team. A seat
 * without a rival is skipped.
 */
import type { Random } from "../../frame/random";
import { Duel, type Side } from "./duel";
import {
	type Club,
	type Occasion,
	type Places,
	select,
	weighted,
} from "./selection";

export const squad: Places = { player: 6 };

const five: Places = { player: 5 };

/** Five tables at which one of each team sit down together: who loses his chips is out. */
export function play(
	[home, away]: readonly [Club, Club],
	occasion: Occasion,
	random: Random,
): Duel {
	const sides: [Side, Side] = [
		select(home, occasion, five),
		select(away, occasion, five),
	];
	const duel = new Duel(sides, { periods: [60, 60], pause: 10 });
	for (const [table, athlete] of sides[0].starters.entries()) {
		const rival = sides[1].starters[table];
		if (!rival) continue;
		// A skill lead of 1 weighs e^0.4, about 1.49 to 1, or some 60% of the tables.
		const winner = weighted(random, [athlete, rival], ({ skill }) =>
			Math.exp(skill * 0.4),
		);
		const loser = winner === athlete ? rival : athlete;
		const minute = random.whole(25, 118);
		duel.happens(minute, {
			score: winner === athlete ? [1, 0] : [0, 1],
			counts: [[winner, "knockout"]],
			event: { mainType: "knockout", athlete: winner },
		});
		// The table is finished, so the winner's playing time stops as well.
		duel.leave(loser, minute);
		duel.leave(winner, minute);
	}
	return duel;
}
