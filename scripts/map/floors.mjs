/** @import { Modules } from "./modules.mjs" */

/** The floors of the widget library, from the ground up: each imports itself and what is below. */
const FLOORS = [
	["lib", "decorators"],
	["models"],
	["look"],
	["atoms"],
	["molecules"],
	["organisms"],
];

/**
 * Services belong to no floor: each stands as high as the highest thing that it imports. Only those
 * that open overlays may be called from below what they show; they stand with the atoms.
 */
const OVERLAYS = ["overlays", "player-profile-modal"];
const ATOMS = 3;

const PLACE = /^kvw\/source\/([^/]+)\/([^/.]+)/;

/** @param {string} path */
const floorOf = (path) => {
	const [, folder = "", name = ""] = PLACE.exec(path) ?? [];
	if (folder === "services" && OVERLAYS.includes(name)) return ATOMS;
	return FLOORS.findIndex((folders) => folders.includes(folder));
};

/** @param {string} path */
const isChecked = (path) => floorOf(path) >= 0 && !path.includes("/services/");

/** @param {Modules} modules */
export const floorFaults = (modules) => {
	/**
	 * The way from an imported module to one above the floor, if there is any.
	 *
	 * @param {string} path @param {number} floor @param {Set<string>} seen
	 * @returns {string[]}
	 */
	const wayUp = (path, floor, seen = new Set()) => {
		const own = floorOf(path);
		if (own > floor) return [path];
		if (own >= 0 || seen.has(path)) return [];
		seen.add(path);
		for (const { target, kind } of modules.get(path)?.imports ?? []) {
			// Services may name the types of what they are given.
			const way = kind === "type" ? [] : wayUp(target, floor, seen);
			if (way.length) return [path, ...way];
		}
		return [];
	};

	return [...modules.values()]
		.filter(({ path }) => isChecked(path))
		.flatMap(({ path, imports }) => {
			const floor = floorOf(path);
			return imports
				.map(({ target }) => wayUp(target, floor))
				.filter((way) => way.length)
				.map(
					(way) =>
						`${path} imports ${way.join(", which imports ")}: upwards from ${FLOORS[floor]?.[0]}.`,
				);
		});
};
