import { fileURLToPath } from "node:url";
import { defineConfig, type Plugin, runnerImport } from "vite";
import { icons } from "../icons/plugin.mjs";

type Texts = typeof import("../sandbox/game/translations");

const texts = fileURLToPath(
	new URL("../sandbox/game/translations.ts", import.meta.url),
);

/** Serves the language tables of the local services, which need not run. */
const translations: Plugin = {
	name: "translations",
	configureServer(server) {
		server.middlewares.use(
			"/services/translations/en",
			async (_request, response, next) => {
				try {
					const { module } = await runnerImport<Texts>(texts);
					response.setHeader("Content-Type", "application/json");
					response.end(JSON.stringify(module.table("en")));
				} catch (error) {
					next(error);
				}
			},
		);
	},
};

export default defineConfig({
	plugins: [icons(), translations],
	server: { fs: { allow: [".."] } },
});
