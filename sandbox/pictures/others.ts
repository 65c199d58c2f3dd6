/*
 * Makes the drawings that belong to neither clubs nor sports: faces, banners and brand signs, each
 * returned as SVG text. Colours and contrast come from the colour helpers, and a banner's words
 * are drawn as paths by `lettering`, so they need no font. `plain` is for texts that stay text.
 */
import { coloursFor, readable } from "./colours";
import { lettering } from "./lettering";
import { sign } from "./sport";

/** Text inside a drawing. */
export const plain = (text: string): string =>
	text.replace(/[&<>"]/g, (letter) => `&#${letter.charCodeAt(0)};`);

/** Somebody's picture, for whom there is none: a face made of his address. */
export function avatar(hash: string): string {
	// Six hex digits give the number: "0000ff" is 255 and, with ten pairs, picks the one at index
	// 5. A hash that doesn't start with a hex digit gives NaN, which becomes 0.
	const number = Number.parseInt(hash.slice(0, 6), 16) || 0;
	const [main, second] = coloursFor(number);
	return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 38 38"><path fill="${main}" d="M0 0h38v38H0z"/>
<g fill="${second}"><circle cx="19" cy="15" r="7"/><path d="M5 38c0-9 6-14 14-14s14 5 14 14z"/></g></svg>`;
}

/**
 * `colour` lies behind the white words, `accent` fills the slanted part on the right, where the
 * sport's sign stands.
 */
export interface Poster {
	title: string;
	line: string;
	sport: string;
	colour: string;
	accent: string;
}

/** A banner: four times as wide as high. */
export function poster({ title, line, sport, colour, accent }: Poster): string {
	return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 800 200">
<path fill="${colour}" d="M0 0h800v200H0z"/>
<path fill="${accent}" d="M610 0h190v200H540z"/>
<path fill="#fff" opacity=".12" d="M575 0h18l-70 200h-18z"/>
<g transform="translate(618 28) scale(6)" fill="${readable(accent)}">${sign(sport)}</g>
<g fill="#fff">${lettering(title, { x: 40, y: 99, size: 58 })}</g>
<g fill="#fff" fill-opacity=".85">${lettering(line, { x: 40, y: 145, size: 31 })}</g></svg>`;
}

/** A brand's sign: its first letter with a ball beside it. */
export function logo(brand: string): string {
	// Only this brand has its own colours and letter; any other name gets the second set, whatever
	// its first letter.
	const kelvane = brand === "kelvane";
	const [colour, accent] = kelvane
		? ["#0b3327", "#ff8a1f"]
		: ["#101b3d", "#f0bd1c"];
	const letter = kelvane
		? "M34 26h18v34l28-34h23L72 62l34 40H82L52 66v36H34z"
		: "M34 26h34c17 0 27 7 27 20 0 8-4 13-11 16 9 2 14 9 14 18 0 14-11 22-29 22H34zm18 14v16h14c7 0 11-3 11-8s-4-8-11-8zm0 29v19h16c8 0 12-4 12-10s-4-9-12-9z";
	return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 128 128"><rect width="128" height="128" rx="28" fill="${colour}"/>
<path fill="#fff" d="${letter}"/><circle cx="104" cy="26" r="11" fill="${accent}"/></svg>`;
}
