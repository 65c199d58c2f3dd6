import type { SportName } from "./sports";

export interface RuleSet {
	readonly sport: SportName;
	/** Stored scores are the points times this, so that they are whole numbers. 1 where absent. */
	readonly factor?: number;
	/** The share of a captain's score that is added to it as a bonus. 1 where absent. */
	readonly captain?: number;
}

export const ruleSets: readonly RuleSet[] = [
	{ sport: "football" },
	{ sport: "poker" },
	{ sport: "hockey", factor: 10 },
	{ sport: "basket", factor: 4 },
	{ sport: "dota2" },
	{ sport: "golf" },
	{ sport: "horses" },
	{ sport: "cycling" },
	{ sport: "cycling_vm" },
	{ sport: "cc_ski", factor: 2, captain: 0.5 },
	{ sport: "curling", captain: 0.5 },
	{ sport: "biathlon", captain: 0.5 },
	{ sport: "ski_jump", captain: 0.5 },
	{ sport: "cricket", factor: 2 },
	{ sport: "rugby_union", factor: 4 },
];

/** The sport names in the order of their ids. */
export const sportsArray: readonly SportName[] = ruleSets.map(
	({ sport }) => sport,
);
