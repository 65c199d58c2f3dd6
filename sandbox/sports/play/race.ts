import { rules, type SportName } from "../../../kelvane-rules";
import { MINUTE } from "../../frame/clock";
import type { Random } from "../../frame/random";
import type {
	Athlete,
	Entry,
	Incident,
	Line,
	Picture,
	Script,
	Stats,
} from "./script";

export interface Runner {
	athlete: Athlete;
	/** Known before the start. */
	entry?: Pick<Entry, "stats" | "batch">;
	/** Without it the runner is not heard of before he is through. */
	starts?: number;
	/** Minutes after the start of the event. */
	ends: number;
	/** His figures at a minute of the event. */
	stats(minute: number): Stats;
}

export interface Told {
	minute: number;
	mainType: string;
	athlete?: Athlete;
	/** What stands in the event's minute: the place, or a number that is none. */
	place?: number;
}

/** An event without opponents: everybody against everybody. */
export class Race implements Script {
	readonly length: number;
	readonly entries: readonly Entry[];
	readonly #runners: readonly Runner[];
	readonly #incidents: Incident[];

	constructor(
		minutes: number,
		runners: readonly Runner[],
		told: readonly Told[] = [],
	) {
		this.length = minutes * MINUTE;
		this.#runners = runners;
		this.entries = runners
			.filter(({ starts }) => starts !== undefined)
			.map(({ athlete, entry }) => ({
				athlete,
				selection: "confirmed",
				...entry,
			}));
		this.#incidents = [
			{ minute: 0, mainType: "match" },
			...told,
			{ minute: minutes, mainType: "match" },
		].map(({ minute, mainType, athlete, place = 0 }: Told, index) => ({
			index,
			at: minute * MINUTE,
			mainType,
			subType: mainType === "match" && index ? 1 : 0,
			minute: place,
			athlete,
			teamId: athlete?.teamId,
		}));
	}

	at(elapsed: number): Picture {
		const over = elapsed >= this.length;
		const minute = Math.min(elapsed, this.length) / MINUTE;
		const lines: Line[] = [];
		for (const { athlete, entry, starts, ends, stats } of this.#runners) {
			if (starts === undefined && minute < ends) continue;
			const begins = starts ?? 0;
			const started = minute >= begins;
			const through = over || minute >= ends;
			lines.push({
				athlete,
				status: through ? "done" : started ? "playing" : "waiting",
				minutes: started
					? Math.max(1, Math.floor(Math.min(minute, ends) - begins))
					: 0,
				stats: { ...entry?.stats, ...(started ? stats(minute) : {}) },
				batch: entry?.batch,
			});
		}
		return {
			state: over ? "over" : "live",
			incidents: this.#incidents.filter(({ at }) => at <= elapsed),
			lines,
		};
	}
}

/** Figures known from their minutes on. */
export const known =
	(...steps: [minute: number, stats: Stats][]) =>
	(minute: number): Stats =>
		Object.assign(
			{},
			...steps.filter(([from]) => from <= minute).map(([, stats]) => stats),
		);

/** The best first, with some luck. */
export function ranking(
	athletes: readonly Athlete[],
	random: Random,
	worth: (athlete: Athlete) => number = ({ skill }) => skill,
	luck = 0.8,
): Athlete[] {
	return athletes
		.map((athlete) => ({
			athlete,
			worth: worth(athlete) + random.normal(0, luck),
		}))
		.sort((a, b) => b.worth - a.worth)
		.map(({ athlete }) => athlete);
}

/** What a place counts for: its own points, else the best group that it belongs to. */
export function placed(
	sport: SportName,
	place: number,
	ladder = "rank",
): Stats {
	const name = `${ladder}${place}`;
	const table = rules[sport] ?? {};
	if (name in table) return { [ladder]: place, [name]: 1 };
	if (ladder !== "rank") return { [ladder]: place };
	const group = groups(sport).find(({ last }) => place <= last)?.name;
	return { [ladder]: place, ...(group && { [group]: 1 }) };
}

const groupsOf = new Map<SportName, { name: string; last: number }[]>();

/** The groups that count for less than a place: "top29", then "top44", then all. */
function groups(sport: SportName): { name: string; last: number }[] {
	let list = groupsOf.get(sport);
	if (!list) {
		list = Object.keys(rules[sport] ?? {})
			.filter((name) => /^(top\d+|finished)$/.test(name))
			.map((name) => ({
				name,
				last: Number(name.slice(3)) || Number.POSITIVE_INFINITY,
			}))
			.sort((a, b) => a.last - b.last);
		groupsOf.set(sport, list);
	}
	return list;
}
