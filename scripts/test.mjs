// npm test: types, lint and every test, those in a real browser included.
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

/** @param {string} name @param {string[]} command run with Node @param {"pipe" | "inherit"} output */
const stage = (name, command, output) =>
	new Promise((resolve) => {
		const start = performance.now();
		const run = spawn(process.execPath, command, {
			cwd: root,
			stdio: ["ignore", output, output],
			// A browser that hangs must not hold the run for ever.
			timeout: 15 * 60_000,
			env: { ...process.env, CHROMIUM, TEST_RESULTS: results },
		});
		let text = "";
		run.stdout?.on("data", (data) => (text += data));
		run.stderr?.on("data", (data) => (text += data));
		run.on("close", (code) => {
			const seconds = ((performance.now() - start) / 1000).toFixed(1);
			if (code !== 0) console.log(text);
			console.log(`${code === 0 ? "✓" : "✗"} ${name} (${seconds} s)`);
			resolve(code === 0);
		});
	});

/** @param {string} name @returns {any} */
const report = (name) => {
	try {
		return JSON.parse(readFileSync(join(results, name), "utf8"));
	} catch {
		return undefined;
	}
};

const passed = [
	...(await Promise.all([
		stage("types", ["node_modules/typescript/bin/tsc", "--noEmit"], "pipe"),
		stage(
			"lint",
			["node_modules/@biomejs/biome/bin/biome", "ci", "--colors=off"],
			"pipe",
		),
		stage("map", ["scripts/map.mjs"], "pipe"),
	])),
	await stage(
		"tests",
		[
			"node_modules/vitest/vitest.mjs",
			"run",
			"--reporter=default",
			"--reporter=json",
			`--outputFile.json=${results}/tests.json`,
		],
		"inherit",
	),
	await stage(
		"journeys",
		["node_modules/@playwright/test/cli.js", "test"],
		"inherit",
	),
];

const tests = report("tests.json");
const journeys = report("journeys.json")?.stats;
const good =
	(tests?.numPassedTests ?? 0) +
	(journeys?.expected ?? 0) +
	(journeys?.flaky ?? 0);
const bad = (tests?.numFailedTests ?? 0) + (journeys?.unexpected ?? 0);
console.log(`\n${good} passed, ${bad} failed`);
process.exitCode = passed.every(Boolean) ? 0 : 1;
