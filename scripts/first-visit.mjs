import { gzipSync } from "node:zlib";
import { pageScripts, withImports } from "./page-files.mjs";

/** @import { Plugin, Rolldown } from "vite" */

/** The pages that greet a visitor, and what script and style may weigh there. */
const PAGES = ["front", "tournaments", "dashboard", "live-results"];
const LIMIT = 200_000;

/** Prints what a first visit loads, compressed: script and style, without fonts and pictures. @returns {Plugin} */
export const firstVisit = () => ({
	name: "first-visit",
	apply: (_config, { command }) => command === "build",
	writeBundle(_options, bundle) {
		if (this.meta.watchMode) return;
		const html = bundle["index.html"];
		const document = html?.type === "asset" ? String(html.source) : "";
		const entries = [...document.matchAll(/src="\/(build\/[^"]+)"/g)].map(
			([, name = ""]) => name,
		);
		const scripts = pageScripts(bundle);

		for (const page of PAGES) {
			const names = new Set();
			for (const name of [...entries, scripts.get(page) ?? ""])
				withImports(bundle, name, names);
			const texts = [
				document,
				...[...names].map(
					(name) => /** @type {Rolldown.OutputChunk} */ (bundle[name]).code,
				),
			];
			const size = texts.reduce((sum, text) => sum + gzipSync(text).length, 0);
			const verdict = size > LIMIT ? "more than the limit of" : "of at most";
			console.log(
				`First visit at /${page}: ${(size / 1000).toFixed(0)} KB compressed, ${verdict} ${LIMIT / 1000} KB`,
			);
		}
	},
});
