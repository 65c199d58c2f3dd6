import { readFileSync } from "node:fs";
import { join } from "node:path";
import { table } from "./table";

const packages = join(import.meta.dirname, "../node_modules");

const phosphor = (weight: string) => (name: string) =>
	`@phosphor-icons/core/assets/${weight}/${name}-${weight}.svg`;

/** Where each kind of drawing lies, from `node_modules`. */
const files: Record<string, (name: string) => string> = {
	fill: phosphor("fill"),
	bold: phosphor("bold"),
	mdi: (name) => `@mdi/svg/svg/${name}.svg`,
	flag: (name) => `flag-icons/flags/4x3/${name}.svg`,
	own: (name) => `../icons/drawings/${name}.svg`,
};

function read(drawing: string): string {
	if (drawing.startsWith("<svg")) return drawing;
	const [source = "", name = ""] = drawing.split("/");
	const file = files[source]?.(name);
	if (!file) throw new Error(`No icon source is called "${source}".`);
	return readFileSync(join(packages, file), "utf8");
}

/** One complete `svg` element: icons are copies of it, and some serve as pictures. */
function entry(id: string, drawing: string): string {
	const svg = read(drawing);
	const viewBox = /viewBox="([^"]+)"/.exec(svg)?.[1];
	const inner = /<svg[^>]*>([\s\S]*)<\/svg>/.exec(svg)?.[1];
	if (!viewBox || !inner) throw new Error(`The drawing of ${id} is no SVG.`);
	// An id inside would be there once for each copy on the page.
	if (/\sid="/.test(inner)) throw new Error(`The drawing of ${id} uses ids.`);
	// The client takes an icon to end with the first closing tag.
	if (/<svg/.test(inner))
		throw new Error(`The drawing of ${id} holds another.`);
	const content = inner
		.replace(/>\s+</g, "><")
		.replace(/\s+\/>/g, "/>")
		.trim();
	return `<svg xmlns="http://www.w3.org/2000/svg" id="${id}" viewBox="${viewBox}" fill="currentColor">${content}</svg>`;
}

/** The sprite file: every icon of the table. */
export function sprite(): string {
	// Sorted by drawing, so that the copies of one drawing compress to almost nothing.
	const icons = Object.entries(table).sort(([, a], [, b]) => (a < b ? -1 : 1));
	const entries = icons.map(([id, drawing]) => entry(id, drawing));
	return `<svg xmlns="http://www.w3.org/2000/svg">\n${entries.join("\n")}\n</svg>\n`;
}

export const names: ReadonlySet<string> = new Set(Object.keys(table));
