import { readFileSync } from "node:fs";
import { createRequire } from "node:module";
import type { SportName } from "../../kelvane-rules/sports";
import { type Colours, readable } from "./colours";

const DRAWINGS: Record<SportName, string> = {
	football: "soccer",
	poker: "cards-playing",
	hockey: "hockey-sticks",
	basket: "basketball",
	dota2: "sword-cross",
	golf: "golf",
	horses: "horse-human",
	cycling: "bike",
	cycling_vm: "bike-fast",
	cc_ski: "ski-cross-country",
	curling: "curling",
	biathlon: "biathlon",
	ski_jump: "ski",
	cricket: "cricket",
	rugby_union: "rugby",
};

const { resolve } = createRequire(import.meta.url);

/** The sport's sign, drawn for a box of 24 by 24. */
export function sign(sport: string): string {
	// A sport that the table lacks gets the trophy.
	const name = DRAWINGS[sport as SportName] ?? "trophy";
	const file = readFileSync(resolve(`@mdi/svg/svg/${name}.svg`), "utf8");
	return /<path[^>]*\/>/.exec(file)?.[0] ?? "";
}

/** A league's badge. */
export function badge(sport: string, [main, second]: Colours): string {
	// The sign grows to 24 * 1.5 = 36, and 14 on either side centres it in 64.
	return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64">
<circle cx="32" cy="32" r="30" fill="${main}" stroke="${second}" stroke-width="3"/>
<g transform="translate(14 14) scale(1.5)" fill="${readable(main)}">${sign(sport)}</g></svg>`;
}
