import { join } from "node:path";
import { defineConfig } from "vite";
import { icons } from "./icons/plugin.mjs";
import { hostPages } from "./scripts/host-pages.mjs";
import { root, settings } from "./scripts/settings.mjs";

export default defineConfig({
	publicDir: false,
	plugins: [
		icons(),
		hostPages({ folder: join(root, "www"), settings: settings() }),
	],
	build: {
		// Built files lie under /build, the files of www/assets under /assets.
		assetsDir: "build",
		target: "es2022",
		cssTarget: "chrome123",
		modulePreload: { polyfill: false },
		// Fonts are loaded when their letters are needed, never with the page.
		assetsInlineLimit: (file) => (file.endsWith(".woff2") ? false : undefined),
	},
});
