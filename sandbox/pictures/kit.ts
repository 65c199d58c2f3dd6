/*
 * Draws a club's shirt and crest as SVG text, from two colours and a number. The number picks a
 * pattern or a shield by its remainder, so the same club looks the same each time without anything
 * being stored. Both drawings paint the full box of 64 by 64 and clip it to an outline.
 */
import { type Colours, readable } from "./colours";
import { lettering } from "./lettering";

const SHIRT =
	"M22 6 10 10 2 24l9 6 4-5v33h34V25l4 5 9-6-8-14-12-4c-2 5-6 7-10 7s-8-2-10-7Z";

/** What lies on the main colour. */
const PATTERNS: ((colour: string) => string)[] = [
	() => "",
	(colour) =>
		`<path fill="${colour}" d="M20 0h5v64h-5zM30 0h5v64h-5zM40 0h5v64h-5z"/>`,
	(colour) =>
		`<path fill="${colour}" d="M0 20h64v6H0zM0 33h64v6H0zM0 46h64v6H0z"/>`,
	(colour) => `<path fill="${colour}" d="M32 0h32v64H32z"/>`,
	(colour) => `<path fill="${colour}" d="M8 10 20 4l36 42v14z"/>`,
	(colour) => `<path fill="${colour}" d="M0 0h15v64H0zM49 0h15v64H49z"/>`,
	(colour) => `<path fill="${colour}" d="M15 26h34v10H15z"/>`,
];

/** A club's shirt; `seed` chooses stripes, hoops, a sash … */
export function shirt([main, second]: Colours, seed: number): string {
	// With 7 patterns, seed 9 gives 9 % 7 = 2, the hoops. The pattern may run over the edge, as
	// the clip path cuts it to the shirt.
	const pattern = PATTERNS[seed % PATTERNS.length]?.(second) ?? "";
	return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64">
<clipPath id="s"><path d="${SHIRT}"/></clipPath>
<g clip-path="url(#s)"><path fill="${main}" d="M0 0h64v64H0z"/>${pattern}
<path fill="#000" opacity=".12" d="M15 25v39h4V20zM49 25v39h-4V20z"/></g>
<path fill="none" stroke="#13211b" stroke-opacity=".45" stroke-width="1.5" stroke-linejoin="round" d="${SHIRT}"/>
<path fill="none" stroke="${second}" stroke-width="2" stroke-linecap="round" d="M22 7c2 5 6 7 10 7s8-2 10-7"/></svg>`;
}

const SHIELDS = [
	"M32 3 57 9v23c0 15-10 24-25 29C17 56 7 47 7 32V9Z",
	"M32 3a29 29 0 1 1 0 58 29 29 0 0 1 0-58Z",
	"M8 6c8 3 16 3 24-2 8 5 16 5 24 2 4 24-2 45-24 55C10 51 4 30 8 6Z",
	"M32 2 58 17v30L32 62 6 47V17Z",
];

/** A club's crest with its short name. */
export function crest(
	[main, second]: Colours,
	seed: number,
	short: string,
): string {
	const shape = SHIELDS[seed % SHIELDS.length];
	// A name of four letters or more is set smaller to fit the shield.
	const size = short.length > 3 ? 19 : 24;
	const ink = readable(main);
	// A light crest needs a dark rim to be seen on a white page.
	const isLight = ink !== "#ffffff";
	// With main #f2b21b and second #14213d the ink is dark, so the crest is light and takes the
	// second colour as its rim. Were the second light too, the grey would step in.
	const rim = readable(second) === "#ffffff" ? second : "#5b6670";
	const edge = isLight ? rim : main;
	return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64">
<clipPath id="c"><path d="${shape}"/></clipPath>
<g clip-path="url(#c)"><path fill="${second}" d="M0 0h64v64H0z"/><path fill="${main}" d="M0 18h64v46H0z"/>
<path fill="${main}" d="m32 5 2 4 4 1-3 3 1 4-4-2-4 2 1-4-3-3 4-1z"/></g>
<path fill="none" stroke="${edge}" stroke-width="3" d="${shape}"/>
<g fill="${ink}">${lettering(short, { x: 32, y: 45, size, isCentred: true })}</g></svg>`;
}
