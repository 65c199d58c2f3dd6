import { readdir, rm, stat } from "node:fs/promises";
import { dirname, join } from "node:path";
import { build } from "vite";
import { root, useStandIns } from "../../scripts/settings.mjs";

const HOUR = 3_600_000;

/** Removes what earlier runs have left for a look at their failures. */
async function tidy(cache: string): Promise<void> {
	for (const name of await readdir(cache)) {
		const folder = join(cache, name);
		const { mtimeMs } = await stat(folder);
		if (name.startsWith("journeys-") && mtimeMs < Date.now() - HOUR)
			await rm(folder, { recursive: true, force: true });
	}
}

/** Builds the site that the journeys of this run go through. */
export default async () => {
	const folder = process.env.JOURNEYS_FOLDER ?? "";
	useStandIns();
	// Nobody wants to wait for the news.
	process.env.SPREAD_SECONDS = "0";
	await build({
		root,
		logLevel: "error",
		build: {
			outDir: join(folder, "site"),
			emptyOutDir: true,
			reportCompressedSize: false,
		},
	});
	await tidy(dirname(folder));
	return () => rm(join(folder, "site"), { recursive: true, force: true });
};
