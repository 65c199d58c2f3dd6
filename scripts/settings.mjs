import { existsSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { fileURLToPath } from "node:url";
import util from "node:util";

/** The project's folder. */
export const root = fileURLToPath(new URL("..", import.meta.url));

/** @param {string} name */
const read = (name) => {
	const file = join(root, name);
	return existsSync(file) ? util.parseEnv(readFileSync(file, "utf8")) : {};
};

/** The settings as they are delivered. @returns {Record<string, string>} */
export const defaults = () => /** @type {any} */ (read(".env.example"));

/** The settings in force: the environment, else `.env`, else the defaults. */
export const settings = () => {
	const all = { ...defaults(), ...read(".env") };
	for (const name of Object.keys(all))
		all[name] = process.env[name] ?? all[name];
	return /** @type {Record<string, string>} */ (all);
};

/**
 * Has what this process builds lead to the local services, whatever is set for a deployment. The ports and
 * the browser stay the machine's own.
 */
export const useStandIns = () => {
	const { SITE_PORT, SERVICES_PORT, CONTROL_PORT, CHROMIUM, ...others } =
		defaults();
	Object.assign(process.env, others);
};
