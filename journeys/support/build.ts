import { rm } from "node:fs/promises";
import { join } from "node:path";
import { build } from "vite";
import { defaults, root } from "../../scripts/settings.mjs";

/** Builds the site that the journeys of this run go through, with the default addresses. */
export default async () => {
	const folder = join(process.env.JOURNEYS_FOLDER ?? "", "site");
	const { CHROMIUM: _, ...addresses } = defaults();
	Object.assign(process.env, addresses);
	await build({
		root,
		logLevel: "warn",
		build: { outDir: folder, emptyOutDir: true, reportCompressedSize: false },
	});
	return () => rm(folder, { recursive: true, force: true });
};
