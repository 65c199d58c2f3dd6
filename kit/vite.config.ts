/*
 * Sets up a dev server that answers requests for texts and pictures from modules in the sandbox
 * folder. Both plugins load those TypeScript modules through Vite's runner and hang middleware on
 * the server: the texts are loaded within a request, the picture modules while the server is being
 * configured.
 */
import { fileURLToPath } from "node:url";
import { defineConfig, type Plugin, runnerImport } from "vite";
import { icons } from "../icons/plugin.mjs";

type Texts = typeof import("../sandbox/game/translations");
type Sports = typeof import("../sandbox/pictures/sport");
type Kit = typeof import("../sandbox/pictures/kit");
type Colours = typeof import("../sandbox/pictures/colours");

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
					// Loading inside the request keeps a failing module from stopping the server's
					// start: the error goes to next() and ends that request.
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

const load = async <T>(name: string) =>
	(await runnerImport<T>(sandbox(`pictures/${name}.ts`))).module;

/** The numbers that test data give to shirts. */
const isShirt = (id: number) => id >= 60_000 && id < 80_000;

/** Draws a badge for every league and team, and shirts, much as the local services do. */
const pictures: Plugin = {
	name: "pictures",
	async configureServer(server) {
		const { badge } = await load<Sports>("sport");
		const { shirt } = await load<Kit>("kit");
		const { coloursFor } = await load<Colours>("colours");
		for (const folder of ["/uploads/assets", "/placeholders"])
			server.middlewares.use(folder, (request, response) => {
				// The first run of digits is the id: "/60012.svg" gives 60012, a shirt. Without
				// digits exec returns null, Number(null) is 0, and a badge is drawn.
				const id = Number(/\d+/.exec(request.url ?? ""));
				response.setHeader("Content-Type", "image/svg+xml");
				response.end(
					isShirt(id)
						? shirt(coloursFor(id), id)
						: badge("cricket", ["#0b7a75", "#f7f3e3"]),
				);
			});
	},
};

export default defineConfig({
	plugins: [icons(), translations, pictures],
	server: { fs: { allow: [".."] } },
});
