/*
 * Makes calendars in which the whole field of athletes takes part in each fixture. They differ in
 * when the results are worked out: `events` runs a heat afresh at each call from a seed of its
 * own, `golf` makes a week at the first call and shares it among its fixtures, and `tour` works
 * out all stages while the calendar is made. The seeds are built from the season, so the same
 * setting starts from the same random numbers.
 */
import { DAY, HOUR, MINUTE } from "../../frame/clock";
import { Random } from "../../frame/random";
import { Tour } from "../play/cycling";
import { ROUNDS, Week } from "../play/golf";
import type { Athlete, Details, Script } from "../play/script";
import { type Calendar, once } from "./fixtures";

export interface Heat {
	/** Hours after the round's opening. */
	after?: number;
	bout?: number;
	details?: Details;
	script: (field: readonly Athlete[], random: Random) => Script;
}

/** Events in which all teams take part, the same number in each round. */
export const events =
	(heats: (round: number) => Heat[]): Calendar =>
	(setting) => {
		const field = setting.clubs.flatMap(({ squad }) => squad);
		const teamIds = setting.clubs.map(({ id }) => id);
		return Array.from({ length: setting.rounds }, (_, index) => {
			const round = index + 1;
			return heats(round).map(({ after = 0, bout, details, script }, heat) => {
				const name = `event ${setting.season} ${round} ${heat}`;
				return {
					round,
					start: setting.opening(round) + after * HOUR,
					teamIds,
					bout,
					details,
					// The new `Random` at each call starts the heat from the same point; a shared
					// one would go on from where the last call stopped.
					script: () => script(field, new Random(name)),
				};
			});
		}).flat();
	};

/** The week's whole and its days; the two longest traditions count for more. */
export const golf =
	(courses: readonly string[]): Calendar =>
	(setting) => {
		const field = setting.clubs.flatMap(({ squad }) => squad);
		const teamIds = setting.clubs.map(({ id }) => id);
		return Array.from({ length: setting.rounds }, (_, index) => {
			const round = index + 1;
			const random = new Random(`week ${setting.season} ${round}`);
			// The whole and the days must come from one `Week` to agree. A second one would draw
			// further numbers from `random` and end differently.
			const week = once(() => new Week(field, round % 8 === 0, random));
			const opening = setting.opening(round);
			// The courses begin again when the rounds outnumber them: with three, round 4 is at
			// the first.
			const name = courses[index % courses.length] ?? "";
			// Eight hours into the fourth day.
			const endTime = new Date(opening + 3 * DAY + 8 * HOUR).toISOString();
			const shared = { round, teamIds };
			return [
				{
					...shared,
					start: opening,
					bout: 0,
					details: { name, endTime },
					script: () => week().whole(),
				},
				...Array.from({ length: ROUNDS }, (_, day) => ({
					...shared,
					start: opening + day * DAY,
					bout: day + 1,
					script: () => week().round(day + 1),
				})),
			];
		}).flat();
	};

/** A stage in each round, with its sprints and climbs. */
export const tour =
	(towns: readonly string[]): Calendar =>
	(setting) => {
		const field = setting.clubs.flatMap(({ squad }) => squad);
		const teamIds = setting.clubs.map(({ id }) => id);
		const random = new Random(`tour ${setting.season}`);
		// One `Random` serves all stages, so the number of rounds and the order of the clubs bear
		// on the results.
		const { stages } = new Tour(field, towns, setting.rounds, random);
		return stages.flatMap((parts, index) =>
			parts.map(({ after, bout, details, script }) => {
				// `after` is in minutes here, not in hours as in a `Heat`.
				const start = setting.opening(index + 1) + after * MINUTE;
				// The length of a script is added to a time in milliseconds, so it has to be in
				// milliseconds too.
				const endTime = new Date(start + script.length).toISOString();
				return {
					round: index + 1,
					start,
					teamIds,
					bout,
					details: bout ? details : { ...details, endTime },
					script: () => script,
				};
			}),
		);
	};
