/*
 * Plays out a football match in advance, as incidents at chosen minutes in a `Duel`. `play`
 * selects both sides, then settles who leaves the pitch and when, because the later steps ask
 * `duel.playing` who is on at a given minute. Goals, missed penalties and saves follow, and
 * `settle` derives figures such as playing time and clean sheets from what was counted. The steps
 * share one `random`, so a draw added or moved changes what the later ones get.
 */
import type { Random } from "../../frame/random";
import { Duel, type Side } from "./duel";
import { type Athlete, count } from "./script";
import {
	absence,
	type Club,
	type Occasion,
	often,
	type Places,
	select,
	weighted,
} from "./selection";

export const squad: Places = {
	goalkeeper: 3,
	defender: 8,
	midfielder: 8,
	forward: 6,
};

/**
 * Each formation adds up to eleven with one goalkeeper, and fields at least three defenders.
 */
const formations: Places[] = [
	{ goalkeeper: 1, defender: 4, midfielder: 4, forward: 2 },
	{ goalkeeper: 1, defender: 4, midfielder: 3, forward: 3 },
	{ goalkeeper: 1, defender: 3, midfielder: 5, forward: 2 },
	{ goalkeeper: 1, defender: 4, midfielder: 5, forward: 1 },
	{ goalkeeper: 1, defender: 3, midfielder: 4, forward: 3 },
];
const bench: Places = { goalkeeper: 1, defender: 2, midfielder: 2, forward: 2 };

const scoring: Places = {
	goalkeeper: 0,
	defender: 0.7,
	midfielder: 2.5,
	forward: 5,
};
const passing: Places = {
	goalkeeper: 0.1,
	defender: 1.5,
	midfielder: 4,
	forward: 2.5,
};

/**
 * Weight for a draw: the position's base times a factor that grows with skill. A forward of skill
 * 0 weighs 5 for scoring, one of skill 1 about 8.2 (5 × e^0.5). A position absent from the table
 * weighs 0, as the goalkeeper does in `scoring`.
 */
const likely = (places: Places) => (athlete: Athlete) =>
	(places[athlete.position] ?? 0) * Math.exp(athlete.skill * 0.5);

export function play(
	[home, away]: readonly [Club, Club],
	occasion: Occasion,
	random: Random,
	{ decides = false } = {},
): Duel {
	const sides = [home, away].map((club) =>
		select(club, occasion, random.pick(formations), bench),
	) as [Side, Side];
	const duel = new Duel(sides, {
		periods: [45, 45],
		pause: 15,
		added: [random.whole(1, 4), random.whole(3, 6)],
	});
	// From 1 to just under 89.9, which leaves the stoppage time without drawn goals.
	const minute = () => 1 + random.next() * 88.9;

	for (const side of sides) {
		// Who is banned from the next round was sent off in this one.
		const sentOff = side.starters.find(
			(athlete) =>
				athlete.position !== "goalkeeper" &&
				absence(athlete, { ...occasion, round: occasion.round + 1 }) ===
					"suspended",
		);
		// The player to be sent off is passed in so that he is not substituted first: his red card
		// may come as late as minute 85, after a change at 52.
		change(duel, side, sentOff, random);
		discipline(duel, side, sentOff, random);
	}
	// A second loop, since a goal also counts for the opponents on the pitch: the changes and
	// dismissals of both sides must be in place before the first one is drawn.
	for (const [index, side] of sides.entries()) {
		const other = sides[1 - index] as Side;
		// Index 0 is the home side, with the higher base. With strengths 0.1 at home and 0 away
		// the means are 1.5 × 1.1 = 1.65 and 1.15 × 0.9 = 1.035. The floor of 0.3 below keeps a
		// far weaker side from a mean of zero or less.
		const mean = (index ? 1.15 : 1.5) * (1 + side.strength - other.strength);
		for (let goals = often(random, Math.max(0.3, mean)); goals > 0; goals--) {
			const at = minute();
			if (random.chance(0.03)) ownGoal(duel, side, other, at, random);
			else goal(duel, side, other, at, random);
		}
		if (random.chance(0.04)) {
			const at = minute();
			goal(duel, side, other, at, random, at + 2);
		}
		if (random.chance(0.06)) missedPenalty(duel, side, other, minute(), random);
		saves(duel, side, minute, random);
	}

	duel.settle = ({ athlete, minutes, stats }, over) => {
		stats.playtime1 = 1;
		if (minutes >= 60) {
			stats.playtime60 = 1;
			// `conceded_goal` counts only goals that fell while the player was on, so one who
			// leaves at 70 keeps his clean sheet when his team concedes at 80.
			if (!stats.conceded_goal && athlete.position !== "forward") {
				stats.clean_sheet = 1;
			}
		}
		if (over && minutes >= 90) stats.playtime90 = 1;
		const balance = count(stats, "plus_minus");
		if (balance > 0) stats.impact_positive = 1;
		if (balance < 0) stats.impact_negative = 1;
	};
	// Has to follow the goals above, as it reads the score at the end of the match. The score
	// itself stays level; only the winner is set.
	if (decides) {
		const [first, second] = duel.at(duel.length).score ?? [0, 0];
		// A level cup match goes to penalties.
		if (first === second) duel.winningTeamId = random.pick(sides).teamId;
	}
	return duel;
}

