// Proves that `npm start` brings up a site and services that answer.
import { spawn } from "node:child_process";
import { setTimeout } from "node:timers/promises";
import { freePort } from "./services.mjs";
import { root } from "./settings.mjs";

const ports = {
	SITE_PORT: await freePort(),
	SERVICES_PORT: await freePort(),
	CONTROL_PORT: await freePort(),
};
const site = `http://localhost:${ports.SITE_PORT}`;
/**
 * The ports are spread in last, so they win over equal names in the caller's environment.
 */
const start = spawn(process.execPath, ["scripts/start.mjs"], {
	cwd: root,
	stdio: ["ignore", "ignore", "inherit"],
	env: {
		...process.env,
		// A deployment's settings are nothing to it.
		GAME_URL: "https://deployed.test/game",
		...Object.fromEntries(
			Object.entries(ports).map(([name, port]) => [name, String(port)]),
		),
	},
});
// Runs after a thrown error too, so a failed check doesn't leave the child running.
process.once("exit", () => start.kill());

/** @param {string} address @param {string} content what a good answer holds */
const check = async (address, content) => {
	const answer = await fetch(address, { headers: { Accept: "text/html" } });
	const text = await answer.text();
	if (!answer.ok || !text.includes(content))
		throw new Error(
			`${address} answered ${answer.status} without "${content}".`,
		);
	return text;
};

/**
 * Any answer counts, even a 500: fetch rejects only when none comes.
 */
const isUp = () =>
	fetch(site).then(
		() => true,
		() => false,
	);
// Tries again 100 ms after each failure, for about 60 seconds. A child that has exited has an
// exitCode other than null, which ends the wait early.
for (const end = Date.now() + 60_000; !(await isUp()); await setTimeout(100))
	if (Date.now() > end || start.exitCode !== null)
		throw new Error("The site did not start.");

const game = `http://localhost:${ports.SERVICES_PORT}/game`;
const page = await check(`${site}/tournaments`, `data-root="${game}"`);
await check(`${site}/phone.html`, `data-root="${game}"`);
/**
 * The script's address is read from the page just fetched, so the next check loads what a browser
 * would.
 */
const [, script = ""] = /src="(\/build\/main[^"]+)"/.exec(page) ?? [];
await check(site + script, "kvWidgets");
await check(`${game}/translations/en`, "prompt");
console.log("The built site starts and answers.");
// The running child would keep this process alive; leaving explicitly also sets off the kill
// above.
process.exit();
