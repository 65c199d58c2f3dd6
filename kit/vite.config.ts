import { fileURLToPath } from "node:url";
import { defineConfig, type Plugin, runnerImport } from "vite";
import { icons } from "../icons/plugin.mjs";

type Texts = typeof import("../sandbox/game/translations");
type Sports = typeof import("../sandbox/pictures/sport");

const sandbox = (path: string) =>
	fileURLToPath(new URL(`../sandbox/${path}`, import.meta.url));

/** Serves the language tables of the local services, which need not run. */
const translations: Plugin = {
	name: "translations",
	configureServer(server) {
		server.middlewares.use(
			"/services/translations/en",
			async (_request, response, next) => {
				try {
					const { module } = await runnerImport<Texts>(
						sandbox("game/translations.ts"),
					);
					response.setHeader("Content-Type", "application/json");
					response.end(JSON.stringify(module.table("en")));
				} catch (error) {
					next(error);
				}
			},
		);
	},
};

/** Draws a badge for every league and team, much as the local services do. */
const pictures: Plugin = {
	name: "pictures",
	configureServer(server) {
		for (const folder of ["/uploads/assets", "/placeholders"])
			server.middlewares.use(folder, async (_request, response, next) => {
				try {
					const { module } = await runnerImport<Sports>(
						sandbox("pictures/sport.ts"),
					);
					response.setHeader("Content-Type", "image/svg+xml");
					response.end(module.badge("cricket", ["#0b7a75", "#f7f3e3"]));
				} catch (error) {
					next(error);
				}
			});
	},
};

export default defineConfig({
	plugins: [icons(), translations, pictures],
	server: { fs: { allow: [".."] } },
});
