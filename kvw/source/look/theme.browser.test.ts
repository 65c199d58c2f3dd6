/*
 * Renders each theme in a frame of its own and checks that the listed pairs of colour tokens
 * contrast enough. `pairs` builds tuples of ink, ground and least ratio, and `luminance` turns a
 * computed colour into the lightness that the ratio is reckoned from. Pairs that fall short are
 * gathered and compared with an empty list, so that a failure names them together.
 */
import { expect, test } from "vitest";
import brisvel from "./brisvel.css?inline";
import theme from "./theme.css?inline";

const surfaces = [
	"canvas",
	"surface",
	"surface-sunken",
	"surface-hover",
	"surface-raised",
];
const roles = [
	"primary",
	"accent",
	"success",
	"warning",
	"danger",
	"info",
	"live",
];

const charts = [1, 2, 3, 4, 5, 6].map((number) => `chart-${number}`);

/** The text colours with what they are read on, and the least contrast. */
function pairs(fillOf: (role: string) => string): [string, string, number][] {
	const all: [string, string, number][] = [
		["on-chrome", "chrome", 4.5],
		["on-chrome", "chrome-hover", 4.5],
		["on-chrome-soft", "chrome", 4.5],
		["on-chrome-soft", "chrome-hover", 4.5],
	];
	for (const ground of ["pitch", "ice", "court", "track"])
		all.push(["on-pitch", ground, 4.5], ["on-pitch", `${ground}-stripe`, 4.5]);
	for (const surface of [...surfaces, "price-moved-soft"])
		all.push(["price-moved", surface, 4.5], ["ink", surface, 4.5]);
	for (const side of ["back", "lay"])
		all.push(
			[`on-${side}`, side, 4.5],
			["ink", `${side}-soft`, 4.5],
			["ink-soft", `${side}-soft`, 4.5],
		);
	// Who sees no colours tells two lines by their lightness.
	for (const [index, line] of charts.entries())
		for (const other of charts.slice(index + 1)) all.push([line, other, 1.25]);
	for (const surface of surfaces) {
		for (const ink of ["ink", "ink-soft", "won", "lost", "locked"])
			all.push([ink, surface, 4.5]);
		for (const mark of ["line-strong", "focus", "ink-faint", ...charts])
			all.push([mark, surface, 3]);
	}
	for (const role of roles) {
		// The fill's token name differs between roles, so the caller looks it up; the ink names
		// follow one pattern.
		all.push([`on-${role}`, fillOf(role), 4.5]);
		for (const surface of [...surfaces, `${role}-soft`])
			all.push([`${role}-ink`, surface, 4.5]);
	}
	return all;
}

function luminance(color: string): number {
	// Takes the first three numbers as red, green and blue, so an alpha value behind them is
	// ignored.
	const [r = 0, g = 0, b = 0] = (color.match(/[\d.]+/g) ?? [])
		.map((part) => Number(part) / 255)
		.map((part) =>
			part <= 0.03928 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4,
		);
	return 0.2126 * r + 0.7152 * g + 0.0722 * b;
}

test.each([
	["kelvane", theme],
	["brisvel", theme + brisvel],
])("every text of %s stands out from what it is written on", (_, css) => {
	const frame = document.createElement("iframe");
	document.body.append(frame);
	const page = frame.contentDocument as Document;
	page.head.innerHTML = `<style>${css}</style>`;
	const colorOf = (token: string) => {
		// Goes through `color` because the browser then resolves the token to a computed colour;
		// reading the property itself could give another notation.
		page.body.style.color = `var(--${token})`;
		return getComputedStyle(page.body).color;
	};
	const isSet = (token: string) =>
		getComputedStyle(page.documentElement).getPropertyValue(`--${token}`);
	const weak = pairs((role) => (isSet(role) ? role : `${role}-color`)).filter(
		([ink, surface, least]) => {
			// Sorted by lightness, so the ratio is at least 1 whichever of the two is lighter:
			// white and black give 1.05 / 0.05 = 21.
			const [dark = 0, light = 0] = [ink, surface]
				.map((token) => luminance(colorOf(token)))
				.sort((a, b) => a - b);
			return (light + 0.05) / (dark + 0.05) < least;
		},
	);
	// Removed before the check, or a failure would leave the frame in the page.
	frame.remove();
	expect(weak).toEqual([]);
});