function change(
	duel: Duel,
	side: Side,
	sentOff: Athlete | undefined,
	random: Random,
): void {
	const fresh = side.bench.filter(({ position }) => position !== "goalkeeper");
	const tired = random.shuffle(
		side.starters.filter(
			(athlete) => athlete.position !== "goalkeeper" && athlete !== sentOff,
		),
	);
	// In ascending order, so the changes are made in the order of play.
	const minutes = Array.from({ length: random.whole(3, 5) }, () =>
		random.whole(52, 88),
	).sort((a, b) => a - b);
	for (const minute of minutes) {
		const into = fresh.pop();
		// Prefers a starter of the same position, else takes the first of the shuffled ones.
		// Whoever goes off is removed from `tired` and so cannot go off twice; when either list
		// runs dry the remaining changes are dropped.
		const out =
			tired.find(({ position }) => position === into?.position) ?? tired[0];
		if (!into || !out) return;
		tired.splice(tired.indexOf(out), 1);
		duel.substitute(out, into, minute);
	}
}

function discipline(
	duel: Duel,
	side: Side,
	sentOff: Athlete | undefined,
	random: Random,
): void {
	// Starts with the player to be sent off, who thus gets no yellow card besides the red. A
	// second draw of the same player is skipped, so a side may see fewer cards than were drawn.
	const booked = new Set([sentOff]);
	for (let cards = often(random, 1.8); cards > 0; cards--) {
		const minute = 5 + random.next() * 84;
		const athlete = random.pick(duel.playing(side, minute));
		if (booked.has(athlete)) continue;
		booked.add(athlete);
		duel.happens(minute, {
			counts: [[athlete, "yellow_card"]],
			event: { mainType: "yellow_card", athlete },
		});
	}
	if (!sentOff) return;
	const minute = random.whole(30, 85);
	duel.leave(sentOff, minute);
	duel.happens(minute, {
		counts: [[sentOff, "red_card"]],
		event: { mainType: "red_card", athlete: sentOff },
	});
}

/** What a goal means for everybody on the pitch. */
function onPitch(
	duel: Duel,
	side: Side,
	other: Side,
	minute: number,
): [Athlete, string, number?][] {
	// The scoring side gets plus one, the other side minus one. `conceded_goal` goes to the whole
	// team on the pitch, not just the goalkeeper, because `settle` reads it for defenders and
	// midfielders too.
	return [
		...duel
			.playing(side, minute)
			.map((athlete): [Athlete, string] => [athlete, "plus_minus"]),
		...duel
			.playing(other, minute)
			.flatMap((athlete): [Athlete, string, number?][] => [
				[athlete, "plus_minus", -1],
				[athlete, "conceded_goal"],
			]),
	];
}

/** With `until` the goal is taken back: the referee looked at the pictures. */
function goal(
	duel: Duel,
	side: Side,
	other: Side,
	minute: number,
	random: Random,
	until?: number,
): void {
	const playing = duel.playing(side, minute);
	const scorer = weighted(random, playing, likely(scoring));
	const score = duel.sides[0] === side ? ([1, 0] as const) : ([0, 1] as const);
	duel.happens(minute, {
		until,
		score,
		counts: [[scorer, "goal"], ...onPitch(duel, side, other, minute)],
		event: { mainType: "goal", athlete: scorer },
	});
	// One goal in ten comes with a penalty caused by an opponent; of the other nine tenths 80%
	// have an assist, so 72% of goals do. Both carry the same `until` as the goal, to be taken
	// back together with it.
	if (random.chance(0.1)) {
		const culprit = random.pick(duel.playing(other, minute));
		duel.happens(minute, {
			until,
			counts: [[culprit, "penalty_caused"]],
			event: { mainType: "penalty_caused", athlete: culprit },
		});
	} else if (random.chance(0.8)) {
		const others = playing.filter((athlete) => athlete !== scorer);
		const helper = weighted(random, others, likely(passing));
		duel.happens(minute, {
			until,
			counts: [[helper, "assist"]],
			event: { mainType: "assist", athlete: helper },
		});
	}
}

function ownGoal(
	duel: Duel,
	side: Side,
	other: Side,
	minute: number,
	random: Random,
): void {
	// `side` gets the goal, but the culprit is a defender of `other`; through `onPitch` he also
	// shares the minus of his team.
	const defenders = duel
		.playing(other, minute)
		.filter(({ position }) => position === "defender");
	const athlete = random.pick(defenders);
	duel.happens(minute, {
		score: duel.sides[0] === side ? [1, 0] : [0, 1],
		counts: [[athlete, "own_goal"], ...onPitch(duel, side, other, minute)],
		event: { mainType: "own_goal", athlete },
	});
}

function missedPenalty(
	duel: Duel,
	side: Side,
	other: Side,
	minute: number,
	random: Random,
): void {
	const athlete = weighted(random, duel.playing(side, minute), likely(scoring));
	duel.happens(minute, {
		counts: [[athlete, "penalty_miss"]],
		event: { mainType: "penalty_miss", athlete },
	});
	const keeper = goalkeeper(duel, other, minute);
	// In three of ten cases the miss is nobody's save.
	if (!keeper || random.chance(0.3)) return;
	duel.happens(minute, {
		counts: [[keeper, "penalty_save"]],
		event: { mainType: "penalty_save", athlete: keeper },
	});
}

function saves(
	duel: Duel,
	side: Side,
	minute: () => number,
	random: Random,
): void {
	// Sorted before numbering, so that `n` counts the saves in the order of play: draws of 70, 12
	// and 40 become save 1 at 12, 2 at 40 and 3 at 70.
	const minutes = Array.from({ length: often(random, 3.2) }, minute);
	for (const [index, at] of minutes.sort((a, b) => a - b).entries()) {
		const athlete = goalkeeper(duel, side, at);
		if (!athlete) continue;
		duel.happens(at, {
			counts: [[athlete, "keeper_save"]],
			event: { mainType: "keeper_save", athlete, n: index + 1 },
		});
	}
}

const goalkeeper = (duel: Duel, side: Side, minute: number) =>
	duel.playing(side, minute).find(({ position }) => position === "goalkeeper");
