/** @import { Modules } from "./modules.mjs" */

const SERVICES = "kvw/source/services";

/**
 * What is only a part of something: whoever wants to lie over the page takes the whole.
 *
 * @type {Record<string, string[]>}
 */
const USED_BY = {
	[`${SERVICES}/isolate.ts`]: [`${SERVICES}/layer.ts`],
	[`${SERVICES}/scroll-lock.ts`]: [`${SERVICES}/layer.ts`],
	"ROUTER.layer": [`${SERVICES}/layer.ts`, "client/config.ts"],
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
				([block]) => `${path} uses ${block}: take openLayer of services/layer.`,
			),
	);
