import { letters, pairs } from "./letters.json";

const paths = new Map(Object.entries(letters));
const gaps = new Map(
	Object.entries(pairs).flatMap(([gap, all]) =>
		all.split(" ").map((pair) => [pair, Number(gap)]),
	),
);

interface Place {
	/** Where the text begins; its middle when it is centred. */
	x: number;
	/** The line on which it stands. */
	y: number;
	size: number;
	isCentred?: boolean;
}

/**
 * A text of a drawing, as a path in the display typeface: a picture can't load a font. `npm run
 * pictures` draws the letters.
 */
export function lettering(text: string, place: Place): string {
	let width = 0;
	let path = "";
	let previous = "";
	for (const letter of text) {
		const drawn = paths.get(letter) ?? letters[" "];
		const advance = Number.parseInt(drawn, 10);
		width += gaps.get(previous + letter) ?? 0;
		path += `M${width} 0${drawn.slice(String(advance).length)}`;
		width += advance;
		previous = letter;
	}
	const { x, y, size, isCentred } = place;
	const scale = size / 1000;
	const start = isCentred ? x - (width * scale) / 2 : x;
	return `<path transform="translate(${start} ${y}) scale(${scale})" d="${path}"/>`;
}
