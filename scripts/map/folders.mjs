/** @import { Modules } from "./modules.mjs" */

/**
 * Imports go one way: rules, then widgets, then the app. Each folder may import itself and those
 * listed here; its tests may import everything, and so may the folders without a line.
 *
 * @type {Record<string, string[]>}
 */
const MAY_IMPORT = {
	"kelvane-rules": [],
	shared: [],
	"zx-record": [],
	kvw: ["kelvane-rules", "zx-record"],
	client: ["kelvane-rules", "shared", "kvw"],
	"www/js": [],
	sandbox: ["kelvane-rules", "shared"],
};

/** The folders that are held against the map. */
export const FOLDERS = Object.keys(MAY_IMPORT);

/** @param {string} path @param {string} folder */
const isIn = (path, folder) => `${path}/`.startsWith(`${folder}/`);

/** @param {Modules} modules */
export const folderFaults = (modules) =>
	Object.entries(MAY_IMPORT).flatMap(([folder, others]) => {
		const allowed = others.map((other) => `${other}/`).join(", ");
		const rule = allowed ? `only ${allowed}` : "nothing of ours";
		return [...modules.values()]
			.filter(({ path }) => isIn(path, folder))
			.flatMap(({ path, imports }) =>
				imports
					.map(({ target }) => target)
					.filter(
						(target) => ![folder, ...others].some((it) => isIn(target, it)),
					)
					.map(
						(target) =>
							`${path} imports ${target}, but ${folder}/ may import ${rule}.`,
					),
			);
	});
