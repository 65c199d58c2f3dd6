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

/** What the host pages load. */
const ENTRIES = [
	"client/main.ts",
	"client/components/web.ts",
	"client/components/phone.ts",
];

/** How the lines begin that name what only other hosts' pages show. */
const UNPLACED = "- On no page:";

/** The lines of the chapter with the elements that each names, as `tournaments.page`. @param {string} map */
const linesIn = (map) => {
	const chapters = map.split(/^## /m);
	const chapter = chapters.find((text) => text.startsWith("Features\n")) ?? "";
	return (chapter.match(/^- .*/gm) ?? []).map((line) => ({
		isPlaced: !line.startsWith(UNPLACED),
		names: [...line.matchAll(/`([^`]+)`/g)].map(([, name = ""]) => name),
	}));
};

/** All modules that the site can load. @param {Modules} modules */
const loadable = (modules) => {
	const found = new Set(ENTRIES);
	for (const path of found)
		for (const { kind, target } of modules.get(path)?.imports ?? [])
			if (kind !== "type") found.add(target);
	return found;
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
	const lines = linesIn(map);
	const named = lines.flatMap(({ names }) => names);
	const unplaced = lines.flatMap(({ isPlaced, names }) =>
		isPlaced ? [] : names,
	);
	const loaded = loadable(modules);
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
		...elements
			.filter(({ name }) => named.includes(name))
			.map(({ folder, name }) => ({
				name,
				isLoaded: loaded.has(`${folder}/${name}.ts`),
				isUnplaced: unplaced.includes(name),
			}))
			.filter(({ isLoaded, isUnplaced }) => isLoaded === isUnplaced)
			.map(({ isLoaded, name }) =>
				isLoaded
					? `\`${name}\` is used by now: take it out of "On no page" under ${chapter}.`
					: `\`${name}\` is on no page: say so under ${chapter}.`,
			),
	];
};
