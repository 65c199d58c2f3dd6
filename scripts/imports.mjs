// Keeps imports going one way: rules, then widgets, then the app.
import { existsSync, readdirSync, readFileSync } from "node:fs";
import { dirname, join, relative, sep } from "node:path";
import { root } from "./settings.mjs";

/**
 * What each folder may import besides itself; its tests may import everything. Folders that are not listed may import everything.
 * @type {Record<string, string[]>}
 */
const MAY_IMPORT = {
	"kelvane-rules": [],
	shared: [],
	kvw: ["kelvane-rules"],
	client: ["kelvane-rules", "shared", "kvw"],
	"zx-record": ["kvw"],
	"www/js": [],
	sandbox: ["kelvane-rules", "shared"],
};

const IMPORT = /\b(?:from|import)\s*\(?\s*["'](\.[^"']+)["']/g;

const faults = [];
for (const [folder, others] of Object.entries(MAY_IMPORT)) {
	if (!existsSync(join(root, folder))) continue;
	const files = readdirSync(join(root, folder), {
		recursive: true,
		encoding: "utf8",
	});
	for (const name of files.filter((name) => /(?<!\.test)\.ts$/.test(name))) {
		const file = join(root, folder, name);
		for (const [, address = ""] of readFileSync(file, "utf8").matchAll(
			IMPORT,
		)) {
			const target = relative(root, join(dirname(file), address));
			const isAllowed = [folder, ...others].some((name) =>
				`${target}${sep}`.startsWith(join(name, sep)),
			);
			if (isAllowed) continue;
			const allowed = others.map((other) => `${other}/`).join(", ");
			faults.push(
				`${folder}/${name} imports ${address}, but ${folder}/ may import ${allowed ? `only ${allowed}` : "nothing of ours"}.`,
			);
		}
	}
}

console.log(faults.join("\n") || "Imports go one way.");
process.exitCode = faults.length ? 1 : 0;
