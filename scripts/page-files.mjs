import { readFileSync } from "node:fs";
import { join } from "node:path";
import { root } from "./settings.mjs";

/** @import { Rolldown } from "vite" */

const REGISTRY = join(root, "client/pages/index.ts");
const ENTRY =
	/pattern:\s*"\/([^/"]+)[^"]*",\s*load:\s*\(\)\s*=>\s*import\("([^"]+)"\)/g;

/**
 * A built script after all that it loads before it runs, in the order in which they run.
 *
 * @param {Rolldown.OutputBundle} bundle @param {string} name @param {Set<string>} [found]
 */
export const withImports = (bundle, name, found = new Set()) => {
	const chunk = bundle[name];
	if (found.has(name) || chunk?.type !== "chunk") return found;
	// Chunks may import each other in a circle.
	found.add(name);
	for (const other of chunk.imports) withImports(bundle, other, found);
	found.delete(name);
	return found.add(name);
};

/**
 * The built script of each page, by the first part of its addresses.
 *
 * @param {Rolldown.OutputBundle} bundle
 */
export const pageScripts = (bundle) => {
	const chunks = Object.values(bundle).filter((item) => item.type === "chunk");
	/** @type {Map<string, string>} */
	const scripts = new Map();
	for (const [, part = "", address = ""] of readFileSync(
		REGISTRY,
		"utf8",
	).matchAll(ENTRY)) {
		const module = join(REGISTRY, "..", `${address}.ts`);
		const chunk = chunks.find(
			({ facadeModuleId }) => facadeModuleId === module,
		);
		if (chunk && !scripts.has(part)) scripts.set(part, chunk.fileName);
	}
	return scripts;
};
