import { spawnSync } from "node:child_process";
import { accessSync, constants } from "node:fs";
import { delimiter, join } from "node:path";
import { settings } from "./settings.mjs";

const names = [
	// Without a window's frame around each page, it takes half the time.
	"chromium-headless-shell",
	"chromium",
	"chromium-browser",
	"google-chrome",
	"google-chrome-stable",
	"chrome",
];
const others = [
	"/Applications/Chromium.app/Contents/MacOS/Chromium",
	"/Applications/Google Chrome.app/Contents/MacOS/Google Chrome",
	"C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe",
];

/** @param {string} file */
const runs = (file) => {
	try {
		accessSync(file, constants.X_OK);
		return true;
	} catch {
		return false;
	}
};

/** The browser of the tests: the setting CHROMIUM, else the first on the PATH. */
export const findChromium = () => {
	const { CHROMIUM } = settings();
	if (CHROMIUM) return CHROMIUM;
	const folders = (process.env.PATH ?? "").split(delimiter);
	const files = names.flatMap((name) =>
		folders.map((folder) => join(folder, name)),
	);
	return [...files, ...others].find(runs);
};

/** The same, after installing Debian's package where that is allowed. */
export const needChromium = () => {
	const found = findChromium();
	if (found) return found;
	if (process.getuid?.() === 0 && runs("/usr/bin/apt-get")) {
		console.log("Installing Chromium …");
		for (const task of [
			["update"],
			["install", "-y", "--no-install-recommends", "chromium-headless-shell"],
		])
			spawnSync("apt-get", ["-qq", ...task], {
				stdio: ["ignore", "ignore", "inherit"],
				env: { ...process.env, DEBIAN_FRONTEND: "noninteractive" },
			});
	}
	const installed = findChromium();
	if (installed) return installed;
	console.error(
		"The tests need Chromium: install it (Debian: sudo apt-get install chromium) or set CHROMIUM to its path.",
	);
	process.exit(1);
};
