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
	const name = DRAWINGS[sport as SportName] ?? "trophy";
	const file = readFileSync(resolve(`@mdi/svg/svg/${name}.svg`), "utf8");
	return /<path[^>]*\/>/.exec(file)?.[0] ?? "";
}

/** A league's badge. */
export function badge(sport: string, [main, second]: Colours): string {
	return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64">
<circle cx="32" cy="32" r="30" fill="${main}" stroke="${second}" stroke-width="3"/>
<g transform="translate(14 14) scale(1.5)" fill="${readable(main)}">${sign(sport)}</g></svg>`;
}

const lines = (path: string, width = 6) =>
	`<path fill="none" stroke="#fff" stroke-opacity=".75" stroke-width="${width}" d="${path}"/>`;

const bands = (one: string, other: string) =>
	[0, 1, 2, 3, 4, 5, 6, 7]
		.map(
			(row) =>
				`<path fill="${row % 2 ? one : other}" d="M0 ${row * 125}h800v125H0z"/>`,
		)
		.join("");

const plain = (top: string, bottom: string) =>
	`<linearGradient id="g" x2="0" y2="1"><stop stop-color="${top}"/><stop offset="1" stop-color="${bottom}"/></linearGradient><path fill="url(#g)" d="M0 0h800v1000H0z"/>`;

const hills = (far: string, near: string) =>
	`<path fill="${far}" d="M0 420c120-140 220-160 330-60 90-150 250-170 470 20v620H0z"/><path fill="${near}" d="M0 620c220-130 420-70 800-20v400H0z"/>`;

const grounds: Record<string, () => string> = {
	football: () =>
		bands("#2f8f4e", "#2a8347") +
		lines(
			"M40 40h720v920H40zM40 500h720M220 40v150h360V40M310 40v55h180V40M220 960V810h360v150M310 960v-55h180v55M320 190a90 60 0 0 0 160 0M320 810a90 60 0 0 1 160 0",
		) +
		`<circle cx="400" cy="500" r="95" fill="none" stroke="#fff" stroke-opacity=".75" stroke-width="6"/>`,
	rugby_union: () =>
		bands("#3a8a45", "#35803f") +
		lines(
			"M40 40h720v920H40zM40 130h720M40 870h720M40 500h720M40 330h720M40 670h720",
		),
	hockey: () =>
		`${plain("#eef6fb", "#d8e9f4")}<rect x="40" y="40" width="720" height="920" rx="140" fill="none" stroke="#8fa9bb" stroke-width="8"/><path stroke="#c62a3a" stroke-width="8" d="M40 500h720"/><path stroke="#2364aa" stroke-width="8" d="M40 350h720M40 650h720"/><circle cx="400" cy="500" r="90" fill="none" stroke="#2364aa" stroke-width="6"/>`,
	basket: () =>
		`${plain("#d9a066", "#c98b4f")}${lines("M40 40h720v920H40zM40 500h720M280 40v230h240V40M280 960V730h240v230M110 40v110a290 290 0 0 0 580 0V40M110 960V850a290 290 0 0 1 580 0v110")}<circle cx="400" cy="500" r="85" fill="none" stroke="#fff" stroke-opacity=".75" stroke-width="6"/>`,
	cricket: () =>
		`${bands("#3f9a4d", "#3a9047")}<ellipse cx="400" cy="500" rx="370" ry="470" fill="none" stroke="#fff" stroke-opacity=".7" stroke-width="6"/><ellipse cx="400" cy="500" rx="210" ry="280" fill="none" stroke="#fff" stroke-opacity=".5" stroke-width="5" stroke-dasharray="18 16"/><path fill="#d8bd85" d="M355 350h90v300h-90z"/>${lines("M345 385h110M345 615h110M390 350v20M400 350v20M410 350v20M390 630v20M400 630v20M410 630v20", 4)}`,
	golf: () =>
		`${plain("#a9d9f2", "#dff1f8")}${hills("#5fae60", "#3f9150")}<ellipse cx="400" cy="760" rx="260" ry="90" fill="#7cc576"/><path fill="#e7d7a4" d="M90 700c60-50 150-20 140 30s-160 40-140-30z"/><path stroke="#fff" stroke-width="8" d="M460 750V470"/><path fill="#c62a3a" d="m464 470 110 40-110 40z"/>`,
	cycling: () =>
		`${plain("#8fcbea", "#e5f3f7")}${hills("#7fb069", "#5c9552")}<path fill="#5b6670" d="M330 1000c30-150 190-210 120-320-40-60-110-90-60-180h30c-20 90 90 120 130 190 70 120-10 200-20 310z"/>`,
	horses: () =>
		`${plain("#9ecfe8", "#d9edf3")}${hills("#6ba35c", "#4f8a48")}<path fill="#b98b5a" d="M0 720c300-60 500-60 800 0v150c-300-60-500-60-800 0z"/><path stroke="#fff" stroke-width="10" fill="none" d="M0 700c300-60 500-60 800 0"/>`,
	snow: () =>
		`${plain("#8fb8dc", "#dcebf5")}${hills("#c9dceb", "#f4f9fc")}<path fill="#2f5d50" d="m120 640 50-130 50 130zm70 30 45-110 45 110zm390-40 50-130 50 130z"/>`,
	table: () =>
		`${plain("#173d30", "#0f2b22")}<rect x="60" y="120" width="680" height="760" rx="340" fill="#1f6b4c" stroke="#5d3a22" stroke-width="34"/>`,
	arena: () =>
		`${plain("#1b2440", "#101628")}<path fill="#24345c" d="M0 640 330 320h140l330 320v360H0z"/><path stroke="#5f7fd1" stroke-opacity=".5" stroke-width="5" fill="none" d="M400 320v680M200 446 60 1000M600 446l140 554M120 520h560M60 700h680M20 880h760"/>`,
};

const ALIKE: Record<string, string> = {
	cycling_vm: "cycling",
	cc_ski: "snow",
	biathlon: "snow",
	ski_jump: "snow",
	curling: "hockey",
	poker: "table",
	dota2: "arena",
};

/** The ground on which a line-up stands. */
export function field(sport: string): string {
	const draw = grounds[ALIKE[sport] ?? sport] ?? grounds.arena;
	return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 800 1000" preserveAspectRatio="xMidYMid slice">${draw?.()}</svg>`;
}
