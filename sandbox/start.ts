import { readdir } from "node:fs/promises";
import type { AddressInfo, Server } from "node:net";
import { control } from "./frame/control";
import { Faults } from "./frame/faults";
import type { Part } from "./frame/part";
import { type Logged, ROOTS, serve } from "./frame/server";
import { Sockets } from "./frame/sockets";
import { World } from "./frame/world";

/** Each module in these folders is a part of the services. */
const FOLDERS = ["game", "wallet", "auth", "pages", "sports"];

export interface Settings {
	/** 0 takes a free port. */
	port?: number;
	controlPort?: number;
	/** Who may connect: this machine alone, unless told otherwise. */
	host?: string;
	/** Speed of the match day: 1 = real time, 0 = it stands still. */
	speed?: number;
	/** The site's origin, for links in mails and ways back. */
	site?: string;
}

export interface Services {
	/** The root of everything, as "http://localhost:4100". */
	url: string;
	/** The addresses as the client's configuration names them. */
	game: string;
	wallet: string;
	auth: string;
	control: string;
	world: World;
	stop(): Promise<void>;
}

/** Starts the local services with fresh sample data. */
export async function start({
	port = 0,
	controlPort = 0,
	host = "127.0.0.1",
	speed,
	site,
}: Settings = {}): Promise<Services> {
	const world = new World(await loadParts(), { speed, site });
	world.reset();

	const faults = new Faults();
	const log: Logged[] = [];
	const server = serve(world, faults, log);
	// A test that keeps its own process busy for seconds would find its connection closed.
	server.keepAliveTimeout = 60_000;
	const sockets = new Sockets(server, world);
	const controls = control(world, { sockets, faults, log });
	const url = await listen(server, port, host);
	const controlUrl = await listen(controls, controlPort, "127.0.0.1");
	const ticks = setInterval(() => {
		try {
			world.tick();
		} catch (error) {
			console.error("The match day stumbled.", error);
		}
	}, 1000);

	return {
		url,
		game: url + ROOTS.game,
		wallet: url + ROOTS.wallet,
		auth: url + ROOTS.auth,
		control: controlUrl,
		world,
		async stop() {
			clearInterval(ticks);
			server.closeAllConnections();
			controls.closeAllConnections();
			await Promise.all([
				sockets.stop(),
				new Promise((done) => controls.close(done)),
			]);
		},
	};
}

/** All parts by their file, as "game/tournaments". */
export async function loadParts(): Promise<Map<string, Part>> {
	const parts = new Map<string, Part>();
	for (const folder of FOLDERS) {
		const files = await readdir(new URL(folder, import.meta.url));
		for (const file of files) {
			if (!file.endsWith(".ts") || file.endsWith(".test.ts")) continue;
			const name = `${folder}/${file.slice(0, -3)}`;
			const module = await import(
				/* @vite-ignore */ new URL(`${name}.ts`, import.meta.url).href
			);
			if (module.default) parts.set(name, module.default);
		}
	}
	return parts;
}

function listen(server: Server, port: number, host: string): Promise<string> {
	return new Promise((done, fail) => {
		server.once("error", fail);
		server.listen(port, host, () => {
			const { port } = server.address() as AddressInfo;
			done(`http://localhost:${port}`);
		});
	});
}
