import { fileURLToPath } from "node:url";
import { runnerImport } from "vite";

/**
 * @import { Plugin } from "vite"
 * @typedef {typeof import("./sprite")} Sprite
 */

const groups =
	"ui|uic|social|sports|events|flags|cups|betslip|tours|rules|game_types";

/** A whole name: one that ends with a hyphen is the beginning of a name put together at run time. */
const named = new RegExp(`["'\`]((?:${groups})--[\\w-]*\\w)["'\`]`, "g");

/**
 * The icons that a text of code names and the sprite lacks.
 *
 * @param {string} code
 * @param {ReadonlySet<string>} known
 */
export const missingIcons = (code, known) =>
	[...code.matchAll(named)]
		.map(([, name = ""]) => name)
		.filter((name) => !known.has(name));

/** The table is read anew for each build and each request, so a change needs no restart. */
const load = () =>
	/** @type {ReturnType<typeof runnerImport<Sprite>>} */ (
		runnerImport(fileURLToPath(new URL("sprite.ts", import.meta.url)))
	);

/**
 * Makes `/icons.svg` from the table and stops the build when code names an icon that is not in it.
 *
 * @returns {Plugin}
 */
export const icons = () => {
	/** @type {Sprite} */
	let current;

	return {
		name: "icons",
		enforce: "pre",

		async buildStart() {
			const { module, dependencies } = await load();
			current = module;
			for (const file of dependencies) this.addWatchFile(file);
		},

		transform: {
			filter: {
				id: { include: /\.ts$/, exclude: /node_modules|\.test\.ts$/ },
			},
			handler(code) {
				const [missing] = missingIcons(code, current.names);
				if (missing)
					this.error(
						`No icon is called "${missing}". Add it to icons/table.ts.`,
					);
			},
		},

		generateBundle() {
			this.emitFile({
				type: "asset",
				fileName: "icons.svg",
				source: current.sprite(),
			});
		},

		configureServer(server) {
			server.middlewares.use("/icons.svg", async (_request, response, next) => {
				try {
					const { module } = await load();
					response.setHeader("Content-Type", "image/svg+xml");
					response.end(module.sprite());
				} catch (error) {
					next(error);
				}
			});
		},
	};
};
