import { type RangeSet, ranges } from "../../../kelvane-rules";
import type { Random } from "../../frame/random";
import { Duel, type Happens, type Side } from "./duel";
import { type Athlete, count, type Stats } from "./script";
import {
	type Club,
	type Occasion,
	type Places,
	select,
	weighted,
} from "./selection";

export const squad: Places = {
	goalkeeper: 3,
	batman: 6,
	bowler: 7,
	allrounder: 4,
};

const eleven: Places = { goalkeeper: 1, batman: 4, bowler: 4, allrounder: 2 };
const bench: Places = { batman: 1, bowler: 2, allrounder: 1 };

/** Who goes in first. */
const order = ["batman", "goalkeeper", "allrounder", "bowler"];
/** How much better or worse than his skill says somebody bats. */
const bats: Places = {
	batman: 0.5,
	goalkeeper: 0.2,
	allrounder: 0,
	bowler: -1.8,
};

const OVERS = 20;
const MINUTES_A_BALL = 0.7;

/** A ball and what came of it. */
interface Ball {
	counts: Count[];
	runs: number;
	/** Those that fell in the innings so far. */
	wickets: number;
	more: Happens[];
}

type Count = [Athlete, string, number?];

/** A twenty-over match. */
export function play(
	[home, away]: readonly [Club, Club],
	occasion: Occasion,
	random: Random,
): Duel {
	const sides: [Side, Side] = [
		select(home, occasion, eleven, bench),
		select(away, occasion, eleven, bench),
	];
	const first = random.chance(0.5) ? 0 : 1;
	const second = first ? 0 : 1;
	const opening = innings(sides, first, random);
	const target = total(opening) + 1;
	const chase = innings(sides, second, random, target);
	const duel = new Duel(sides, {
		periods: [opening, chase].map((balls) => balls.length * MINUTES_A_BALL),
		pause: 18,
	});
	const all = [...opening, ...chase];
	for (const [index, { counts, runs, more }] of all.entries()) {
		const minute = (index + 1) * MINUTES_A_BALL;
		const batting = index < opening.length ? first : second;
		duel.happens(minute, { counts, score: batting ? [0, runs] : [runs, 0] });
		for (const what of more) duel.happens(minute, what);
	}
	duel.tells = (minute) => {
		// Half a ball more, because minutes are not exact.
		const bowled = Math.floor(minute / MINUTES_A_BALL + 0.5);
		const innings = [
			opening.slice(0, bowled),
			chase.slice(0, Math.max(0, bowled - opening.length)),
		];
		if (first) innings.reverse();
		const [home, away] = innings as [Ball[], Ball[]];
		return {
			subScore: [home.at(-1)?.wickets ?? 0, away.at(-1)?.wickets ?? 0],
			phases: [overs(home.length), overs(away.length)],
		};
	};
	// Level scores lead to one more over, of which only the winner is told.
	if (total(opening) === total(chase)) {
		duel.winningTeamId = random.pick(sides).teamId;
	}

	duel.settle = ({ athlete, stats }) => {
		stats.started = 1;
		const balls = count(stats, "delivery");
		delete stats.delivery;
		if (balls) {
			stats.over = balls / 6;
			rate("economy", stats, stats.over, count(stats, "conceded_run"));
		}
		const faced = count(stats, "ball");
		if (athlete.position !== "bowler") {
			rate("strike_rate", stats, faced, count(stats, "run") * 100);
		}
	};
	return duel;
}

/** One team's turn to bat; a `target` ends it when reached. */
function innings(
	sides: readonly [Side, Side],
	batting: 0 | 1,
	random: Random,
	target = Number.POSITIVE_INFINITY,
): Ball[] {
	const field = sides[batting ? 0 : 1];
	const waiting = [...sides[batting].starters].sort(
		(a, b) => order.indexOf(a.position) - order.indexOf(b.position),
	);
	let striker = waiting.shift() as Athlete;
	let partner = waiting.shift() as Athlete;
	const scored = new Map<Athlete, number>();
	const taken = new Map<Athlete, number>();
	const balls: Ball[] = [];
	let wickets = 0;
	let all = 0;

	for (const bowler of attack(field, random)) {
		let conceded = 0;
		for (let ball = 1; ball <= 6; ball++) {
			const result = outcome(striker, bowler, balls.length, random);
			const runs = result === "out" ? 0 : result;
			const counts: Count[] = [
				[striker, "ball"],
				[bowler, "delivery"],
			];
			const more: Happens[] = [];
			const before = scored.get(striker) ?? 0;
			if (runs) {
				counts.push([striker, "run", runs], [bowler, "conceded_run", runs]);
				if (runs === 4) more.push(single(striker, "boundary"));
				if (runs === 6) more.push(single(striker, "six"));
				more.push(...milestone(striker, before, before + runs));
				scored.set(striker, before + runs);
			}
			if (result === "out") {
				wickets++;
				more.push(...dismissal(bowler, field, taken, random));
				if (!before && striker.position !== "bowler") {
					more.push(single(striker, "duck_dismissal"));
				}
			}
			conceded += runs;
			all += runs;
			if (ball === 6 && !conceded) {
				more.push(single(bowler, "maiden_over"));
			}
			balls.push({ counts, runs, wickets, more });
			if (wickets === 10 || all >= target) return balls;
			if (result === "out") striker = waiting.shift() as Athlete;
			const crossed = runs % 2 === 1;
			if (crossed !== (ball === 6)) [striker, partner] = [partner, striker];
		}
	}
	return balls;
}

