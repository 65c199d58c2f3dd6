import { spawn } from "node:child_process";
import { connect, createServer } from "node:net";
import { setTimeout } from "node:timers/promises";
import { root } from "./settings.mjs";

/** @param {number} port @returns {Promise<boolean>} */
const isFree = (port) =>
	new Promise((resolve) => {
		const server = createServer();
		server.once("error", () => resolve(false));
		server.listen(port, () => server.close(() => resolve(true)));
	});

/**
 * A free port. It may take seconds until somebody listens there, so it is none of those that systems
 * give to outgoing connections meanwhile, from 32768 up.
 *
 * @returns {Promise<number>}
 */
const anyPort = async () => {
	const port = 20_000 + Math.floor(Math.random() * 12_000);
	return (await isFree(port)) ? port : anyPort();
};

/** The port wanted, or a free one when it is taken or 0. @param {number | string} [wanted] */
export const freePort = async (wanted = 0) =>
	Number(wanted) && (await isFree(Number(wanted))) ? Number(wanted) : anyPort();

/** @param {number} port @returns {Promise<boolean>} */
const answers = (port) =>
	new Promise((resolve) => {
		const socket = connect({ port, host: "127.0.0.1" });
		socket
			.once("connect", () => resolve(true))
			.once("error", () => resolve(false));
		socket.once("connect", () => socket.end());
	});

/**
 * Starts the local services as a process of their own and waits until they answer.
 *
 * @param {{ port: number, control: number, site: string, speed?: number }} options `speed` of the match day
 */
export const startServices = async ({ port, control, site, speed }) => {
	const services = spawn(
		process.execPath,
		["--import", "tsx", "sandbox/main.ts"],
		{
			cwd: root,
			stdio: ["ignore", "ignore", "inherit"],
			env: {
				...process.env,
				SERVICES_PORT: String(port),
				CONTROL_PORT: String(control),
				SITE_URL: site,
				...(speed !== undefined && { LIVE_SPEED: String(speed) }),
			},
		},
	);
	const ended = new Promise((resolve) => services.once("exit", resolve));
	const kill = () => services.kill();
	process.once("exit", kill);
	const stop = async () => {
		process.off("exit", kill);
		kill();
		await ended;
	};
	for (const end = Date.now() + 60_000; Date.now() < end; ) {
		if (services.exitCode !== null)
			throw new Error("The local services ended while starting.");
		if ((await answers(port)) && (await answers(control))) return { stop };
		await setTimeout(50);
	}
	await stop();
	throw new Error("The local services did not answer within a minute.");
};
