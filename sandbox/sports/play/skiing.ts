/*
 * Settles three kinds of ski contest in full: a cross-country race, a biathlon and a jumping
 * event. Each function draws rankings from the given random source, turns places into minutes or
 * metres, and hands a Race its runners and the lines to be told. The draws follow one another from
 * one source, so adding, dropping or moving one changes the later results.
 */
import type { Random } from "../../frame/random";
import { known, placed, Race, type Runner, ranking, type Told } from "./race";
import type { Athlete } from "./script";
import type { Places } from "./selection";

/**
 * Positions as `select` takes them; one that is not named here gets no starter.
 */
export const crossCountry: Places = { men: 5, women: 5, manager: 1 };
export const biathlon: Places = { men: 4, women: 4 };
export const jumpers: Places = { player: 5 };

/** How many of those who come through are told about. */
const TOLD = 10;

/** A race of men or women; the teams' managers are placed by their best. */
export function race(
	field: readonly Athlete[],
	managers: readonly Athlete[],
	kilometres: number,
	random: Random,
): Race {
	const order = ranking(field, random);
	const halfway = ranking(field, random);
	// In minutes: over 10 kilometres the winner ends at 25, and the halfway ranks are told from
	// 12.5 on.
	const winner = kilometres * 2.5;
	const sprint = winner / 2;
	const told: Told[] = halfway.slice(0, 5).map((athlete, index) => ({
		minute: sprint + index * 0.05,
		mainType: `sprint_rank${index + 1}`,
		athlete,
		place: index + 1,
	}));
	const runners: Runner[] = order.map((athlete, index) => {
		const ends = winner + index * 0.12;
		if (index < TOLD) {
			const place = index + 1;
			told.push({ minute: ends, mainType: `rank${place}`, athlete, place });
		}
		const first = halfway.indexOf(athlete);
		return {
			athlete,
			starts: 0,
			ends,
			stats: known(
				[
					sprint + 1,
					first < 10 ? placed("cc_ski", first + 1, "sprint_rank") : {},
				],
				[ends, placed("cc_ski", index + 1)],
			),
		};
	});
	// One gap beyond the last finisher, so the managers are placed when all runners are in: ten
	// runners over 10 kilometres give 26.2, the last ending at 26.08.
	const minutes = winner + order.length * 0.12;
	// A set keeps the order of first entry, which ranks teams by their best runner: 7, 3, 7, 5
	// becomes 7, 3, 5, and the manager of team 3 is second.
	const teams = [...new Set(order.map(({ teamId }) => teamId))];
	for (const athlete of managers) {
		const place = teams.indexOf(athlete.teamId) + 1;
		const stats = placed("cc_ski", place);
		runners.push({
			athlete,
			starts: 0,
			ends: minutes,
			stats: known([minutes, stats]),
		});
	}
	return new Race(minutes, runners, told);
}

/** Skiing and shooting: four rounds at the range, a loop for each miss. */
export function shoot(field: readonly Athlete[], random: Random): Race {
	const skiing = ranking(field, random);
	const misses = new Map(
		field.map((athlete) => [
			athlete,
			Array.from({ length: 20 }, () => random.chance(0.11)).filter(Boolean)
				.length,
		]),
	);
	// Minutes lost by place and misses. A miss costs as much as three skiing places: the fastest
	// skier with three misses loses 1.35 and falls behind the fifth with one, who loses 1.05.
	const lost = (athlete: Athlete) =>
		skiing.indexOf(athlete) * 0.15 + (misses.get(athlete) ?? 0) * 0.45;
	const order = [...field].sort((a, b) => lost(a) - lost(b));
	// A draw of its own, not worked out from the skiing or the misses.
	const loops = ranking(field, random);
	const told: Told[] = [];
	const runners = order.map((athlete, index): Runner => {
		const ends = 34 + lost(athlete);
		const place = index + 1;
		if (index < TOLD) {
			told.push({ minute: ends, mainType: `rank${place}`, athlete, place });
		}
		const miss = misses.get(athlete) ?? 0;
		return {
			athlete,
			starts: 0,
			ends,
			stats: known(
				[28, miss ? { miss } : { perfect: 1 }],
				[
					ends,
					{
						...placed("biathlon", place),
						...placed("biathlon", skiing.indexOf(athlete) + 1, "time_rank"),
						...placed("biathlon", loops.indexOf(athlete) + 1, "loop_rank"),
					},
				],
			),
		};
	});
	return new Race(34 + Math.max(...field.map(lost)) + 1, runners, told);
}

/** Two jumps each. */
export function jump(
	field: readonly Athlete[],
	hill: number,
	random: Random,
): Race {
	const jumps = [1, 2].map(() => {
		const order = ranking(field, random);
		return new Map(
			order.map((athlete, index) => [
				athlete,
				{ place: index + 1, metres: hill + 8 - index * 0.5 },
			]),
		);
	});
	const [first, second] = jumps;
	const metres = (athlete: Athlete) =>
		(first?.get(athlete)?.metres ?? 0) + (second?.get(athlete)?.metres ?? 0);
	// The sum decides, not the single places: on a hill of 120, second twice makes 255 metres and
	// beats first and fourth with 254.5. Equal sums keep the field's order.
	const order = [...field].sort((a, b) => metres(b) - metres(a));
	const record = random.chance(0.2);
	const told: Told[] = [];
	const runners = order.map((athlete, index): Runner => {
		const place = index + 1;
		const one = first?.get(athlete) ?? { place: 0, metres: 0 };
		const two = second?.get(athlete) ?? { place: 0, metres: 0 };
		// The order runs from the best down, so the first one found of a team is its best.
		const best = order.find(({ teamId }) => teamId === athlete.teamId);
		if (index < TOLD) {
			told.push({ minute: 95, mainType: `rank${place}`, athlete, place });
		}
		return {
			athlete,
			starts: 0,
			ends: 95,
			stats: known(
				[
					45,
					{
						...placed("ski_jump", one.place, "round1_rank"),
						distance: one.metres,
						...(one.place === 1 ? { longest_round_jump: 1 } : {}),
					},
				],
				[
					95,
					{
						...placed("ski_jump", place),
						...placed("ski_jump", two.place, "round2_rank"),
						distance: Math.max(one.metres, two.metres),
						...(best === athlete ? { best_in_team: 1 } : {}),
						...(record && place === 1 ? { hill_record: 1 } : {}),
					},
				],
			),
		};
	});
	return new Race(96, runners, told);
}