/** The bowler of each over: nobody bowls two in a row or more than four. */
function attack(side: Side, random: Random): Athlete[] {
	const left = new Map(
		side.starters
			.filter(({ position }) => position === "bowler")
			.map((athlete) => [athlete, 4]),
	);
	for (const athlete of side.starters) {
		if (athlete.position === "allrounder") left.set(athlete, 2);
	}
	const bowlers: Athlete[] = [];
	for (let over = 0; over < OVERS; over++) {
		const able = [...left].filter(([athlete]) => athlete !== bowlers.at(-1));
		const most = Math.max(...able.map(([, overs]) => overs));
		const [next] = random.pick(able.filter(([, overs]) => overs === most));
		left.set(next, most - 1);
		bowlers.push(next);
	}
	return bowlers;
}

/** The runs of a ball, or the batter's end. */
function outcome(
	striker: Athlete,
	bowler: Athlete,
	ball: number,
	random: Random,
): number | "out" {
	const edge = striker.skill + (bats[striker.position] ?? 0) - bowler.skill;
	const late = ball > 90 ? 1.5 : 1;
	return weighted(
		random,
		[
			["out", 0.045 * Math.exp(-0.2 * edge) * late],
			[6, 0.05 * Math.exp(0.25 * edge) * late],
			[4, 0.115 * Math.exp(0.2 * edge)],
			[2, 0.07],
			[1, 0.39],
			[0, 0.32 / late],
		] as const,
		([, chance]) => chance,
	)[0];
}

/** Who gets the wicket: the bowler, with or without help, or the field alone. */
function dismissal(
	bowler: Athlete,
	field: Side,
	taken: Map<Athlete, number>,
	random: Random,
): Happens[] {
	const keeper = field.starters.find(
		({ position }) => position === "goalkeeper",
	) as Athlete;
	const fielders = field.starters.filter((athlete) => athlete !== bowler);
	const way = random.next();
	if (way < 0.07) {
		const thrower = random.pick(fielders);
		if (way < 0.03) return [single(thrower, "run_out")];
		const catcher = thrower === keeper ? bowler : keeper;
		return [
			single(thrower, "run_out_thrown"),
			single(catcher, "run_out_caught"),
		];
	}
	const wickets = (taken.get(bowler) ?? 0) + 1;
	taken.set(bowler, wickets);
	const happens = [single(bowler, "wicket")];
	if (wickets === 4) happens.push(single(bowler, "wicket_haul4"));
	if (wickets === 5) {
		happens.push(single(bowler, "wicket_haul5", "wicket_haul4"));
	}
	if (way < 0.12) happens.push(single(keeper, "stumping"));
	else if (way < 0.7) {
		const catcher = random.chance(0.25) ? keeper : random.pick(fielders);
		happens.push(single(catcher, "caught"));
	}
	return happens;
}

function milestone(batter: Athlete, before: number, runs: number): Happens[] {
	if (before < 50 && runs >= 50) return [single(batter, "half_century")];
	if (before < 100 && runs >= 100) {
		return [single(batter, "century", "half_century")];
	}
	return [];
}

/** Worth more or less in other forms of the game. */
const byForm = new Set([
	"wicket",
	"wicket_haul4",
	"wicket_haul5",
	"maiden_over",
	"duck_dismissal",
	"half_century",
	"century",
]);

/** The plain name, which the tables show, and that of the form, which earns the points. */
function counted(athlete: Athlete, name: string, times = 1): Count[] {
	const plain: Count = [athlete, name, times];
	return byForm.has(name) ? [plain, [athlete, `${name}_t20`, times]] : [plain];
}

/** Something that counts once, in place of a lesser thing that had been counted. */
function single(athlete: Athlete, name: string, lesser?: string): Happens {
	// Readers know the form of these two by themselves.
	const known = name === "wicket" || name === "duck_dismissal";
	return {
		counts: [
			...counted(athlete, name),
			...(lesser ? counted(athlete, lesser, -1) : []),
		],
		event: {
			mainType: byForm.has(name) && !known ? `${name}_t20` : name,
			athlete,
		},
	};
}

/** Counts the band in which a player's rate lies. */
function rate(name: string, stats: Stats, times: number, sum: number): void {
	const set: RangeSet | undefined = ranges.cricket?.[`${name}_t20`];
	if (!set || times < set.min_n) return;
	const value = sum / times;
	for (const band of bands) {
		const bounds = set[band];
		if (!bounds) continue;
		const { "<": below, "<=": most, ">=": least, ">": above } = bounds;
		if (
			(below === undefined || value < below) &&
			(most === undefined || value <= most) &&
			(least === undefined || value >= least) &&
			(above === undefined || value > above)
		) {
			stats[`${name}_${band}`] = 1;
		}
	}
}

const bands = ["great", "good", "okay", "bad", "worse", "awful"] as const;

/** Overs as they are written: 18.3 is eighteen and three balls. */
const overs = (balls: number): number =>
	Math.floor(balls / 6) + (balls % 6) / 10;

const total = (balls: readonly Ball[]): number =>
	balls.reduce((sum, { runs }) => sum + runs, 0);
