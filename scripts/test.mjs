// npm test: types, lint, the map and every test, those in a real browser included.
import { spawn } from "node:child_process";
import { mkdirSync, readFileSync, rmSync } from "node:fs";
import { join } from "node:path";
import { needChromium } from "./chromium.mjs";
import { install } from "./install.mjs";
import { root } from "./settings.mjs";

install();
const CHROMIUM = needChromium();

const results = join(root, ".cache/test");
rmSync(results, { recursive: true, force: true });
mkdirSync(results, { recursive: true });

const colours = process.stdout.isTTY ? { FORCE_COLOR: "1" } : {};

/** Runs a command with Node, and prints what it says only when it fails. @param {string} name @param {string[]} command */
const stage = (name, ...command) =>
	new Promise((resolve) => {
		const start = performance.now();
		const run = spawn(process.execPath, command, {
			cwd: root,
			stdio: ["ignore", "pipe", "pipe"],
			// A browser that hangs must not hold the run for ever.
			timeout: 15 * 60_000,
			env: { ...colours, ...process.env, CHROMIUM, TEST_RESULTS: results },
		});
		let text = "";
		run.stdout.on("data", (data) => (text += data));
		run.stderr.on("data", (data) => (text += data));
		run.on("close", (code) => {
			const seconds = ((performance.now() - start) / 1000).toFixed(0);
			if (code !== 0) console.log(text);
			console.log(`${code === 0 ? "✓" : "✗"} ${name} (${seconds} s)`);
			resolve(code === 0);
		});
	});

const tests = () =>
	stage(
		"tests",
		"node_modules/vitest/vitest.mjs",
		"run",
		"--reporter=default",
		"--reporter=json",
		`--outputFile.json=${results}/tests.json`,
	);
const journeys = () =>
	stage("journeys", "node_modules/@playwright/test/cli.js", "test");

/** Side by side they take two thirds of the time; a small machine of a CI would stumble. */
const inBrowsers = async () =>
	process.env.CI
		? [await tests(), await journeys()]
		: Promise.all([tests(), journeys()]);

console.log("Everything runs at once …");
const passed = await Promise.all([
	stage("types", "node_modules/typescript/bin/tsc", "--noEmit"),
	stage("lint", "node_modules/@biomejs/biome/bin/biome", "ci", "--colors=off"),
	stage("map", "scripts/map.mjs"),
	inBrowsers(),
]);

/** @param {string} name @returns {any} */
const report = (name) => {
	try {
		return JSON.parse(readFileSync(join(results, name), "utf8"));
	} catch {
		return undefined;
	}
};
const { numPassedTests = 0, numFailedTests = 0 } = report("tests.json") ?? {};
const {
	expected = 0,
	flaky = 0,
	unexpected = 0,
} = report("journeys.json")?.stats ?? {};
console.log(
	`\n${numPassedTests + expected + flaky} passed, ${numFailedTests + unexpected} failed`,
);
process.exitCode = passed.flat().every(Boolean) ? 0 : 1;
