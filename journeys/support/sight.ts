import type { Page } from "@playwright/test";

/** What somebody finds on a page, by eye or with a screen reader. */
export interface Sight {
	/** Texts and names. */
	texts: string[];
	/** What tells of a failure. */
	failures: string[];
	/** Whether that offers a way on. */
	hasWay: boolean;
	/** What tells that there is nothing. */
	empty: string[];
	/** What has yet to come. */
	waiting: string[];
}

/** Looks at a page. All numbers, places and times read "#": they change by themselves. */
export const look = (page: Page): Promise<Sight> =>
	page.evaluate(() => {
		const FAILURE = "[role=alert], .failure, kv-notification";
		const WAY = "a[href], button, kv-button";
		const WAITING = "[aria-busy=true], .skeleton, kv-loader";
		const NAMES = ["alt", "aria-label", "placeholder", "title"];
		// Advertising: nobody misses it.
		const SKIPPED =
			"script, style, template, kv-posters, .counters, [aria-live]";

		const sight = {
			texts: new Set<string>(),
			failures: new Set<string>(),
			hasWay: false,
			empty: new Set<string>(),
			waiting: new Set<string>(),
		};
		const plain = (text: string | null) =>
			(text ?? "")
				.trim()
				.replace(/\s+/g, " ")
				.replace(/\d+([.,:]\d+|(st|nd|rd|th)\b)*/g, "#")
				.replace(/^(in )?(#|an?|a few) [a-z]+( ago)?$/, "#");
		const note = (text: string | null, isFailure: boolean) => {
			const words = plain(text);
			if (words) sight[isFailure ? "failures" : "texts"].add(words);
		};
		const isSeen = (element: Element) =>
			element.checkVisibility({
				opacityProperty: true,
				visibilityProperty: true,
			});
		const walk = (parent: Element | ShadowRoot, isFailure: boolean) => {
			const isBare = parent instanceof Element && !parent.shadowRoot;
			for (const node of parent.childNodes) {
				if (node instanceof Text) {
					const holder = parent instanceof Element ? parent : parent.host;
					const isDrawn = isBare || !(parent instanceof Element);
					if ((isDrawn || node.assignedSlot) && isSeen(holder))
						note(node.data, isFailure);
				}
				if (!(node instanceof Element) || node.matches(SKIPPED)) continue;
				const tells = isFailure || node.matches(FAILURE);
				if (isSeen(node)) {
					for (const name of NAMES) note(node.getAttribute(name), tells);
					if (tells && node.matches(WAY)) sight.hasWay = true;
					if (node.matches(".empty")) sight.empty.add(plain(node.textContent));
					if (node.matches(WAITING))
						sight.waiting.add(`${node.localName}.${node.className}`);
				}
				if (node.shadowRoot) walk(node.shadowRoot, tells);
				walk(node, tells);
			}
		};
		walk(document.body, false);
		return {
			texts: [...sight.texts],
			failures: [...sight.failures],
			hasWay: sight.hasWay,
			empty: [...sight.empty],
			waiting: [...sight.waiting],
		};
	});

/**
 * What is wrong with a page that lacks an answer, beside the whole one. It may look the same, for it can
 * do without. Whatever is gone needs a sentence that says so, and a way on.
 */
export function faults(sight: Sight, whole: Sight): string[] {
	const fresh = (name: "empty" | "failures" | "waiting") =>
		sight[name].filter((it) => !whole[name].includes(it));
	const gone = whole.texts.filter((text) => !sight.texts.includes(text));
	const found: string[] = [];
	for (const it of fresh("waiting")) found.push(`waits for ever: ${it}`);
	for (const it of fresh("empty")) found.push(`says that there is none: ${it}`);
	if (gone.length && !fresh("failures").length)
		found.push(`gone without a word: ${gone.slice(0, 9).join(" | ")}`);
	if (fresh("failures").length && !sight.hasWay)
		found.push(`no way on: ${fresh("failures")}`);
	return found;
}
