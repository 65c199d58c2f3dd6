/*
 * Checks that two people can edit one text at the same time, and that a saved text reaches the
 * interface itself. Both open the same key through `openEditor`, each in a page of their own. One
 * leaves a text half typed while the other saves, and afterwards the first page reads the
 * translation back from a real prompt, once when it is set and once when it is emptied.
 */
import type { Page } from "@playwright/test";
import { expect, test } from "./support/journey";

async function openEditor(page: Page) {
	await page.goto("/translations");
	// The quotation marks are part of the search and narrow it to this one key, as the single row
	// confirms.
	await page.getByRole("searchbox").fill('"prompt.yes"');
	await expect(page.locator("kv-create-translation kv-row")).toHaveCount(1);
	for (const name of ["English", "Norsk"])
		await page.getByRole("checkbox", { name }).click();
	const field = (language: string) =>
		page.getByRole("textbox", { name: `${language}: prompt.yes` });
	return { english: field("English"), norwegian: field("Norsk") };
}

test("two translators write the same text in two languages", async ({
	page,
	openAs,
	signIn,
}) => {
	await signIn("ada@example.com");
	const other = await openAs("sam@example.com");
	const ada = await openEditor(page);
	const sam = await openEditor(other);

	// The field keeps the focus and is not saved. The text arriving from the other page must
	// disturb neither the words nor the cursor.
	await sam.english.pressSequentially("Yes, ple");
	await ada.norwegian.fill("Ja!");
	// Leaving the field is what saves it.
	await ada.norwegian.blur();
	await expect(sam.norwegian).toHaveValue("Ja!");
	await expect(sam.norwegian).toHaveClass(/saved/);
	await expect(other.getByText("by ada")).toBeVisible();
	await expect(sam.english).toHaveValue("Yes, ple");
	await expect(sam.english).toBeFocused();

	// The sync button asks before it acts, and the button that agrees bears the very text under
	// test. Answering "Nei" closes the question without agreeing, so it can be asked again.
	const expectQuestion = async (answer: string) => {
		await page.getByRole("button", { name: "Sync translations" }).click();
		const yes = page.getByRole("button", { name: answer, exact: true });
		await expect(yes).toBeVisible();
		await page.getByRole("button", { name: "Nei" }).click();
		await expect(yes).toBeHidden();
	};
	// The stored language takes effect with the next load, which `openEditor` brings about.
	await page.evaluate(() => localStorage.setItem("locale", "no"));
	const { norwegian } = await openEditor(page);
	await expectQuestion("Ja!");
	await norwegian.fill("");
	await norwegian.blur();
	// An emptied field falls back to the text in its placeholder, so the prompt must say "Ja"
	// again after a reload.
	await expect(norwegian).toHaveAttribute("placeholder", "Ja");
	await openEditor(page);
	await expectQuestion("Ja");
});
