/*
 * Lets two administrators decide on the same prizes from two pages that were both loaded before
 * any decision. Each tournament takes one case: the first is shared out by Ada before Vera
 * decides, the second is left as it is by Vera before Ada decides, and the third is decided by
 * both at once. The notifications must tell each of them whose decision counted.
 */
import type { Page } from "@playwright/test";
import { expect, test } from "./support/journey";

const AGAIN = "Share the prizes out again";
const LEAVE = "Leave as it is";

test("two administrators who check the same prizes each read what has become of them", async ({
	expectFailure,
	openAs,
}) => {
	// Neither has a team in what is looked at.
	expectFailure("GET /game/fantasy_teams/relevant 404");
	const ada = await openAs("ada@example.com");
	const vera = await openAs("vera@example.com");
	const names = (page: Page) =>
		page.locator("kv-sanity-check-tournaments .choose");
	for (const page of [ada, vera]) {
		await page.goto("/confirm-tournaments/sanity");
		// Both lists have to be complete before the first decision, so that the later one is made
		// on an outdated page.
		await expect(names(page)).toHaveCount(4);
	}
	const [shared = "", left = "", both = ""] =
		await names(ada).allTextContents();
	const decide = (page: Page, verdict: string, name: string) =>
		page
			.getByRole("button", { name: `${verdict}: ${name}`, exact: true })
			.click();
	const toast = (page: Page, name: string) =>
		page.locator("kv-notification").filter({ hasText: name });

	await decide(ada, AGAIN, shared);
	await expect(toast(ada, shared)).toContainText("is closed");
	await decide(vera, LEAVE, shared);
	await expect(toast(vera, shared)).toContainText("was closed before");

	await decide(vera, LEAVE, left);
	await expect(toast(vera, left)).toContainText("stay as they are");
	await decide(ada, AGAIN, left);
	await expect(toast(ada, left)).toContainText("It was decided before");

	// Where both were checked in time, the second is refused.
	expectFailure(/POST .*\/confirm 422/);
	await Promise.all([decide(ada, AGAIN, both), decide(vera, AGAIN, both)]);
	await expect
		.poll(async () => {
			// Either may come first, so the texts are sorted: "is closed" then stands before "was
			// closed before", whoever has won.
			const texts = [ada, vera].map((page) => toast(page, both).innerText());
			return (await Promise.all(texts)).sort();
		})
		.toEqual([
			expect.stringContaining(`${both} is closed`),
			expect.stringContaining(`${both} was closed before`),
		]);
});
