/*
 * Plays out a rugby match in advance, as tries, kicks and cards in a `Duel`. The substitutions are
 * entered first, because the scorers, kickers and booked players are drawn from those whom
 * `duel.playing` finds on the pitch at that minute. Running figures such as tackles are drawn per
 * player instead, and `settle` marks who started, who came on and who lasted the full game.
 */
import type { Random } from "../../frame/random";
import { Duel, type Side } from "./duel";
import type { Athlete } from "./script";
import {
	type Club,
	type Occasion,
	often,
	type Places,
	select,
	weighted,
} from "./selection";

export const squad: Places = {
	forward_front: 6,
	forward_second: 4,
	forward_back: 6,
	half_scrum: 2,
	half_fly: 2,
	center: 4,
	back_outside: 6,
};

const fifteen: Places = {
	forward_front: 3,
	forward_second: 2,
	forward_back: 3,
	half_scrum: 1,
	half_fly: 1,
	center: 2,
	back_outside: 3,
};
const bench: Places = {
	forward_front: 2,
	forward_second: 1,
	forward_back: 1,
	half_scrum: 1,
	center: 1,
	back_outside: 1,
};

const tries: Places = {
	forward_front: 0.6,
	forward_second: 0.6,
	forward_back: 1.2,
	half_scrum: 1.2,
	half_fly: 1,
	center: 2,
	back_outside: 3.5,
};

export function play(
	[home, away]: readonly [Club, Club],
	occasion: Occasion,
	random: Random,
): Duel {
	const sides: [Side, Side] = [
		select(home, occasion, fifteen, bench),
		select(away, occasion, fifteen, bench),
	];
	const duel = new Duel(sides, {
		periods: [40, 40],
		pause: 12,
		added: [1, 2],
	});
	for (const side of sides) {
		for (const into of side.bench) {
			// Changes are made by minute 72, so a starter still on at 79 has not been replaced
			// yet. That way the two front forwards on the bench relieve two different starters.
			const out = side.starters.find(
				(athlete) =>
					athlete.position === into.position &&
					duel.playing(side, 79).includes(athlete),
			);
			if (out) duel.substitute(out, into, random.whole(45, 72));
		}
	}
	// From 2 to just under 79.5, so a conversion 0.4 minutes after a try still falls within the
	// 80.
	const minute = () => 2 + random.next() * 77.5;
	for (const [index, side] of sides.entries()) {
		const other = sides[1 - index] as Side;
		const edge = 1 + side.strength - other.strength;
		// A `worth` of 0, as for a missed penalty, leaves the score out but still counts for the
		// kicker.
		const kicks = (name: string, worth: number, at: number) => {
			const kicker = best(duel.playing(side, at));
			duel.happens(at, {
				score: worth ? (index ? [0, worth] : [worth, 0]) : undefined,
				counts: [[kicker, name]],
				event: { mainType: name, athlete: kicker },
			});
		};
		for (let times = often(random, 2.6 * edge); times > 0; times--) {
			const at = minute();
			const playing = duel.playing(side, at);
			// An outside back of skill 0 weighs 3.5, a front forward 0.6; skill 1 multiplies
			// either by about 1.49.
			const athlete = weighted(
				random,
				playing,
				({ position, skill }) => (tries[position] ?? 1) * Math.exp(skill * 0.4),
			);
			duel.happens(at, {
				score: index ? [0, 5] : [5, 0],
				counts: [[athlete, "try_goal"]],
				event: { mainType: "try_goal", athlete },
			});
			// Drawn from everybody on the pitch, the scorer included; if it hits him, the try has
			// no assist.
			const helper = random.pick(playing);
			if (helper !== athlete) {
				duel.happens(at, {
					counts: [[helper, "assist"]],
					event: { mainType: "assist", athlete: helper },
				});
			}
			if (random.chance(0.7)) kicks("conversion", 2, at + 0.4);
		}
		// Unlike tries, the number of penalty kicks does not depend on the strength of the sides.
		for (let times = often(random, 2.4); times > 0; times--) {
			if (random.chance(0.8)) kicks("drop_goal_penalty", 3, minute());
			else kicks("penalty_miss", 0, minute());
		}
		if (random.chance(0.1)) kicks("drop_goal", 3, minute());
		if (random.chance(0.4)) {
			const at = minute();
			const athlete = random.pick(duel.playing(side, at));
			duel.happens(at, {
				counts: [[athlete, "yellow_card"]],
				event: { mainType: "yellow_card", athlete },
			});
		}
		for (const athlete of [...side.starters, ...side.bench]) {
			const back = athlete.position.startsWith("forward") ? 0 : 1;
			// Substitutes get about a third of the means: a forward from the bench averages 3.5
			// tackles where a starter has 10.
			const part = side.bench.includes(athlete) ? 0.35 : 1;
			duel.grows(athlete, "tackle", often(random, (back ? 6 : 10) * part));
			duel.grows(
				athlete,
				"meter_gained",
				often(random, (back ? 45 : 18) * part),
			);
			duel.grows(athlete, "turnover", often(random, 0.4 * part));
			duel.grows(athlete, "turnover_conceded", often(random, 0.5 * part));
		}
	}
	const starters = new Set(sides.flatMap((side) => side.starters));
	duel.settle = ({ athlete, minutes, stats }, over) => {
		if (!starters.has(athlete)) stats.substitution = 1;
		else stats.started = 1;
		// Waits for the end of the match, and only a player with at least 80 minutes gets it.
		if (over && minutes >= 80) stats.full_game = 1;
	};
	return duel;
}

/** The kicker: the fly-half, or whoever comes nearest. */
const best = (playing: readonly Athlete[]): Athlete =>
	(playing.find(({ position }) => position === "half_fly") ??
		playing.at(-1)) as Athlete;
