import { join } from "node:path";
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

const folder = fileURLToPath(new URL(".", import.meta.url));

/** The table is read anew for each build and after each change, so none needs a restart. */
const load = () =>
	/** @type {ReturnType<typeof runnerImport<Sprite>>} */ (
		runnerImport(join(folder, "sprite.ts"))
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
			/** @type {Promise<string> | undefined} */
			let sprite;
			server.watcher.on("all", (_event, file) => {
				if (file.startsWith(folder)) sprite = undefined;
			});
			server.middlewares.use("/icons.svg", async (_request, response, next) => {
				try {
					// Each page of the tests asks for it.
					sprite ??= load().then(({ module }) => module.sprite());
					const text = await sprite;
					response.setHeader("Content-Type", "image/svg+xml");
					response.end(text);
				} catch (error) {
					sprite = undefined;
					next(error);
				}
			});
		},
	};
};
