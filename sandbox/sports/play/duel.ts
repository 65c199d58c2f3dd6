import { MINUTE } from "../../frame/clock";
import {
	type Athlete,
	add,
	type Details,
	type Entry,
	type Incident,
	type Line,
	type Picture,
	type Script,
} from "./script";

/** One of the two teams of a match. */
export interface Side {
	readonly teamId: number;
	/** The advantage over an average team, as a share. */
	readonly strength: number;
	readonly starters: readonly Athlete[];
	readonly bench: readonly Athlete[];
	readonly entries: readonly Entry[];
}

export interface Timing {
	/** Minutes of play in each period. */
	periods: readonly number[];
	/** Minutes between two periods. */
	pause: number;
	/** Minutes added at the end of each period, during which the clock stands. */
	added?: readonly number[];
}

type Told = Pick<Incident, "mainType"> &
	Partial<Pick<Incident, "subType" | "minute" | "athlete" | "teamId" | "n">>;

/** Something that changes the match at a moment, and may be taken back at a later one. */
interface Happening {
	at: number;
	until: number;
	counts: readonly [Athlete, string, number?][];
	score?: readonly [home: number, away: number];
	incident?: Incident;
}

export interface Happens {
	counts?: readonly [Athlete, string, number?][];
	score?: readonly [home: number, away: number];
	event?: Told;
	/** Minute at which it is taken back. */
	until?: number;
}

/** The minutes from which and to which somebody plays. */
interface Stay {
	from: number;
	to: number;
}

/** A match of two teams, told by the minutes of its clock. */
export class Duel implements Script {
	readonly sides: readonly [Side, Side];
	readonly length: number;
	/** Minutes of play in all periods. */
	readonly minutes: number;
	/** Sets figures that follow from a player's counts, at every look. */
	settle: (line: Line, over: boolean) => void = () => {};
	/** What else the match's record tells at a minute. */
	tells: (minute: number) => Details | undefined = () => undefined;
	/** Names the winner of a match that the score leaves open. */
	winningTeamId: number | undefined;

	readonly #periods: { from: number; begins: number; ends: number }[] = [];
	readonly #stays = new Map<Athlete, Stay>();
	readonly #growing: [Athlete, string, number][] = [];
	readonly #happenings: Happening[] = [];
	#incidents = 0;

