import { playwright } from "@vitest/browser-playwright";
import { defineConfig } from "vitest/config";
import { icons } from "./icons/plugin.mjs";
import { findChromium } from "./scripts/chromium.mjs";

/** Enough for a busy machine; what hangs still ends. */
const patience = {
	testTimeout: 120_000,
	hookTimeout: 240_000,
	expect: { poll: { timeout: 30_000 } },
	// A fault fails every time; a frame that came too late does not.
	retry: process.env.CI ? 2 : 0,
};

export default defineConfig({
	test: {
		// It is read here alone, not from the project: a busy machine needs minutes to begin.
		browser: { connectTimeout: 300_000 },
		projects: [
			{
				test: {
					...patience,
					name: "node",
					environment: "node",
					include: ["**/*.test.ts"],
					exclude: ["**/*.browser.test.ts", "**/node_modules/**", "dist/**"],
				},
			},
			{
				plugins: [icons()],
				// All libraries are prepared at the start; one found later would reload running tests.
				optimizeDeps: { entries: ["{kvw,client,kit}/**/*.ts"] },
				test: {
					...patience,
					name: "browser",
					setupFiles: ["kvw/source/lib/testing/setup.ts"],
					include: ["**/*.browser.test.ts"],
					exclude: ["**/node_modules/**", "dist/**"],
					browser: {
						enabled: true,
						headless: true,
						screenshotFailures: false,
						provider: playwright({
							launchOptions: { executablePath: findChromium() },
						}),
						instances: [{ browser: "chromium" }],
					},
				},
			},
		],
	},
});
