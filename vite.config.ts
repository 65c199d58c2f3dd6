import { join } from "node:path";
import { defineConfig, type Plugin } from "vite";
import { icons } from "./icons/plugin.mjs";
import { compressed } from "./scripts/compressed.mjs";
import { firstVisit } from "./scripts/first-visit.mjs";
import { hostPages } from "./scripts/host-pages.mjs";
import { noCircles } from "./scripts/no-circles.mjs";
import { root, settings } from "./scripts/settings.mjs";
import { sharedStyles } from "./scripts/shared-styles.mjs";

/** The service worker stands at the root of the site, because it serves the pages below its address. */
const serviceWorker: Plugin = {
	name: "service-worker",
	buildStart() {
		this.emitFile({
			type: "chunk",
			id: join(root, "kvw/source/sw/index.ts"),
			fileName: "sw.js",
		});
	},
};

export default defineConfig({
	publicDir: false,
	plugins: [
		serviceWorker,
		icons(),
		sharedStyles(),
		noCircles(),
		hostPages({ folder: join(root, "www"), settings: settings() }),
		firstVisit(),
		compressed(),
	],
	experimental: {
		// The phone app's package has no root: files find each other from where they are.
		renderBuiltUrl: (_file, { hostType }) =>
			hostType === "js" ? { relative: true } : undefined,
	},
	build: {
		// Built files lie under /build, the files of www/assets under /assets.
		assetsDir: "build",
		target: "es2022",
		// The oldest browsers that the README names: their prefixes are written, and nesting is taken apart.
		cssTarget: ["chrome123", "safari16.4", "ios16.4", "firefox128"],
		modulePreload: { polyfill: false },
		rolldownOptions: {
			output: {
				// Few files, because each costs a slow line its delay; small ones may hold what not all need.
				codeSplitting: {
					groups: [
						{
							name: "libraries",
							test: /node_modules/,
							tags: ["$initial"],
							minShareCount: 2,
							priority: 1,
						},
						{ name: "app", tags: ["$initial"], minShareCount: 2 },
						// Too small for files of their own, they would each be merged with foreign elements. Those of
						// bookmaking would bring the records of bets to all pages.
						{
							name: "services",
							test: /kvw\/source\/(services\/(?!bookmaking|drag-and-drop).+|lib\/[^/]+)\.ts$|client\/pages\/page\.css/,
							maxModuleSize: 1000,
							minShareCount: 3,
						},
						// Merged with a foreign element, a chip would bring the toggle to all pages of that one.
						{
							name: "toggles",
							test: /kvw\/source\/atoms\/(chip|toggle)\//,
							minShareCount: 2,
						},
						// The same goes for how long a tournament lasts, which the dashboard tells nothing of, and for what
						// looks whether the guided tour is due.
						{
							name: "durations",
							test: /kvw\/source\/molecules\/tournament-(duration|matches)\/|\/(follow-tour|in-widgets)\.ts$/,
							minShareCount: 2,
						},
						// And for tables, which the dashboard has none of: the settlement desk shows both.
						{
							name: "tables",
							test: /kvw\/source\/(atoms\/(table|col)\/|look\/(history|picks))/,
							minShareCount: 2,
						},
						// What turns the posters would come with betting and payments.
						{
							name: "posters",
							test: /kvw\/source\/(atoms\/carousel|molecules\/posters)\//,
							minShareCount: 2,
						},
						// Live results and dashboard would get what drags players, and what shows articles.
						{
							name: "dragging",
							test: /kvw\/source\/(services\/drag-and-drop|atoms\/action-bar)\//,
							minShareCount: 2,
						},
						{
							name: "articles",
							test: /client\/(components\/cms-page|pages\/blog|services\/(articles|wp\.service))|look\/prose|models\/article/,
							minShareCount: 2,
							includeDependenciesRecursively: false,
						},
						// Records import no elements. Merged with something that does, they would wait for each other.
						{
							name: "wallet",
							test: /kvw\/source\/models\/tillora\//,
							minShareCount: 2,
						},
						// Those that first screens don't need are small, and come together.
						{ name: "records", test: /kvw\/source\/models\/[^/]+\.ts$/ },
						{
							name: "shared",
							minShareCount: 2,
							entriesAware: true,
							entriesAwareMergeThreshold: 3_000,
						},
					],
				},
				chunkFileNames: ({ name }) =>
					`build/${name.replace(/~.*/, "")}-[hash].js`,
			},
		},
		// Typefaces are loaded when their letters are needed, never with the page; the currencies' signs
		// are so small that they come along.
		assetsInlineLimit: (file) => (/fontsource/.test(file) ? false : undefined),
	},
});
