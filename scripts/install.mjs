import { spawnSync } from "node:child_process";
import { existsSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { root } from "./settings.mjs";

/** @param {string} file @returns {Record<string, { version?: string, optional?: boolean }>} */
const packages = (file) =>
	JSON.parse(readFileSync(join(root, file), "utf8")).packages;

const isInstalled = () => {
	if (!existsSync(join(root, "node_modules/.package-lock.json"))) return false;
	const installed = packages("node_modules/.package-lock.json");
	// Packages for other systems are optional: these are never here.
	return Object.entries(packages("package-lock.json")).every(
		([path, { version, optional }]) =>
			path === "" ||
			(installed[path] ? installed[path].version === version : optional),
	);
};

/** Installs the packages of the lock file, unless all are there. */
export const install = () => {
	const [major = 0, minor = 0] = process.versions.node.split(".").map(Number);
	if (major < 20 || (major === 20 && minor < 19)) {
		console.error(
			`Node 20.19 or newer is needed; this is ${process.versions.node}.`,
		);
		process.exit(1);
	}
	if (isInstalled()) return;
	console.log("Installing packages …");
	const command = existsSync(join(root, "node_modules")) ? "install" : "ci";
	const { status } = spawnSync(
		"npm",
		[command, "--no-audit", "--no-fund", "--loglevel=error"],
		{
			cwd: root,
			stdio: ["ignore", "inherit", "inherit"],
			shell: process.platform === "win32",
		},
	);
	if (status) process.exit(status);
};
