/**
 * What a page asks for first at its usual addresses, in which `$1` is their first number. It must ask in
 * the same words itself: they are how it finds the answer.
 *
 * @type {[address: string, requests: string[]][]}
 */
const FIRST = [
	[
		"/tournaments(?:/cricket/admin_created/all/open)?",
		[
			"match_collections?sport=cricket&tab=admin_created&statuses[]=waiting&per_page=30&page=0",
			"tournaments/@me?",
			"users/@me?",
			"banners?tab=active&component=kv-tournaments",
		],
	],
	[
		"/live-results",
		[
			"seasons/@me?",
			"users/@me?",
			"banners?tab=active&component=kv-live-results",
		],
	],
	["/front", ["white_labels/stats?", "users/@me?"]],
	[
		"/dashboard/(\\d+)/(\\d+)/(\\d+)",
		["fantasy_teams/$2?round=$3", "tournaments/$1?round=$3", "users/@me?"],
	],
	[
		"/(?:enter|participate)/(\\d+)(?:/new/.*)?",
		["tournaments/$1?", "tournaments/@me?", "users/@me?"],
	],
];

/** Addresses that lead on to a page of another name, each by its first part. @type {Record<string, string>} */
const LEADS = {
	challenge: "participate",
	edit: "participate",
	enter: "participate",
};

/**
 * Runs in the website's page, before any module has come: asks for what the client would ask for
 * only when it runs, and draw for want of it.
 *
 * @param {Record<string, string[]>} pages the built files of each page, by the first part of its address
 * @param {typeof FIRST} first
 */
const run = (pages, first) => {
	/** @param {string} name */
	const stored = (name) => {
		try {
			return localStorage.getItem(name);
		} catch {
			// A browser that keeps no site data refuses even this.
			return null;
		}
	};
	const token = stored("kvToken") || "guest";
	const home = token === "guest" ? "/front" : "/tournaments";
	const address = location.pathname === "/" ? home : location.pathname;
	const [, part = ""] = address.split("/");
	for (const file of pages[part] ?? []) {
		const link = document.createElement("link");
		document.head.append(
			Object.assign(link, { rel: "modulepreload", href: `/${file}` }),
		);
	}

	const host = document.querySelector("[data-white-label]");
	const {
		lang = stored("locale") ?? "en",
		root,
		whiteLabel,
	} = /** @type {HTMLElement} */ (host).dataset;
	/** @type {NonNullable<typeof globalThis.headStart>} */
	const answers = new Map();
	/** @param {string} address @param {string} [token] */
	const ask = (address, token) => {
		const answer = fetch(address, {
			headers: {
				Accept: "application/json",
				...(token && { Authorization: `Bearer ${whiteLabel} ${token}` }),
			},
			// As long as the client waits for its own.
			signal: AbortSignal.timeout(30_000),
		});
		// Whoever takes it hears of its failure.
		answer.catch(() => {});
		answers.set(address, { answer, token });
	};
	ask(`${root}/translations/${lang}?bearer[white_label]=${whiteLabel}`);
	ask("/icons.svg");
	for (const [usual, requests] of first) {
		const pattern = new RegExp(`^${usual}$`);
		if (!pattern.test(address)) continue;
		for (const request of requests)
			ask(`${root}/${address.replace(pattern, request)}`, token);
	}

	globalThis.headStart = answers;
	// Later they would be old news.
	setTimeout(() => answers.clear(), 10_000);
};

/** The script for a page whose files these are. @param {Record<string, string[]>} pages */
export const headStart = (pages) => {
	const leads = Object.entries(LEADS).map(([part, page]) => [
		part,
		pages[page],
	]);
	const all = { ...pages, ...Object.fromEntries(leads) };
	return `(${run})(${JSON.stringify(all)}, ${JSON.stringify(FIRST)})`;
};
