/*
 * Plays a series in advance and puts it on the clock of a Duel, one period for each game. Winners
 * and lengths are drawn first, since the Duel needs its periods when it is built; kills and game
 * wins are then added as happenings. Farm totals span the whole series and grow with the time
 * played.
 */
import type { Random } from "../../frame/random";
import { Duel, type Side } from "./duel";
import type { Athlete } from "./script";
import {
	type Club,
	type Occasion,
	type Places,
	select,
	weighted,
} from "./selection";

export const squad: Places = { core: 4, support: 3 };

const five: Places = { core: 3, support: 2 };

/** What a player gathers in a game of half an hour. */
const farms = {
	core: {
		last_hits: 260,
		denies: 12,
		hero_damage: 18000,
		tower_damage: 3500,
		hero_healing: 300,
	},
	support: {
		last_hits: 70,
		denies: 5,
		hero_damage: 9000,
		tower_damage: 700,
		hero_healing: 2600,
	},
};

/** A series that the first to win two games wins. */
export function play(
	[home, away]: readonly [Club, Club],
	occasion: Occasion,
	random: Random,
): Duel {
	const sides: [Side, Side] = [
		select(home, occasion, five),
		select(away, occasion, five),
	];
	const games: { winner: 0 | 1; minutes: number }[] = [];
	const wins = [0, 0];
	// Ends at 2-0 or 2-1, so the Duel gets two or three periods.
	while (Math.max(...wins) < 2) {
		const chance = 0.5 + (sides[0].strength - sides[1].strength) / 2;
		const winner = random.chance(chance) ? 0 : 1;
		wins[winner] = (wins[winner] ?? 0) + 1;
		games.push({ winner, minutes: random.whole(27, 52) });
	}
	const duel = new Duel(sides, {
		periods: games.map(({ minutes }) => minutes),
		pause: 12,
	});
	// Minutes of play before the current game, without the pauses. After the loop it holds the
	// length of all games, which scales the farm totals.
	let start = 0;
	for (const { winner, minutes } of games) {
		for (const [index, side] of sides.entries()) {
			const other = sides[1 - index] as Side;
			// Nine extra kills favour the winner without ensuring the lead: 14 + 9 = 23 can still
			// face 25.
			const kills = random.whole(14, 26) + (index === winner ? 9 : 0);
			for (let left = kills; left > 0; left--) {
				kill(
					duel,
					side,
					other,
					start + 1 + random.next() * (minutes - 2),
					random,
				);
			}
		}
		// Three seconds before the game's clock runs out, so the score has changed before any
		// pause begins.
		duel.happens(start + minutes - 0.05, { score: winner ? [0, 1] : [1, 0] });
		start += minutes;
	}
	for (const athlete of sides.flatMap((side) => side.starters)) {
		const farm = farms[athlete.position === "core" ? "core" : "support"];
		// At skill 0, 90 minutes of play triple the usual figures; a skill of 1 adds about a
		// tenth.
		const rate = (start / 30) * Math.exp(athlete.skill * 0.1);
		for (const [name, usual] of Object.entries(farm)) {
			duel.grows(
				athlete,
				name,
				Math.round(random.normal(usual, usual / 6) * rate),
			);
		}
	}
	// Draws nothing at random, since it runs at every look: a core of skill 1 gets 607 in
	// gold_per_min each time.
	duel.settle = ({ athlete, stats }) => {
		const core = athlete.position === "core";
		const rate = Math.exp(athlete.skill * 0.08);
		stats.gold_per_min = Math.round((core ? 560 : 310) * rate);
		stats.xp_per_min = Math.round((core ? 640 : 420) * rate);
	};
	return duel;
}

function kill(
	duel: Duel,
	side: Side,
	other: Side,
	minute: number,
	random: Random,
): void {
	// At equal skill three cores and two supports weigh 9 to 2.
	const killer = weighted(
		random,
		side.starters,
		({ position, skill }) =>
			(position === "core" ? 3 : 1) * Math.exp(skill * 0.3),
	);
	const helpers = random
		.shuffle(side.starters.filter((athlete) => athlete !== killer))
		.slice(0, random.whole(0, 3));
	duel.happens(minute, {
		counts: [
			[killer, "kills"],
			[random.pick(other.starters), "deaths"],
			...helpers.map((helper): [Athlete, string] => [helper, "assists"]),
		],
		event: { mainType: "kill", subType: 1, athlete: killer },
	});
}