	constructor(sides: readonly [Side, Side], timing: Timing) {
		this.sides = sides;
		let minute = 0;
		let begins = 0;
		for (const [index, minutes] of timing.periods.entries()) {
			const ends = begins + (minutes + (timing.added?.[index] ?? 0)) * MINUTE;
			this.#periods.push({ from: minute, begins, ends });
			minute += minutes;
			begins = ends + timing.pause * MINUTE;
		}
		this.minutes = minute;
		this.length = begins - timing.pause * MINUTE;
		for (const side of sides) {
			for (const athlete of side.starters) this.stay(athlete, 0, minute);
		}
		this.#tell(0, { mainType: "match" });
		for (const [index, { from, begins }] of this.#periods.entries()) {
			if (!index) continue;
			const { ends = 0 } = this.#periods[index - 1] ?? {};
			this.#tell(ends, {
				mainType: "round_end",
				subType: index,
				minute: from,
			});
			this.#tell(begins, {
				mainType: "round_start",
				subType: index + 1,
				minute: from,
			});
		}
		this.#tell(this.length, { mainType: "match", subType: 1, minute });
	}

	get entries(): Entry[] {
		return this.sides.flatMap((side) => side.entries);
	}

	/** Who of a side plays in this minute. */
	playing(side: Side, minute: number): Athlete[] {
		return [...side.starters, ...side.bench].filter((athlete) => {
			const stay = this.#stays.get(athlete);
			return stay && stay.from <= minute && minute < stay.to;
		});
	}

	stay(athlete: Athlete, from: number, to: number): void {
		this.#stays.set(athlete, { from, to });
	}

	/** Takes a player out of the match. */
	leave(athlete: Athlete, minute: number): void {
		const stay = this.#stays.get(athlete);
		if (stay) stay.to = minute;
	}

	substitute(out: Athlete, into: Athlete, minute: number): void {
		this.leave(out, minute);
		this.stay(into, minute, this.minutes);
		const event = { mainType: "substitution" };
		this.happens(minute, { event: { ...event, subType: 0, athlete: out } });
		this.happens(minute, { event: { ...event, subType: 1, athlete: into } });
	}

	/** Counts that gather evenly while the player is in the match. */
	grows(athlete: Athlete, name: string, total: number): void {
		this.#growing.push([athlete, name, total]);
	}

	happens(minute: number, what: Happens): void {
		const { counts = [], score, event, until } = what;
		const at = this.#moment(minute);
		this.#happenings.push({
			at,
			until: until ? this.#moment(until) : Number.POSITIVE_INFINITY,
			counts,
			score,
			incident: event && this.#incident(at, Math.ceil(minute), event),
		});
	}

	at(elapsed: number): Picture {
		const now = Math.min(elapsed, this.length);
		const over = elapsed >= this.length;
		const minute = this.#minute(now);
		const lines = new Map<Athlete, Line>();
		for (const side of this.sides) {
			for (const athlete of [...side.starters, ...side.bench]) {
				lines.set(athlete, this.#line(athlete, minute, over));
			}
		}
		const score: [number, number] = [0, 0];
		const incidents: Incident[] = [];
		for (const happening of this.#happenings) {
			const { at, until, incident } = happening;
			if (at > now || until <= now) continue;
			for (const [athlete, name, times = 1] of happening.counts) {
				const line = lines.get(athlete);
				if (line) add(line.stats, name, times);
			}
			score[0] += happening.score?.[0] ?? 0;
			score[1] += happening.score?.[1] ?? 0;
			if (incident) incidents.push(incident);
		}
		for (const [athlete, name, total] of this.#growing) {
			const line = lines.get(athlete);
			const stay = this.#stays.get(athlete);
			if (!line || !stay || minute <= stay.from) continue;
			const share = (minute - stay.from) / (stay.to - stay.from);
			const reached = Math.floor(total * Math.min(1, share));
			if (reached) add(line.stats, name, reached);
		}
		for (const line of lines.values()) {
			if (line.minutes > 0) this.settle(line, over);
		}
		const period = this.#periods.findLastIndex(({ begins }) => begins <= now);
		const { begins = 0, ends = 0 } = this.#periods[period] ?? {};
		return {
			state: over ? "over" : now >= ends ? "paused" : "live",
			period: period + 1,
			since: begins,
			score,
			winningTeamId: over ? this.winningTeamId : undefined,
			details: this.tells(minute),
			incidents,
			lines: [...lines.values()],
		};
	}

	#line(athlete: Athlete, minute: number, over: boolean): Line {
		const stay = this.#stays.get(athlete);
		const played = stay ? Math.min(minute, stay.to) - stay.from : 0;
		const started = stay !== undefined && stay.from <= minute;
		let status: Line["status"] = "bench";
		if (started && stay.to > minute) status = "playing";
		if (over) status = started ? "done" : "unused";
		const minutes = started ? Math.max(1, Math.floor(played)) : 0;
		return { athlete, status, minutes, stats: {} };
	}

	#tell(at: number, event: Told): void {
		this.#happenings.push({
			at,
			until: Number.POSITIVE_INFINITY,
			counts: [],
			incident: this.#incident(at, 0, event),
		});
	}

	#incident(at: number, minute: number, event: Told): Incident {
		const { mainType, subType = 0, athlete, n } = event;
		return {
			index: this.#incidents++,
			at,
			mainType,
			subType,
			minute: event.minute ?? minute,
			athlete,
			teamId: event.teamId ?? athlete?.teamId,
			n,
		};
	}

	/** The moment of a minute, in milliseconds after the start. */
	#moment(minute: number): number {
		const period =
			this.#periods.findLast(({ from }) => from < minute) ?? this.#periods[0];
		return period ? period.begins + (minute - period.from) * MINUTE : 0;
	}

	/** The minute of a moment; the clock stands at the end of each period. */
	#minute(elapsed: number): number {
		const index = this.#periods.findLastIndex(
			({ begins }) => begins <= elapsed,
		);
		const period = this.#periods[index];
		if (!period) return 0;
		const end = this.#periods[index + 1]?.from ?? this.minutes;
		return Math.min(end, period.from + (elapsed - period.begins) / MINUTE);
	}
}
