import { readFileSync } from "node:fs";
import { join } from "node:path";
import { gzipSync } from "node:zlib";
import { root } from "./settings.mjs";

/** @import { Plugin, Rolldown } from "vite" */

/** The pages that greet a visitor, and what script and style may weigh there. */
const ADDRESSES = ["/front", "/tournaments"];
const LIMIT = 200_000;

const REGISTRY = join(root, "client/pages/index.ts");
const ENTRY =
	/pattern:\s*"([^"]+)",\s*load:\s*\(\)\s*=>\s*import\("([^"]+)"\)/g;

/** The module of each page, by its pattern. */
const pages = () =>
	[...readFileSync(REGISTRY, "utf8").matchAll(ENTRY)].map(
		([, pattern = "", address = ""]) => ({
			pattern,
			module: `${join(REGISTRY, "..", address)}`,
		}),
	);

/** Prints what a first visit loads, compressed: script and style, without fonts and pictures. @returns {Plugin} */
export const firstVisit = () => ({
	name: "first-visit",
	apply: (_config, { command }) => command === "build",
	writeBundle(_options, bundle) {
		if (this.meta.watchMode) return;
		const chunks = Object.values(bundle).filter(
			(item) => item.type === "chunk",
		);
		/** @param {Set<string>} names what is loaded so far @param {string} name */
		const load = (names, name) => {
			const chunk = bundle[name];
			if (names.has(name) || chunk?.type !== "chunk") return names;
			names.add(name);
			for (const other of chunk.imports) load(names, other);
			return names;
		};
		const html = bundle["index.html"];
		const document = html?.type === "asset" ? String(html.source) : "";
		const entries = [...document.matchAll(/src="\/(build\/[^"]+)"/g)].map(
			([, name = ""]) => name,
		);

		for (const address of ADDRESSES) {
			const page = pages().find(({ pattern }) =>
				`${pattern}/`.startsWith(`${address}/`),
			);
			const chunk = chunks.find(
				({ moduleIds }) =>
					page && moduleIds.some((id) => id.startsWith(page.module)),
			);
			if (!chunk) continue;
			const names = [...entries, chunk.fileName].reduce(load, new Set());
			const texts = [
				document,
				...[...names].map(
					(name) => /** @type {Rolldown.OutputChunk} */ (bundle[name]).code,
				),
			];
			const size = texts.reduce((sum, text) => sum + gzipSync(text).length, 0);
			const note =
				size > LIMIT
					? `, more than the ${LIMIT / 1000} KB that a first visit may take`
					: "";
			console.log(
				`First visit at ${address}: ${(size / 1000).toFixed(0)} KB compressed${note}`,
			);
		}
	},
});
