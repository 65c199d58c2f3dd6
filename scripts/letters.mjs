import { inflateSync } from "node:zlib";

/** @import { Page } from "playwright-core" */

/** Paths and widths are in thousandths of the letters' size. */
const FONT = '750 1000px "Sofia Sans Condensed Variable"';
const LETTERS = [
	...Array.from({ length: 95 }, (_, index) => String.fromCharCode(32 + index)),
	..."’–·",
];

/** The gaps between letters are kept in these steps. */
const KERNING = 10;

/** The drawing instructions in a PDF of one letter, which the browser writes as a font of its own. */
const instructions = (/** @type {Buffer} */ pdf) => {
	const text = pdf.toString("latin1");
	// The letter comes after the sign for missing ones.
	let path = "";
	for (const { 0: head, index } of text.matchAll(
		/<<[^>]*\/Length (\d+)[^>]*>>\s*stream\n/g,
	)) {
		const start = index + head.length;
		const body = pdf.subarray(
			start,
			start + Number(/Length (\d+)/.exec(head)?.[1]),
		);
		const content = head.includes("FlateDecode") ? inflateSync(body) : body;
		const glyph = / d1\s+(.*)/s.exec(content.toString("latin1"));
		if (glyph) path = glyph[1] ?? "";
	}
	return path;
};

/** PDF's instructions as those of an SVG path that begins wherever the letter stands. */
const relative = (/** @type {string} */ path) => {
	let [x, y] = [0, 0];
	let [startX, startY] = [0, 0];
	let result = "";
	/** @type {number[]} */
	let numbers = [];
	for (const word of path.trim().split(/\s+/)) {
		if (/[\d.]/.test(word)) {
			numbers.push(Math.round(Number(word)));
			continue;
		}
		if ("mlc".includes(word)) {
			const steps = numbers.map((value, index) => value - (index % 2 ? y : x));
			result += word + steps.join(" ").replaceAll(" -", "-");
			[x = 0, y = 0] = numbers.slice(-2);
			if (word === "m") [startX, startY] = [x, y];
		} else if (word === "h") {
			result += "z";
			[x, y] = [startX, startY];
		}
		numbers = [];
	}
	return result;
};

/**
 * Draws the letters of the display typeface for pictures, which can't load a font: each letter's
 * width and path, and by how much which pairs stand nearer to each other or further apart.
 *
 * @param {Page} page one that has loaded the typeface
 */
export const drawLetters = async (page) => {
	const { widths, gaps } = await page.evaluate(
		({ font, letters }) => {
			const canvas = document.createElement("canvas").getContext("2d");
			if (!canvas) throw new Error("No canvas");
			canvas.font = font;
			const width = (/** @type {string} */ text) =>
				Math.round(canvas.measureText(text).width);
			const pairs = letters.flatMap((first) =>
				letters.map((second) => first + second),
			);
			return {
				widths: letters.map(width),
				gaps: pairs.map((pair) => {
					const [first = "", second = ""] = pair;
					return { pair, gap: width(pair) - width(first) - width(second) };
				}),
			};
		},
		{ font: FONT, letters: LETTERS },
	);

	/** @type {Record<string, string>} */
	const letters = {};
	for (const [index, letter] of LETTERS.entries()) {
		await page.evaluate(
			({ font, text }) => {
				document.body.style.font = font;
				document.body.textContent = text;
			},
			{ font: FONT, text: letter },
		);
		letters[letter] =
			`${widths[index]}${relative(instructions(await page.pdf()))}`;
	}
	/** @type {Record<number, string>} */
	const pairs = {};
	for (const { pair, gap } of gaps) {
		const step = Math.round(gap / KERNING) * KERNING;
		if (step && !pair.includes(" "))
			pairs[step] = pairs[step] ? `${pairs[step]} ${pair}` : pair;
	}
	return { letters, pairs };
};
