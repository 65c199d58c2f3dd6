import { writeFile } from "node:fs/promises";
import { join } from "node:path";
import { promisify } from "node:util";
import { gzip } from "node:zlib";

/** @import { Plugin } from "vite" */

const compress = promisify(gzip);

/** Writes a compressed copy beside each page, script and drawing, for web servers to send instead. @returns {Plugin} */
export const compressed = () => ({
	name: "compressed",
	apply: "build",
	async writeBundle({ dir = "" }, bundle) {
		await Promise.all(
			Object.values(bundle)
				.filter(({ fileName }) => /\.(html|js|svg)$/.test(fileName))
				.map(async (file) => {
					const text = file.type === "chunk" ? file.code : file.source;
					const path = join(dir, `${file.fileName}.gz`);
					await writeFile(path, await compress(text, { level: 9 }));
				}),
		);
	},
});
