import { existsSync, readFileSync, writeFileSync } from "node:fs";
import { join, relative } from "node:path";
import { stripVTControlCharacters } from "node:util";
import { root } from "../settings.mjs";

/**
 * @typedef {object} Place
 * @property {string} file
 * @property {number} line
 *
 * @typedef {object} Finding a test that failed, at least once
 * @property {string} test
 * @property {string} message
 * @property {Place[]} places where it went wrong, the innermost first
 *
 * @typedef {object} Findings
 * @property {number} passed
 * @property {Finding[]} failed
 * @property {Finding[]} retried failed first, then passed
 */

/** So much of a failure shows; the rest is in the output. */
const LINES = 12;
const PLACES = 4;
/** So many failures show whole, and the next with one line. */
const WHOLE = 5;
const BRIEF = 15;

/** @param {string} name */
const fileOf = (name) =>
	join(process.env.TEST_RESULTS ?? join(root, ".cache/test"), `${name}.json`);

/** @param {string} name @param {Findings} findings */
export const keep = (name, findings) =>
	writeFileSync(fileOf(name), JSON.stringify(findings, null, "\t"));

/** What the reporter of a run has kept. @param {string} name @returns {Findings | undefined} */
export const kept = (name) =>
	existsSync(fileOf(name))
		? JSON.parse(readFileSync(fileOf(name), "utf8"))
		: undefined;

/** The first lines of a text. @param {string} text */
export const head = (text, count = LINES) => {
	const lines = stripVTControlCharacters(text).trim().split("\n");
	const more = lines.length - count;
	if (more <= 1) return lines;
	return [...lines.slice(0, count), `… and ${more} more lines`];
};

/** @param {Place} place */
const written = ({ file, line }) => `${relative(root, file)}:${line}`;

/** @param {Finding} finding */
const brief = ({ test, message }) => `${test}: ${head(message)[0]}`;

/** @param {Finding} finding */
const whole = ({ test, message, places }) => [
	`✗ ${test}`,
	...head(message).map((line) => `    ${line}`),
	...places
		.filter(({ file }) => !file.includes("node_modules"))
		.slice(0, PLACES)
		.map((place) => `    at ${written(place)}`),
	"",
];

/** What somebody reads who wants to know what failed. @param {Findings} findings */
export const told = ({ failed, retried }) => {
	const rest = failed.slice(WHOLE);
	const more = rest.length - BRIEF;
	return [
		...failed.slice(0, WHOLE).flatMap(whole),
		...rest.slice(0, BRIEF).map((finding) => `✗ ${brief(finding)}`),
		...(more > 0 ? [`✗ … and ${more} more`] : []),
		...retried.map((finding) => `! only a retry passed: ${brief(finding)}`),
	].join("\n");
};
