import { posix } from "node:path";

/** @import { Modules } from "./modules.mjs" */

/**
 * Where the elements of features are, and how the names of their modules end. The atoms are
 * everyone's.
 *
 * @type {Record<string, string>}
 */
const ENDINGS = {
	"kvw/source/molecules": "",
	"kvw/source/organisms": "",
	"client/components": ".component",
	"client/pages": ".page",
};

/** The elements that the chapter names, as `tournaments.page`. @param {string} map */
const namesIn = (map) => {
	const chapters = map.split(/^## /m);
	const chapter = chapters.find((text) => text.startsWith("Features\n")) ?? "";
	return (chapter.match(/^- .*/gm) ?? []).flatMap((line) =>
		[...line.matchAll(/`([^`]+)`/g)].map(([, name = ""]) => name),
	);
};

/**
 * Each element stands in one feature of the map, and its module bears its folder's name.
 *
 * @param {Modules} modules
 * @param {string} map the text of ARCHITECTURE.md
 */
export const featureFaults = (modules, map) => {
	const folders = new Set([...modules.values()].map(({ folder }) => folder));
	const elements = [...folders].flatMap((folder) => {
		const ending = ENDINGS[posix.dirname(folder)];
		const name = posix.basename(folder) + ending;
		return ending === undefined ? [] : { folder, name };
	});
	const named = namesIn(map);
	const chapter = `"Features" in ARCHITECTURE.md`;
	return [
		...elements
			.filter(({ folder, name }) => !modules.has(`${folder}/${name}.ts`))
			.map(
				({ folder, name }) =>
					`${folder}/ has no ${name}.ts: an element's module bears its name.`,
			),
		...elements
			.filter(({ name }) => !named.includes(name))
			.map(
				({ folder, name }) =>
					`${folder}/ stands in no feature: add \`${name}\` to one under ${chapter}.`,
			),
		...named
			.filter((name, index) => named.indexOf(name) < index)
			.map((name) => `\`${name}\` stands twice under ${chapter}: keep one.`),
		...named
			.filter((name) => elements.every((element) => element.name !== name))
			.map((name) => `\`${name}\` under ${chapter} is no element.`),
	];
};
