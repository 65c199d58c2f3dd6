import { posix } from "node:path";

/** @import { Module, Modules } from "./modules.mjs" */

/** `@Component("kv") class TeamField` makes kv-team-field, `@Page("/terms") class Terms` zxt-terms. */
const ELEMENT = /^@(?:Component\("(\w+)"|Page\()[\s\S]*?\bclass (\w+)/gm;

/** A tag in a template, in an element builder or in markup. */
const USE = /(?:\$|\be)\(\s*"((?:kv|zxt)-[\w-]+)|<((?:kv|zxt)-[\w-]+)/g;

/** What a table arranges. It needs no class. */
const PLAIN = ["kv-row"];

/** An element with much to draw keeps parts of its template in folders below its own. @param {Module} module */
const elementFolder = ({ folder }) =>
	/^(kvw\/source|client)\/[^/]+\/[^/]+/.exec(folder)?.[0] ?? folder;

/** The tags that a module defines. @param {Module} module */
const elements = ({ code }) =>
	[...code.matchAll(ELEMENT)].map(
		([, namespace = "zxt", name = ""]) =>
			namespace +
			name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`),
	);

/** The tags that a module draws. @param {Module} module */
const uses = ({ code }) =>
	new Set(
		[...code.matchAll(USE)].map(([, drawn, written = ""]) => drawn ?? written),
	);

/** An import as it is written. @param {string} folder @param {string} path */
const addressOf = (folder, path) => {
	const address = posix.relative(folder, path).replace(/\.ts$/, "");
	return address.startsWith(".") ? address : `./${address}`;
};

/**
 * Refuses a tag that no module defines, and one that works only because something else happens to load its
 * element. Whoever draws it has to import the element, or to be loaded by a module of its folder, or of one
 * above, that does: through other modules, or later with `import()`.
 *
 * @param {Modules} modules
 */
export const tagFaults = (modules) => {
	const all = [...modules.values()];
	const homes = new Map(
		all.flatMap((module) => elements(module).map((tag) => [tag, module.path])),
	);

	/** The module and those beside it that load it: what they import is there when it draws. @param {Module} module */
	const companions = (module) => {
		const home = elementFolder(module);
		const beside = all.filter((other) => elementFolder(other) === home);
		const found = new Set([module]);
		for (const { path } of found)
			for (const other of beside)
				if (
					other.imports.some(
						({ target, kind }) => target === path && kind !== "type",
					)
				)
					found.add(other);
		return [...found];
	};

	/** @param {Module[]} from */
	const loadedBy = (from) => {
		const now = new Set(from.map(({ path }) => path));
		/** @type {Set<string>} */
		const later = new Set();
		for (const path of now)
			for (const { target, kind } of modules.get(path)?.imports ?? []) {
				if (kind === "now") now.add(target);
				if (kind === "later") later.add(target);
			}
		return new Set([...now, ...later]);
	};

	return all.flatMap((module) => {
		const tags = [...uses(module)].filter((tag) => !PLAIN.includes(tag));
		if (tags.length === 0) return [];
		const near = companions(module);
		const loaded = loadedBy(near);
		const owner = near.find((one) => elements(one).length > 0) ?? module;
		return tags.flatMap((tag) => {
			const home = homes.get(tag);
			if (!home)
				return [`${module.path} draws <${tag}>, which no module defines.`];
			if (loaded.has(home)) return [];
			const statement = `import "${addressOf(owner.folder, home)}";`;
			return `${module.path} draws <${tag}>, which only works while something else loads it. Add to ${owner.path}: ${statement}`;
		});
	});
};
