import type { Page } from "@playwright/test";

/**
 * The translation keys that a page shows in place of texts, such as "header.log_in": words joined
 * by dots that fill a text node or a label on their own. What is marked `translate="no"` is meant to be one.
 */
export async function bareKeys(page: Page): Promise<string[]> {
	for (;;)
		try {
			return await page.evaluate(findKeys);
		} catch (error) {
			// A journey may end while its page still goes on to the next address.
			if (!/context was destroyed/.test(String(error))) throw error;
			await page.waitForLoadState();
		}
}

/** The same from within the page. It is sent there as text, so it uses nothing around it. */
export function findKeys(): string[] {
	const KEY = /^@?[a-z][\w-]*\.[a-zA-Z][\w-]*(\.[\w-]+)*$/;
	const LABELS = ["placeholder", "title", "alt", "aria-label", "label"];
	const found = new Set<string>();
	const test = (text: string | null | undefined) => {
		const word = text?.trim() ?? "";
		if (KEY.test(word)) found.add(word);
	};
	const walk = (node: Node) => {
		if (node instanceof Text) test(node.data);
		if (node instanceof Element) {
			if (node.matches("style, script, template, [translate=no]")) return;
			for (const label of LABELS) test(node.getAttribute(label));
			if (node.shadowRoot) walk(node.shadowRoot);
		}
		node.childNodes.forEach(walk);
	};
	walk(document.body);
	return [...found];
}
