/** @import { Modules } from "./modules.mjs" */

const OVERLAYS = "kvw/source/services/overlays";

/**
 * What is only a part of something: whoever wants to lie over the page takes the whole.
 *
 * @type {Record<string, string[]>}
 */
const USED_BY = {
	[`${OVERLAYS}/isolate.ts`]: [`${OVERLAYS}/layer.ts`],
	[`${OVERLAYS}/scroll-lock.ts`]: [`${OVERLAYS}/layer.ts`],
	"ROUTER.layer": [`${OVERLAYS}/layer.ts`, "client/config.ts"],
};

/** @param {Modules} modules */
export const blockFaults = (modules) =>
	[...modules.values()].flatMap(({ code, imports, path }) =>
		Object.entries(USED_BY)
			.filter(([block, users]) => {
				const isUsed =
					code.includes(block) ||
					imports.some(({ target }) => target === block);
				return isUsed && !users.includes(path);
			})
			.map(
				([block]) =>
					`${path} uses ${block}: take openLayer of services/overlays/layer.`,
			),
	);
