import type { Page } from "@playwright/test";
import { follow, watch } from "./support/follow";
import { expect, test } from "./support/journey";
import { bareKeys } from "./support/texts";

const PEOPLE = {
	"a guest": undefined,
	"a player": "marcus@example.com",
	"a tester": "tara@example.com",
	"a supporter": "sam@example.com",
	"an affiliate": "felix@example.com",
	"an administrator": "ada@example.com",
};

const HOSTS = { website: "/", "phone page": "/phone.html" };

/** How many pages follow the links side by side. */
const LANES = 3;

/** Everybody reads the same there: guests look whether the links are right. */
const FOR_ALL = /\/(about|blog|blog-post|front|privacy|support-center|terms)\b/;

/** With another number, and other words after it, an address shows the same page of something else. */
const kindOf = (address: string) => address.replace(/(?<=\/)\d.*/, "#");

/** Where the links on a page lead, those inside its elements included. */
const linksOn = (page: Page): Promise<string[]> =>
	page.evaluate(() => {
		const links: string[] = [];
		const walk = (root: Document | ShadowRoot) => {
			for (const element of root.querySelectorAll("*")) {
				if (element.shadowRoot) walk(element.shadowRoot);
				const address = element.getAttribute("href");
				if (!address || !element.matches("a, kv-button, kv-link, kv-tab"))
					continue;
				const isUnset = address === "#unset-route";
				// A text leads to its own headings, and the page past its header.
				if (/^#(?!!)/.test(address) && !(isUnset && element.checkVisibility()))
					continue;
				links.push(new URL(address, document.baseURI).href);
			}
		};
		walk(document);
		return links;
	});

/** What is wrong with the page that a link has led to. */
async function faults(page: Page): Promise<string[]> {
	const found = (await bareKeys(page)).map((key) => `no text: ${key}`);
	const shown = page.getByRole("main").or(page.locator("kv-modal"));
	const empty = shown.filter({ hasNotText: /\w/ });
	await expect(empty)
		.toHaveCount(0)
		.catch(() => found.push("empty"));
	const missing = page
		.locator("zxt-missing-page")
		.or(page.getByText("Not Found", { exact: true }));
	if (await missing.count()) found.push("no such page");
	return found;
}

for (const [who, email] of Object.entries(PEOPLE))
	for (const [host, start] of Object.entries(HOSTS))
		test(`every link leads somewhere: ${who} on the ${host}`, async ({
			expectFailure,
			openAs,
			stage: { site },
		}) => {
			// Nobody has a team in every tournament.
			expectFailure("GET /game/fantasy_teams/relevant 404");
			const known = new Set<string>();
			const waiting: string[] = [];
			const wrong: Record<string, string[]> = {};

			const open = async () => {
				const page = await openAs(email);
				const calm = watch(page);
				const look = async () => {
					await calm();
					for (const link of await linksOn(page)) {
						const kind = kindOf(link);
						const isOurs = link.startsWith(site);
						if (!isOurs || known.has(kind) || (email && FOR_ALL.test(link)))
							continue;
						known.add(kind);
						waiting.push(link);
					}
				};
				await page.goto(start);
				await expect.poll(() => linksOn(page)).not.toEqual([]);
				await look();
				return { page, look };
			};
			type Lane = Awaited<ReturnType<typeof open>>;
			const work = async ({ page, look }: Lane) => {
				for (let link = waiting.shift(); link; link = waiting.shift()) {
					await follow(page, link);
					await look();
					const found = await faults(page);
					if (found.length) wrong[link.replace(site, "")] = found;
				}
			};

			const first = await open();
			const menus = first.page
				.locator("kv-header, kv-app-header")
				.locator("button[aria-expanded=false]:visible");
			for (const menu of await menus.all()) {
				await menu.press("Enter");
				await first.look();
			}
			const others = Array.from({ length: LANES - 1 }, async () =>
				work(await open()),
			);
			await Promise.all([work(first), ...others]);
			expect(known.size).toBeGreaterThan(5);
			expect(wrong).toEqual({});
		});
