// npm test: types, lint, the map and every test, those in a real browser included.
import { spawn } from "node:child_process";
import { mkdirSync, openSync, readFileSync, rmSync } from "node:fs";
import { join, relative } from "node:path";
import { needChromium } from "./chromium.mjs";
import { install } from "./install.mjs";
import { root } from "./settings.mjs";
import { kept, told } from "./test/findings.mjs";

install();
const CHROMIUM = needChromium();

const results = join(root, ".cache/test");
rmSync(results, { recursive: true, force: true });
mkdirSync(results, { recursive: true });
// The reporters write there, and it is read from there.
process.env.TEST_RESULTS = results;

/** So much is shown of a tool that says by itself what is wrong. */
const LAST = 30;

/** Runs a command with Node. What it says goes to a file, and what failed is told. @param {string} name @param {string[]} command */
const stage = (name, ...command) =>
	new Promise((resolve) => {
		const start = performance.now();
		const output = join(results, `${name}.txt`);
		const file = openSync(output, "w");
		const run = spawn(process.execPath, command, {
			cwd: root,
			stdio: ["ignore", file, file],
			// A browser that hangs must not hold the run for ever.
			timeout: 30 * 60_000,
			env: { ...process.env, CHROMIUM },
		});
		run.on("close", (code, signal) => {
			const seconds = ((performance.now() - start) / 1000).toFixed(0);
			const findings = kept(name);
			const isGood = code === 0;
			if (isGood) console.log(`✓ ${name} (${seconds} s)`);
			else
				console.log(
					`✗ ${name} FAILED (${seconds} s${signal ? `, ended by ${signal}` : ""}). All it said: ${relative(root, output)}\n`,
				);
			const text = findings && told(findings);
			if (text) console.log(text);
			else if (!isGood)
				console.log(
					readFileSync(output, "utf8")
						.trimEnd()
						.split("\n")
						.slice(-LAST)
						.join("\n"),
					"\n",
				);
			resolve(isGood);
		});
	});

const tests = () =>
	stage(
		"tests",
		"node_modules/vitest/vitest.mjs",
		"run",
		"--reporter=default",
		"--reporter=./scripts/test/vitest-reporter.mjs",
		"--silent=passed-only",
	);
const journeys = () =>
	stage("journeys", "node_modules/@playwright/test/cli.js", "test");

/** Side by side, an ordinary Chromium's windows take each other so much time that both need longer. */
const inBrowsers = async () => [await tests(), await journeys()];

console.log("This takes some minutes …");
const passed = await Promise.all([
	stage("types", "node_modules/typescript/bin/tsc", "--noEmit"),
	stage("lint", "node_modules/@biomejs/biome/bin/biome", "ci", "--colors=off"),
	stage("map", "scripts/map.mjs"),
	inBrowsers(),
]);

const counts = ["tests", "journeys"].map(
	(name) => kept(name) ?? { passed: 0, failed: [] },
);
const good = counts.reduce((sum, { passed }) => sum + passed, 0);
const bad = counts.reduce((sum, { failed }) => sum + failed.length, 0);
console.log(`\n${good} passed, ${bad} failed`);
process.exitCode = passed.flat().every(Boolean) ? 0 : 1;
