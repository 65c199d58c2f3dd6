import { playwright } from "@vitest/browser-playwright";
import { defineConfig } from "vitest/config";

export default defineConfig({
	test: {
		projects: [
			{
				test: {
					name: "node",
					environment: "node",
					include: ["**/*.test.ts"],
					exclude: ["**/*.browser.test.ts", "**/node_modules/**", "dist/**"],
				},
			},
			{
				test: {
					name: "browser",
					include: ["**/*.browser.test.ts"],
					exclude: ["**/node_modules/**", "dist/**"],
					browser: {
						enabled: true,
						headless: true,
						screenshotFailures: false,
						provider: playwright({
							launchOptions: {
								executablePath: process.env.CHROMIUM ?? "/usr/bin/chromium",
							},
						}),
						instances: [{ browser: "chromium" }],
					},
				},
			},
		],
	},
});
