/*
 * Builds a small page in watch mode with hostPages and checks that the output follows the page
 * once it names another style sheet. The steps build on each other: the first output must be there
 * before the page changes, and the build must have failed on the missing sheet before that sheet
 * is written.
 */
import { mkdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { build, type Rolldown } from "vite";
import { expect, onTestFinished, test } from "vitest";
import { hostPages } from "./host-pages.mjs";
import { root } from "./settings.mjs";

const page = (style: string) =>
	`<head><link rel="stylesheet" href="./${style}"></head><body></body>`;

test("a page that names other style sheets while it is watched shows these", async () => {
	const place = join(root, ".cache/host-pages");
	const folder = join(place, "www");
	const write = (name: string, text: string) =>
		writeFileSync(join(folder, name), text);
	// Output left by an earlier run could satisfy the first poll before this build has written
	// anything.
	rmSync(place, { recursive: true, force: true });
	mkdirSync(join(folder, "assets"), { recursive: true });
	write("index.html", page("first.css"));
	write("first.css", "a { color: red }");
	const watcher = (await build({
		configFile: false,
		root,
		logLevel: "silent",
		plugins: [hostPages({ folder, settings: {} })],
		build: { outDir: join(place, "dist"), watch: {} },
	})) as Rolldown.RolldownWatcher;
	onTestFinished(() => watcher.close());
	const built = () => readFileSync(join(place, "dist/index.html"), "utf8");
	await expect.poll(built).toContain("red");

	const failures: string[] = [];
	watcher.on("event", (event) => {
		if (event.code === "ERROR") failures.push(event.error.message);
	});
	write("index.html", page("second.css"));
	await expect
		.poll(() => failures.join())
		.toContain("./second.css was not built");
	rmSync(join(folder, "first.css"));
	write("second.css", "a { color: blue }");
	// Blue may come out in its shorter form, #00f.
	await expect.poll(built).toMatch(/#00f|blue/);
});
