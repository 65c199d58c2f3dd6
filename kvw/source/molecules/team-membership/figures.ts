import type { SportName } from "../../../../kelvane-rules";

/** What the pick list tells of each player in a column of figures. */
export type Figure = "form" | "selectedBy" | "totalPoints" | "price";

/** They start together, and rarely: so it says more how many have picked them than how they did last. */
const races: readonly (SportName | undefined)[] = [
	"cc_ski",
	"cycling",
	"golf",
	"horses",
];

export function figuresOf(sport?: SportName): readonly Figure[] {
	if (sport === "cycling_vm") return ["selectedBy", "price"];
	const first = races.includes(sport) ? "selectedBy" : "form";
	return [first, "totalPoints", "price"];
}
