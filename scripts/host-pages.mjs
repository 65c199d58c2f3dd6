import { createHash } from "node:crypto";
import { cpSync, existsSync, readdirSync, readFileSync } from "node:fs";
import { dirname, join, relative } from "node:path";
import { headStart } from "./head-start.mjs";
import { pageScripts, withImports } from "./page-files.mjs";

/** @import { Plugin, Rolldown } from "vite" */

/** A script or style sheet that a page names by a relative address. */
const LINK = /<(script|link)\b[^>]*?\s(?:src|href)="(\.[^"]+)"[^>]*>/g;

/** The typefaces of every page's first text. */
const FIRST_FONTS = /-latin-wght-normal.*\.woff2$/;

/** Stands in for a script or style sheet that isn't there. */
const MISSING = "\0missing";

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
		const built = Object.values(bundle);
		/** @type {Set<string>} */
		const entries = new Set();
		/** @type {Set<string>} */
		const loaded = new Set();

		const fonts = built.filter(({ fileName }) => FIRST_FONTS.test(fileName));

		/** @param {string} address */
		const scriptOf = (address) => {
			const chunk = built.find(
				(item) =>
					item.type === "chunk" &&
					item.facadeModuleId === join(folder, address),
			);
			if (chunk?.type !== "chunk") return undefined;
			entries.add(chunk.fileName);
			withImports(bundle, chunk.fileName, loaded);
			return chunk.fileName;
		};
		/** @param {string} address */
		const styleOf = (address) => {
			const name = relative(process.cwd(), join(folder, address));
			const style = built.find(
				(item) =>
					item.type === "asset" && item.originalFileNames.includes(name),
			);
			return style?.type === "asset" ? style.source : undefined;
		};

		const html = read(page)
			.replace(LINK, (tag, kind, address) => {
				const result = kind === "script" ? scriptOf(address) : styleOf(address);
				if (result === undefined)
					throw new Error(`www/${page}: ${address} was not built.`);
				return kind === "script"
					? tag.replace(address, `/${result}`)
					: `<style>${result}</style>`;
			})
			.replace(/%([A-Z_]+)%/g, (_place, name) => {
				if (name in settings) return settings[name] ?? "";
				throw new Error(`www/${page}: ${name} is not in .env.example.`);
			})
			// The browser need not read a script to learn what else it loads, nor draw a text to learn
			// its typeface.
			.replace("</head>", () => {
				const links = [
					...[...loaded].map(
						(name) => `<link rel="modulepreload" href="/${name}">`,
					),
					...fonts.map(
						({ fileName }) =>
							`<link rel="preload" as="font" type="font/woff2" crossorigin href="/${fileName}">`,
					),
				];
				return `${links.join("")}</head>`;
			})
			// What the entries share runs before them, each file by itself: a slow phone can draw in between.
			.replace(/<script\s+type="module"/, (entry) => {
				const scripts = [...loaded]
					.filter((name) => !entries.has(name))
					.map((name) => `<script type="module" src="/${name}"></script>`);
				return scripts.join("") + entry;
			});
		if (page === PACKAGED) return html.replace(/(["(])\/build\//g, "$1build/");

		const files = [...pageScripts(bundle)].map(([part, name]) => [
			part,
			[...withImports(bundle, name)].filter((file) => !loaded.has(file)),
		]);
		const script = headStart(Object.fromEntries(files));
		const hash = createHash("sha256").update(script).digest("base64");
		return html
			.replace("script-src 'self'", `$& 'sha256-${hash}'`)
			.replace("</body>", () => `<script>${script}</script></body>`);
	};

	/** The scripts and style sheets that the pages name. */
	const named = () => [
		...new Set(
			pages.flatMap((page) =>
				[...read(page).matchAll(LINK)].map(([, , address = ""]) =>
					join(folder, address),
				),
			),
		),
	];
	const inputs = named();

	return {
		name: "host-pages",
		config: () => ({ build: { rolldownOptions: { input: inputs } } }),
		buildStart() {
			for (const page of pages) this.addWatchFile(join(folder, page));
			for (const name of ["", ...readdirSync(assets, { recursive: true })])
				this.addWatchFile(join(assets, String(name)));
			// A page that is written while we watch may name more, and before they are there.
			for (const id of named()) {
				if (!existsSync(id)) this.addWatchFile(dirname(id));
				else if (!inputs.includes(id)) this.emitFile({ type: "chunk", id });
			}
		},
		// It may also lose some. What it still names is missed when the page is put together.
		resolveId: (id) =>
			inputs.includes(id) && !existsSync(id) ? MISSING : undefined,
		load: (id) => (id === MISSING ? "" : undefined),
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
