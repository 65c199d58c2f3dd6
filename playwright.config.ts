import { join } from "node:path";
import { defineConfig } from "@playwright/test";
import { findChromium } from "./scripts/chromium.mjs";
import { root } from "./scripts/settings.mjs";

// Several runs may go on side by side: each has a folder of its own, which its workers share.
process.env.JOURNEYS_FOLDER ??= join(root, ".cache", `journeys-${process.pid}`);
const folder = process.env.JOURNEYS_FOLDER;

export default defineConfig({
	testDir: "journeys",
	testMatch: "**/*.journey.ts",
	globalSetup: "./journeys/support/build.ts",
	outputDir: join(folder, "results"),
	fullyParallel: true,
	forbidOnly: Boolean(process.env.CI),
	// A fault fails every time; a busy machine does not.
	retries: process.env.CI ? 2 : 0,
	// Enough for a busy machine.
	timeout: 60_000,
	expect: { timeout: 15_000 },
	reporter: process.env.TEST_RESULTS
		? [["list"], ["./scripts/test/playwright-reporter.mjs"]]
		: "list",
	use: {
		launchOptions: { executablePath: findChromium() },
		viewport: { width: 1440, height: 900 },
		locale: "en-GB",
		timezoneId: "Asia/Kolkata",
		screenshot: "only-on-failure",
		// Their pictures would cost a quarter of the time, and the state of the page after each step a fifth:
		// that comes with journeys that are run by themselves.
		trace: {
			mode: "retain-on-failure",
			screenshots: false,
			snapshots: !process.env.TEST_RESULTS,
		},
	},
});
