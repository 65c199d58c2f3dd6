/*
 * Prepares the points of racing sports from the shared rules: the ladders with points by place,
 * the wider bands below them, and the order in which ladders are shown. Two sports get an extra
 * ladder for managers, gathered from the rank entries.
 */
import {
	type Ladders,
	ladders,
	type PositionPoints,
	type RuleEntry,
	rules,
} from "../../../../kelvane-rules";

/**
 * A ladder missing here has index -1 and would sort before all others, so add new names to this
 * list.
 */
const order = [
	"rank",
	"sprint_rank",
	"climb0_rank",
	"climb1_rank",
	"climb2_rank",
	"climb3_rank",
	"climb4_rank",
	"heat0_rank",
	"heat1_rank",
	"heat2_rank",
	"heat3_rank",
	"time_rank",
	"time0_rank",
	"time1_rank",
	"round1_rank",
	"round2_rank",
	"managers",
	"loop_rank",
];

/** The wider bands of places below a ladder. */
const bands: Readonly<Record<string, Readonly<Record<string, string[]>>>> = {
	cycling: { rank: ["top49", "top99", "finished"] },
	cc_ski: {
		rank: ["top29", "top44", "finished"],
		heat0_rank: ["heat0_top10", "heat0_top20", "heat0_top30", "heat_finished"],
	},
	cycling_vm: { rank: ["top49", "top99", "finished"] },
	ski_jump: { rank: ["top30", "top45", "top50"] },
	biathlon: { rank: ["top30", "top40"] },
};

const entryOf = (sport: string, event: string) =>
	(rules as Readonly<Record<string, Readonly<Record<string, RuleEntry>>>>)[
		sport
	]?.[event];

/** What a band is worth before a role multiplies it. */
function worth(sport: string, event: string): number {
	// Has a fixed worth and skips the lookup in the rules.
	if (event === "heat_finished") return 1;
	const entry = entryOf(sport, event);
	// A plain number counts as it is, and a missing entry as 0.
	if (typeof entry !== "object") return entry ?? 0;
	// The entry holds points by role, and the band takes half of the captain's: 6 becomes 3.
	if (sport === "cycling") return (entry.captain ?? 0) / 2;
	return (sport === "cc_ski" ? entry.men : entry.all) ?? 0;
}

export interface ExtraRow {
	label: string;
	points: number;
}

export const extraRows = (sport: string, ladder: string): ExtraRow[] =>
	(bands[sport]?.[ladder] ?? []).map((label) => ({
		label,
		points: worth(sport, label),
	}));

/** What the managers of the best teams earn. */
function managers(sport: string): number[] {
	const points: number[] = [];
	// Has no upper limit: the loop ends at the first place without manager points, so places after
	// a gap are not reached.
	for (let place = 1; ; place++) {
		const entry = entryOf(sport, `rank${place}`) as PositionPoints | undefined;
		if (!entry?.manager) return points;
		points.push(entry.manager);
	}
}

/** Points by finishing place, ladder by ladder. */
export function laddersOf(sport: string): Ladders {
	const own = (ladders as Readonly<Record<string, Ladders>>)[sport] ?? {};
	const hasManagers = sport === "cycling" || sport === "cc_ski";
	// The spread makes a new object, which leaves the shared ladders without the added key.
	return hasManagers ? { ...own, managers: managers(sport) } : own;
}

/**
 * Returns a new array and leaves the given one unsorted.
 */
export const inOrder = (names: string[]): string[] =>
	names.toSorted((a, b) => order.indexOf(a) - order.indexOf(b));
