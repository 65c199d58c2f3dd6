/** @import { Plugin, Rolldown } from "vite" */

/**
 * The first way from a file that leads back to where it has been. @param {Rolldown.OutputBundle} bundle
 * @param {string} name @param {Set<string>} seen @param {string[]} way @returns {string[] | undefined}
 */
function circle(bundle, name, seen, way = []) {
	if (way.includes(name)) return [...way.slice(way.indexOf(name)), name];
	if (seen.has(name)) return undefined;
	seen.add(name);
	const file = bundle[name];
	if (file?.type !== "chunk") return undefined;
	for (const next of file.imports) {
		const found = circle(bundle, next, seen, [...way, name]);
		if (found) return found;
	}
	return undefined;
}

/**
 * Modules that know nothing of each other may come into the same files. When those then import each
 * other, one of them runs before its style sheets and classes are there. @returns {Plugin}
 */
export const noCircles = () => ({
	name: "no-circles",
	apply: "build",
	generateBundle(_options, bundle) {
		const seen = new Set();
		for (const name of Object.keys(bundle)) {
			const found = circle(bundle, name, seen);
			if (found)
				this.error(
					`These files import each other: ${found.join(", ")}. Give some of their modules a group in vite.config.ts.`,
				);
		}
	},
});
