import { join } from "node:path";
import type { Page } from "@playwright/test";
import axe from "axe-core";
import { root } from "../scripts/settings.mjs";
import { expect, test } from "./support/journey";
import { pages } from "./support/pages";

/** Where the pictures of the latest run are, to be looked at: `lobby-390.png` and so on. */
const PICTURES = join(root, ".cache/looks");

/** The widest first: it loads what the others show. */
const WIDTHS = [1440, 820, 390];

/** A page tells all that is wrong with it at once. */
const softly = expect.configure({ soft: true });

/** The width of a phone held upright, and its window when it is held sideways. */
const PHONE = 390;
const SIDEWAYS = { width: 844, height: PHONE };

const contentWidth = (page: Page) =>
	page.evaluate(() => document.documentElement.scrollWidth);

/** Text as some people need it to read at all. */
const WIDE_TEXT = `* {
	line-height: 1.5 !important;
	letter-spacing: 0.12em !important;
	word-spacing: 0.16em !important;
}`;

/** Dresses the whole page in a style sheet, inside its elements too, until the function it gives is called. */
async function dress(page: Page, css: string): Promise<() => Promise<void>> {
	const sheet = await page.evaluateHandle((css) => {
		const sheet = new CSSStyleSheet();
		sheet.replaceSync(css);
		const put = (root: Document | ShadowRoot) => {
			root.adoptedStyleSheets.push(sheet);
			for (const { shadowRoot } of root.querySelectorAll("*"))
				if (shadowRoot) put(shadowRoot);
		};
		put(document);
		return sheet;
	}, css);
	return () => sheet.evaluate((it) => it.replaceSync(""));
}

/** What axe finds that keeps somebody from using the page. */
async function obstacles(page: Page): Promise<string[]> {
	const { violations } = await page.evaluate(() =>
		(Reflect.get(globalThis, "axe") as typeof axe).run({
			resultTypes: ["violations"],
			preload: false,
		}),
	);
	return violations
		.filter(({ impact }) => impact === "serious" || impact === "critical")
		.map(({ id, nodes }) => `${id}: ${nodes.map(({ html }) => html)}`);
}

/** Whether the beginning of something can be seen without scrolling, with nothing above it. */
const isInSight = (page: Page, selector: string) =>
	page
		.locator(selector)
		.first()
		.evaluate((element) => {
			const LINE = 44;
			const { left, top, width, height } = element.getBoundingClientRect();
			const end = Math.min(height, LINE) - 1;
			const at = [left + width / 2, top + end] as const;
			let hit = document.elementFromPoint(...at);
			while (hit?.shadowRoot) {
				const inner = hit.shadowRoot.elementFromPoint(...at);
				if (!inner || inner === hit) break;
				hit = inner;
			}
			let node: Node | null = hit;
			while (node && node !== element)
				node =
					(node as Element).assignedSlot ??
					node.parentNode ??
					(node as ShadowRoot).host ??
					null;
			return top >= 0 && Boolean(node);
		});

for (const { name, address, main, email } of pages)
	test(`${name} fits every window, and serves everybody`, async ({
		page,
		signIn,
	}) => {
		if (email) await signIn(email);
		// A colour that fades has another contrast halfway.
		await page.emulateMedia({ reducedMotion: "reduce" });
		await page.goto(address);
		await page.locator(main).first().waitFor();
		await page.waitForLoadState("networkidle");
		const heading = page.getByRole("main").getByRole("heading", { level: 1 });
		await expect(heading.first()).toHaveText(/\S/);
		const text = await heading.first().innerText();
		// The tab begins with whom a page is about.
		const words = text
			.trim()
			.replace(/\s+/g, " ")
			.replace(/^(.+): (.+)$/, "$2 – $1");
		softly(await page.title(), "named in the tab").toContain(`${words} – `);
		await page.evaluate(axe.source);
		for (const width of WIDTHS) {
			await page.setViewportSize({ width, height: 900 });
			await softly
				.poll(() => contentWidth(page), `${name} at ${width} px`)
				.toBeLessThanOrEqual(width);
			// Elements follow a new width once the window has come to rest.
			await page.waitForTimeout(300);
			const path = join(PICTURES, `${name}-${width}.png`);
			await page.screenshot({ path, animations: "disabled" });
			if (width !== 820)
				softly(await obstacles(page), `at ${width} px`).toEqual([]);
		}
		const undress = await dress(page, WIDE_TEXT);
		await softly
			.poll(() => contentWidth(page), "with wide text")
			.toBeLessThanOrEqual(PHONE);
		await undress();
		await page.setViewportSize(SIDEWAYS);
		await page.screenshot({
			path: join(PICTURES, `${name}-sideways.png`),
			animations: "disabled",
		});
		await expect
			.poll(() => isInSight(page, main), "in sight sideways")
			.toBe(true);
	});

test("a fortune has room in the header, and leaves the menus theirs", async ({
	page,
	control,
	signIn,
}) => {
	await control.change("wallet/accounts/1001", { balance: 9_876_543_210.12 });
	await signIn("marcus@example.com");
	await page.goto("/my-games");
	await expect(page.locator("kv-header .money")).toContainText("210.12");
	for (const width of [820, 390, 360]) {
		await page.setViewportSize({ width, height: 900 });
		const tooWide = () =>
			page.evaluate(() => {
				const nav = document
					.querySelector("kv-header")
					?.shadowRoot?.querySelector("nav");
				return [document.documentElement, nav].filter(
					(it) => !it || it.scrollWidth > it.clientWidth,
				).length;
			});
		await expect.poll(tooWide, `at ${width} px`).toBe(0);
	}
});
