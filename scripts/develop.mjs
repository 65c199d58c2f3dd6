import { spawn } from "node:child_process";
import { rmSync, watch } from "node:fs";
import { join } from "node:path";
import { build } from "vite";
import { freePort, startServices } from "./services.mjs";
import { root, settings, useStandIns } from "./settings.mjs";
import { serveSite } from "./site.mjs";

/** Folders whose changes restart the local services. */
const SERVICE_FOLDERS = ["sandbox", "kelvane-rules", "shared"];

/**
 * Open pages load again when the number that was heard first changes. One tab listens for all, because
 * browsers hold few connections to a site.
 */
const RELOAD = `
const tabs = new BroadcastChannel("reload");
tabs.onmessage = () => location.reload();
navigator.locks.request("reload", () => new Promise(() => {
	const source = new EventSource("/reload");
	let version;
	source.onmessage = ({ data }) => {
		if (version && version !== data) {
			tabs.postMessage(data);
			location.reload();
		}
		version = data;
	};
}));`;

export const develop = async () => {
	const { SITE_PORT, SERVICES_PORT, CONTROL_PORT } = settings();
	const port = await freePort(SITE_PORT);
	const services = {
		port: await freePort(SERVICES_PORT),
		control: await freePort(CONTROL_PORT),
	};
	const site = `http://localhost:${port}`;
	for (const signal of ["SIGINT", "SIGTERM"])
		process.once(signal, () => process.exit());
	const folder = join(root, ".cache", `site-${port}`);

	/** @type {Set<import("node:http").ServerResponse>} */
	const pages = new Set();
	let version = Date.now();
	const reload = () => {
		version = Date.now();
		for (const page of pages) page.write(`data: ${version}\n\n`);
	};

	await Promise.all([
		keepServices(() => startServices({ ...services, site }), reload),
		buildAndWatch(folder, reload),
	]);

	await serveSite({
		folder,
		port,
		services: services.port,
		page: (html) =>
			html.replace(
				"</head>",
				`<script src="/reload.js" defer></script></head>`,
			),
		first(request, response) {
			if (request.url === "/reload.js")
				response
					.writeHead(200, { "Content-Type": "text/javascript" })
					.end(RELOAD);
			if (request.url !== "/reload") return;
			response.writeHead(200, {
				"Content-Type": "text/event-stream",
				"Cache-Control": "no-cache",
			});
			response.write(`data: ${version}\n\n`);
			pages.add(response);
			response.once("close", () => pages.delete(response));
		},
	});

	await greet(site, services);
	openBrowser(site);
};

/** @param {string} folder @param {() => void} changed @returns {Promise<void>} */
const buildAndWatch = async (folder, changed) => {
	useStandIns();
	// Emptied once: open pages go on while a later build is written.
	rmSync(folder, { recursive: true, force: true });
	const watcher = /** @type {import("vite").Rolldown.RolldownWatcher} */ (
		await build({
			root,
			logLevel: "warn",
			build: {
				outDir: folder,
				emptyOutDir: false,
				watch: {},
				reportCompressedSize: false,
			},
		})
	);
	return new Promise((resolve) => {
		let isFirst = true;
		watcher.on("event", (event) => {
			if (event.code === "ERROR") console.error(event.error.message);
			if (event.code === "BUNDLE_END") event.result.close();
			if (event.code !== "END") return;
			if (isFirst) resolve();
			else changed();
			isFirst = false;
		});
	});
};

/**
 * Starts the local services, and again after each change of their files.
 *
 * @param {() => ReturnType<typeof startServices>} start
 * @param {() => void} changed
 */
const keepServices = async (start, changed) => {
	/** @type {Awaited<ReturnType<typeof startServices>> | undefined} */
	let running;
	const restart = async () => {
		await running?.stop();
		running = await start().catch((error) => {
			console.error(`${error.message} The next change starts them again.`);
			return undefined;
		});
	};
	/** @type {NodeJS.Timeout | undefined} */
	let timer;
	let last = restart();
	for (const name of SERVICE_FOLDERS)
		watch(join(root, name), { recursive: true }, (_event, file) => {
			// Texts are read afresh at each request.
			if (file?.startsWith("texts")) return changed();
			clearTimeout(timer);
			timer = setTimeout(() => {
				last = last.then(restart).then(changed);
			}, 100);
		});
	await last;
};

/** @param {string} site @param {{ port: number, control: number }} services */
const greet = async (site, services) => {
	const control = `http://127.0.0.1:${services.control}`;
	/** @type {{ email: string, password: string, role: string, about: string }[]} */
	const accounts = await fetch(`${control}/accounts`)
		.then((answer) => answer.json())
		.catch(() => []);
	console.log(`
  Website     ${site}
  Phone page  ${site}/phone.html
  Services    http://localhost:${services.port}
  Control     ${control}
`);
	for (const { email, password, role, about } of accounts)
		console.log(
			`  ${email.padEnd(28)} ${password.padEnd(12)} ${role.padEnd(10)} ${about}`,
		);
	console.log(
		"\n  Changes show in open pages by themselves. Ctrl+C ends everything.\n",
	);
};

/** @param {string} address */
const openBrowser = (address) => {
	if (!process.stdout.isTTY || process.env.CI) return;
	const command =
		{ darwin: "open", win32: "explorer" }[
			/** @type {string} */ (process.platform)
		] ?? "xdg-open";
	spawn(command, [address], { stdio: "ignore", detached: true })
		.on("error", () => {})
		.unref();
};
