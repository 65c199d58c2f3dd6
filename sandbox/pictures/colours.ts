export type Colours = readonly [main: string, second: string];

const PAIRS: Colours[] = [
	["#c62a3a", "#ffffff"],
	["#17549b", "#f4c430"],
	["#0e6540", "#ffffff"],
	["#f2b21b", "#14213d"],
	["#5b2a86", "#f4f4f4"],
	["#14213d", "#e63946"],
	["#e8590c", "#14213d"],
	["#0b7a75", "#f7f3e3"],
	["#7a1f2b", "#9fd3ff"],
	["#f4f4f4", "#14213d"],
];

/** Colours for what has none of its own: the same number always gets the same. */
export const coloursFor = (id: number): Colours =>
	PAIRS[id % PAIRS.length] as Colours;

/** Black or white, whichever reads better on the colour. */
export function readable(colour: string): string {
	const [red = 0, green = 0, blue = 0] = (
		colour.match(/[\da-f]{2}/gi) ?? []
	).map((part) => Number.parseInt(part, 16));
	return red * 0.299 + green * 0.587 + blue * 0.114 > 150
		? "#13211b"
		: "#ffffff";
}
