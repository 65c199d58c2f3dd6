/*
 * Places the language choice in a page whose translation requests are answered here, then picks
 * one language that loads and one that fails. It checks the page's language, the stored choice,
 * the marked entry and the message after a failure.
 */
import { expect, test, vi } from "vitest";
import { expectAccessible, frames, place } from "../../lib/testing";
import type { Lang } from "./lang";
import "./lang";

// Hoisted above the imports, so that the answers and the page's settings are there before the
// imported modules run.
vi.hoisted(() => {
	const tables: Record<string, object> = {
		en: {},
		no: { failure: { unknown: "Noe gikk galt" } },
	};
	const { fetch } = globalThis;
	globalThis.fetch = async (...request) => {
		const code = String(request[0]).match(/translations\/(\w+)/)?.[1];
		if (!code) return fetch(...request);
		// "cs" has no table and is answered with status 500, which makes that choice fail.
		const table = tables[code];
		return Response.json(table ?? {}, { status: table ? 200 : 500 });
	};
	Object.assign(document.body.dataset, { whiteLabel: "kelvane", root: "/api" });
});

const texts = (lang: Lang, selector: string) =>
	[...(lang.shadowRoot?.querySelectorAll(selector) ?? [])].map(
		(element) => element.textContent,
	);

async function choose(lang: Lang, code: string) {
	lang.shadowRoot?.querySelector<HTMLElement>(`[value=${code}]`)?.click();
	await frames();
}

test("a choice switches the language; one that can't be had is taken back", async () => {
	const lang = await place<Lang>(
		`<kv-lang locale="en" locales='["en","no","cs"]'></kv-lang>`,
	);
	expect(texts(lang, ".item")).toEqual(["en", "no", "cs"]);
	await expectAccessible(lang);

	await choose(lang, "no");
	expect(localStorage.getItem("locale")).toBe("no");
	await expect.poll(() => document.documentElement.lang).toBe("no");
	expect(texts(lang, ".lang")).toEqual(["no"]);
	expect(texts(lang, ".selected")).toEqual(["no"]);

	// No other test loads these texts: the browser would have kept them.
	await choose(lang, "cs");
	// The choice is taken back only once the request has failed, so this has to wait.
	await vi.waitFor(() => expect(lang.locale).toBe("no"));
	await vi.waitFor(() =>
		expect(document.querySelector("kv-notification")?.textContent).toBe(
			"Noe gikk galt",
		),
	);
	expect(localStorage.getItem("locale")).toBe("no");
});
