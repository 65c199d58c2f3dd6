import { existsSync, readdirSync, readFileSync } from "node:fs";
import { join, posix, sep } from "node:path";
import { parseSync } from "vite";
import { root } from "../settings.mjs";

/**
 * Paths begin at the project's folder, as "client/main.ts".
 *
 * @typedef {object} Module
 * @property {string} path
 * @property {string} folder
 * @property {string} code without comments
 * @property {Import[]} imports
 */
/**
 * @typedef {object} Import
 * @property {string} target the path of a module, or of another file that is imported
 * @property {"now" | "later" | "type"} kind "later" is `import()`; types are gone when the program runs
 */

/** @typedef {Map<string, Module>} Modules by their paths */

const IMPORT =
	/^(?:import|export)\s+(type\s+)?(?:[\w*{][^"';]*\bfrom\s+)?"(\.[^"]+)"|(typeof\s+)?\bimport\(\s*"(\.[^"]+)"/gm;

/** Tests, and what helps them, may import everything. */
const TEST = /\.test\.ts$|\/testing(\/.*)?\.ts$/;

/** @param {string} path @param {string} text */
const withoutComments = (path, text) =>
	parseSync(path, text).comments.reduceRight(
		(code, { start, end }) => code.slice(0, start) + code.slice(end),
		text,
	);

/** @param {Record<string, string>} texts of the modules, by their paths @returns {Modules} */
export const link = (texts) => {
	/** @param {string} path as an import names it: without its ending, or the folder of an index */
	const fileOf = (path) =>
		[`${path}.ts`, `${path}/index.ts`].find((file) => file in texts) ?? path;

	return new Map(
		Object.entries(texts).map(([path, text]) => {
			const folder = posix.dirname(path);
			const code = withoutComments(path, text);
			/** @type {Import[]} */
			const imports = [...code.matchAll(IMPORT)].map(
				([, type, address, typeOf, later = ""]) => ({
					target: fileOf(posix.join(folder, address ?? later)),
					kind: type || typeOf ? "type" : address ? "now" : "later",
				}),
			);
			return [path, { path, folder, code, imports }];
		}),
	);
};

/** @param {string[]} folders */
export const readModules = (folders) => {
	const paths = folders
		.filter((folder) => existsSync(join(root, folder)))
		.flatMap((folder) =>
			readdirSync(join(root, folder), { recursive: true, encoding: "utf8" })
				.map((name) => posix.join(folder, ...name.split(sep)))
				.filter((path) => path.endsWith(".ts") && !TEST.test(path)),
		);
	return link(
		Object.fromEntries(
			paths.map((path) => [path, readFileSync(join(root, path), "utf8")]),
		),
	);
};
