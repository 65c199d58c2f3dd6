import { cpSync, readdirSync, readFileSync } from "node:fs";
import { join, relative } from "node:path";

/** @import { Plugin, Rolldown } from "vite" */

/** A script or style sheet that a page names by a relative address. */
const LINK = /<(script|link)\b[^>]*?\s(?:src|href)="(\.[^"]+)"[^>]*>/g;

/**
 * Builds the host pages. Their scripts and style sheets are the entries of the build: a script
 * keeps its place, its order and its data-attributes in the page (the client reads its
 * configuration from them), a style sheet is written into the page. `%NAME%` is a setting.
 *
 * @param {object} options
 * @param {string} options.folder the host pages, and `assets`, which is copied as it is
 * @param {Record<string, string>} options.settings
 * @returns {Plugin}
 */
export const hostPages = ({ folder, settings }) => {
	const assets = join(folder, "assets");
	const pages = readdirSync(folder).filter((name) => name.endsWith(".html"));
	/** @param {string} page */
	const read = (page) => readFileSync(join(folder, page), "utf8");

	/** @param {string} page @param {Rolldown.OutputBundle} bundle */
	const render = (page, bundle) => {
		const files = Object.values(bundle);
		return read(page)
			.replace(LINK, (tag, kind, address) => {
				const file = join(folder, address);
				for (const item of files) {
					if (
						item.type === "chunk" &&
						kind === "script" &&
						item.facadeModuleId === file
					)
						return tag.replace(address, `/${item.fileName}`);
					if (
						item.type === "asset" &&
						kind === "link" &&
						item.originalFileNames.includes(relative(process.cwd(), file))
					)
						return `<style>${item.source}</style>`;
				}
				throw new Error(`www/${page}: ${address} was not built.`);
			})
			.replace(/%([A-Z_]+)%/g, (_place, name) => {
				if (name in settings) return settings[name] ?? "";
				throw new Error(`www/${page}: ${name} is not in .env.example.`);
			});
	};

	return {
		name: "host-pages",
		config: () => ({
			build: {
				rolldownOptions: {
					input: [
						...new Set(
							pages.flatMap((page) =>
								[...read(page).matchAll(LINK)].map((link) =>
									join(folder, link[2] ?? ""),
								),
							),
						),
					],
				},
			},
		}),
		buildStart() {
			for (const page of pages) this.addWatchFile(join(folder, page));
			for (const file of readdirSync(assets, { recursive: true }))
				this.addWatchFile(join(assets, String(file)));
		},
		generateBundle: {
			order: "post",
			handler(_options, bundle) {
				for (const page of pages)
					this.emitFile({
						type: "asset",
						fileName: page,
						source: render(page, bundle),
					});
			},
		},
		writeBundle({ dir = "" }) {
			cpSync(assets, join(dir, "assets"), { recursive: true });
		},
	};
};
