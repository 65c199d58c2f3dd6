import { cpSync, readdirSync, readFileSync } from "node:fs";
import { join, relative } from "node:path";

/** @import { Plugin, Rolldown } from "vite" */

/** A script or style sheet that a page names by a relative address. */
const LINK = /<(script|link)\b[^>]*?\s(?:src|href)="(\.[^"]+)"[^>]*>/g;

/** The typefaces of every page's first text. */
const FIRST_FONTS = /-latin-wght-normal.*\.woff2$/;

/** The page that lies in the phone app's package, where addresses have no root. */
const PACKAGED = "phone.html";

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
		/** @type {Set<string>} */
		const imported = new Set();

		const fonts = files.filter(({ fileName }) => FIRST_FONTS.test(fileName));

		/** @param {string} address */
		const scriptOf = (address) => {
			const chunk = files.find(
				(item) =>
					item.type === "chunk" &&
					item.facadeModuleId === join(folder, address),
			);
			if (chunk?.type !== "chunk") return undefined;
			for (const name of chunk.imports) imported.add(name);
			return chunk.fileName;
		};
		/** @param {string} address */
		const styleOf = (address) => {
			const name = relative(process.cwd(), join(folder, address));
			const style = files.find(
				(item) =>
					item.type === "asset" && item.originalFileNames.includes(name),
			);
			return style?.type === "asset" ? style.source : undefined;
		};

		const html = read(page)
			.replace(LINK, (tag, kind, address) => {
				const built = kind === "script" ? scriptOf(address) : styleOf(address);
				if (built === undefined)
					throw new Error(`www/${page}: ${address} was not built.`);
				return kind === "script"
					? tag.replace(address, `/${built}`)
					: `<style>${built}</style>`;
			})
			.replace(/%([A-Z_]+)%/g, (_place, name) => {
				if (name in settings) return settings[name] ?? "";
				throw new Error(`www/${page}: ${name} is not in .env.example.`);
			})
			// The browser need not read a script to learn what else it loads, nor draw a text to learn
			// its typeface.
			.replace("</head>", () => {
				const links = [
					...fonts.map(
						({ fileName }) =>
							`<link rel="preload" as="font" type="font/woff2" crossorigin href="/${fileName}">`,
					),
					...[...imported].map(
						(name) => `<link rel="modulepreload" href="/${name}">`,
					),
				];
				return `${links.join("")}</head>`;
			});
		return page === PACKAGED
			? html.replace(/(["(])\/build\//g, "$1build/")
			: html;
	};

	const inputs = pages.flatMap((page) =>
		[...read(page).matchAll(LINK)].map(([, , address = ""]) =>
			join(folder, address),
		),
	);

	return {
		name: "host-pages",
		config: () => ({
			build: { rolldownOptions: { input: [...new Set(inputs)] } },
		}),
		buildStart() {
			for (const page of pages) this.addWatchFile(join(folder, page));
			for (const name of ["", ...readdirSync(assets, { recursive: true })])
				this.addWatchFile(join(assets, String(name)));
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
