/*
 * Decides a whole curling match in advance: ends are drawn until the scores differ, then placed as
 * happenings on the clock of a Duel with one long period. The counts for the winning side follow
 * at the closing minute. Shot percentages are drawn once and written into the stats by the settle
 * hook.
 */
import type { Random } from "../../frame/random";
import { Duel, type Side } from "./duel";
import { type Club, type Occasion, type Places, select } from "./selection";

const MINUTES_AN_END = 14;

export const men: Places = {
	male_lead: 2,
	male_second: 1,
	male_vice_skip: 1,
	male_skip: 1,
};
export const women: Places = {
	female_lead: 2,
	female_second: 1,
	female_vice_skip: 1,
	female_skip: 1,
};

const four: Places = {
	male_lead: 1,
	male_second: 1,
	male_vice_skip: 1,
	male_skip: 1,
	female_lead: 1,
	female_second: 1,
	female_vice_skip: 1,
	female_skip: 1,
};

/** Eight ends, and more until one team is ahead. */
export function play(
	[home, away]: readonly [Club, Club],
	occasion: Occasion,
	random: Random,
): Duel {
	const sides: [Side, Side] = [
		select(home, occasion, four),
		select(away, occasion, four),
	];
	const ends: { index: number; points: number }[] = [];
	const scores = [0, 0];
	// An end may bring 0 points, so a tie after eight can last through several more. Once the loop
	// is left the scores differ, which the choice of the winner relies on.
	while (ends.length < 8 || scores[0] === scores[1]) {
		const chance = 0.5 + (sides[0].strength - sides[1].strength) / 2;
		const index = random.chance(chance) ? 0 : 1;
		const points = random.pick([0, 1, 1, 1, 2, 2, 3]);
		scores[index] = (scores[index] ?? 0) + points;
		ends.push({ index, points });
	}
	const duel = new Duel(sides, {
		periods: [ends.length * MINUTES_AN_END],
		pause: 0,
	});
	for (const [end, { index, points }] of ends.entries()) {
		const side = sides[index] as Side;
		duel.happens((end + 1) * MINUTES_AN_END - 0.1, {
			score: index ? [0, points] : [points, 0],
			counts: side.starters.map((athlete) => [athlete, "points", points]),
			event: {
				mainType: "points",
				subType: points,
				minute: end + 1,
				teamId: side.teamId,
			},
		});
	}
	const winner = sides[(scores[0] ?? 0) > (scores[1] ?? 0) ? 0 : 1];
	duel.happens(duel.minutes, {
		counts: winner.starters.map((athlete) => [athlete, "team_victory"]),
		// The score sheet knows its last column by this minute.
		event: { mainType: "team_victory", minute: 100, teamId: winner.teamId },
	});
	// Drawn once here, since settle runs at every look and must give the same figure; a skill of 1
	// centres it on 78.
	const hits = new Map(
		sides
			.flatMap((side) => side.starters)
			.map((athlete) => [
				athlete,
				Math.round(Math.min(98, random.normal(74 + athlete.skill * 4, 8))),
			]),
	);
	duel.settle = ({ athlete, stats }, over) => {
		const percentage = hits.get(athlete) ?? 0;
		stats.hit_percentage = percentage;
		// After the match 75 gives percentage60 and 15 in percents_over60, while exactly 60 gives
		// the first alone.
		if (!over || percentage < 60) return;
		stats.percentage60 = 1;
		if (percentage > 60) stats.percents_over60 = percentage - 60;
	};
	return duel;
}
