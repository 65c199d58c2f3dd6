/*
 * Starts the local services with settings from the environment, prints their addresses, and stops
 * them in order when the process is told to end.
 */
import { start } from "./start";

const { env } = process;

const services = await start({
	port: Number(env.SERVICES_PORT ?? 4100),
	controlPort: Number(env.CONTROL_PORT ?? 4199),
	host: env.SERVICES_HOST,
	speed: Number(env.LIVE_SPEED ?? 1),
	site: env.SITE_URL,
});

console.log(`Local services  ${services.url}
Mailbox         ${services.url}/mail
Control port    ${services.control}`);

for (const signal of ["SIGINT", "SIGTERM"]) {
	// The handler runs once, so a second signal of the same kind doesn't wait for `stop` again.
	process.once(signal, async () => {
		await services.stop();
		process.exit(0);
	});
}
