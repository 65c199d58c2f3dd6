/*
 * Follows a reader through the texts of the site: terms, help articles and the blog. Terms and
 * help open in a popup, so those journeys go on in the new page and not in `page`. The blog
 * journey fixes clock and time zone, then compares addresses, posts and the requests to the CMS,
 * with the request log emptied wherever a step must get by without asking again.
 */
import type { Page } from "@playwright/test";
import { chooseMethod } from "./support/deposit";
import { expect, test } from "./support/journey";

/** Chooses Norwegian in the header. */
async function speakNorwegian(page: Page): Promise<void> {
	// Only a visible switch is clicked, as the header may hold another one that is hidden.
	const header = page.locator("kv-header");
	await header.locator("kv-lang").filter({ visible: true }).click();
	// Without `exact` the name "no" would fit any button whose name contains these letters.
	await header.getByRole("button", { name: "no", exact: true }).click();
}

const title = (page: Page) => page.getByRole("heading", { level: 1 });

test("terms open beside the registration, in the language that somebody reads", async ({
	page,
}) => {
	await page.goto("/auth/register_account");
	// Waiting starts before the click; a popup that opened earlier would be missed.
	const opened = page.waitForEvent("popup");
	await page.locator(".login-terms kv-link").click();
	const terms = await opened;
	await expect(terms).toHaveURL(/\/terms$/);
	await expect(title(terms)).toHaveText("Terms and conditions");
	// Both conditions must hold for the same element, so second-level headings outside the article
	// aren't counted.
	const sections = terms
		.getByRole("heading", { level: 2 })
		.and(terms.locator("kv-cms-page h2"));
	await expect(sections).toHaveCount(4);
	// A link within the text leads to its heading, and leaves the address alone.
	await terms.getByRole("link", { name: "fair play" }).click();
	// Focus has to move along with the view, so that a keyboard user goes on reading from there.
	await expect(terms.getByRole("heading", { name: "Fair play" })).toBeFocused();
	await expect(terms).toHaveURL(/\/terms$/);

	await speakNorwegian(terms);
	await expect(title(terms)).toHaveText("Vilkår");
	await expect(terms).toHaveTitle(/^Vilkår – /);
	// Three sections instead of four show that the text itself has changed, and not just its
	// title.
	await expect(sections).toHaveCount(3);
	await terms
		.locator("kv-footer")
		.getByRole("link", { name: "Personvern" })
		.click();
	await expect(title(terms)).toHaveText("Personvern");
});

test("help opens where other screens lead, and Back leads from article to article", async ({
	page,
	signIn,
}) => {
	await signIn("marcus@example.com");
	const form = await chooseMethod(page, "Neteller");
	const opened = page.waitForEvent("popup");
	await form.locator("kv-link[route=support-deposit]").click();
	const help = await opened;
	await expect(help).toHaveURL(/\/support-center\/deposit-and-cashout$/);
	const marked = help.locator("zxt-support-page nav .active");
	const article = help.locator("zxt-support-page article");
	await expect(marked).toHaveText("Deposits and withdrawals");
	await expect(marked).toBeVisible();
	await expect(article).toContainText("How money gets in, and out again.");

	await help.getByText("How long it takes").click();
	await expect(help).toHaveURL(/\/how-long-it-takes$/);
	await expect(article).toContainText("Cards and e-wallets pay in at once.");
	// The title of the new article is also announced to screen readers, as the last entry of the
	// live region.
	await expect(help.locator("[aria-live] p").last()).toHaveText(
		"How long it takes",
	);
	await help.goBack();
	await expect(help).toHaveURL(/\/deposit-and-cashout$/);
	await expect(marked).toHaveText("Deposits and withdrawals");
	await expect(article).toContainText("How money gets in, and out again.");
});

test.describe("the blog", () => {
	// An offset of five and a half hours makes it visible whether the bounds of a month are in the
	// reader's own time.
	test.use({ timezoneId: "Asia/Kolkata" });

	test("shows a month of a subject, which the address names and Back restores", async ({
		page,
		control,
	}) => {
		// Fixes the present, since /blog without a month opens the current one, here May 2024.
		await control.send("POST", "clock", { now: "2024-05-25T12:00:00Z" });
		const asked = async () =>
			(await control.requests("GET", "/cms/*")).filter(
				({ path }) => !path.includes("pictures"),
			);
		const posts = page.locator("zxt-blog-page .post");
		await page.goto("/blog");
		await expect(page).toHaveURL(/\/blog\/all\/2024\/May$/);
		await expect(posts).toHaveCount(4);
		const first = await asked();
		expect(first).toHaveLength(4);
		// The month runs from its first second to its last, 1 May 00:00:00 to 31 May 23:59:59,
		// both at +05:30. The leading question mark is dropped, so the query may be logged with or
		// without it.
		expect(first.at(-1)?.query.replace(/^\?/, "")).toBe(
			"per_page=100&_embed=true&before=2024-05-31T23%3A59%3A59%2B05%3A30&after=2024-05-01T00%3A00%3A00%2B05%3A30",
		);
		// The reader's session is no business of the CMS.
		for (const { headers } of first)
			expect(headers).not.toHaveProperty("authorization");

		await page.getByRole("button", { name: "Tactics" }).click();
		await expect(page).toHaveURL(/\/blog\/tactics\/2024\/May$/);
		await expect(posts).toHaveCount(2);
		expect((await asked()).at(-1)?.query).toMatch(/&categories=3$/);

		// From here on the log is empty, so any request that Back causes would show. The four
		// posts must come from what the page already has.
		await control.forget();
		await page.goBack();
		await expect(page).toHaveURL(/\/blog\/all\/2024\/May$/);
		await expect(posts).toHaveCount(4);
		expect(await asked()).toEqual([]);

		// Another language writes the month its own way, and leads to no other one.
		await page
			.getByRole("complementary")
			.getByText("2023", { exact: true })
			.click();
		await page.getByRole("button", { name: "October" }).click();
		await expect(page).toHaveURL(/\/2023\/October$/);
		await control.forget();
		await speakNorwegian(page);
		await expect(page).toHaveURL(/\/2023\/oktober$/);
		await expect(
			page.getByRole("button", { name: "oktober", pressed: true }),
		).toBeVisible();
		expect(await asked()).toEqual([]);
		// A single Back passes over October in both spellings, so neither the year nor the change
		// of language may have added a step.
		await page.goBack();
		await expect(page).toHaveURL(/\/2024\/May$/);
		await expect(posts).toHaveCount(4);

		// An address that names no month is no step on the way back.
		await page.goto("/about");
		// "spring" is no month, so the current one is opened instead. It is written "mai", as the
		// chosen language outlasts a fresh load.
		await page.goto("/blog/all/2024/spring");
		await expect(page).toHaveURL(/\/2024\/mai$/);
		await page.goBack();
		await expect(page).toHaveURL(/\/about$/);
	});
});
