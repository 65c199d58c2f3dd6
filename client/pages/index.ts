import type { PageEntry } from "../page";

/**
 * Every page of the app. The order counts: the first page whose pattern fits an address shows it.
 * A page's module is loaded at the first visit; it holds the page's class, declared with `Page`
 * and the same pattern, and exports its factory:
 *
 *     { pattern: "/terms", load: () => import("./terms") },
 */
export const pages: readonly PageEntry[] = [
	{ pattern: "/about", load: () => import("./about/about.page") },
];
