import { expect, type Locator, type Page } from "@playwright/test";

/** Chooses or unfolds something. Its mark comes with all that depends on it. */
async function choose(item: Locator, mark: string): Promise<void> {
	await item.click();
	await expect(item).toHaveAttribute(mark, "true");
}

/** The form of a new tournament, and the picker of its matches. */
export const creation = (page: Page) => {
	const form = page.locator("kv-create-tournament");
	const offered = form.locator("kv-edit-fixtures section").first();
	const chosen = form.locator("kv-edit-fixtures section").last();
	return {
		form,
		/** The matches to come, by their rounds. */
		rounds: offered.locator(".list > li"),
		matches: offered.locator("kv-toggle.match"),
		/** Shows the matches of a round. */
		unfold: (round: Locator) => choose(round.locator(".fold"), "aria-expanded"),
		/** Makes a gameweek of each round. */
		selectRest: () => offered.locator(".bar kv-button").first().click(),
		/** The tournament's own. */
		gameweeks: chosen.locator(".list > li"),
		submit: form.locator("kv-action-bar kv-button"),
		chooseSport: (name: string) =>
			choose(
				form.locator("kv-sport-selector").getByRole("button", { name }),
				"aria-pressed",
			),
		chooseSeason: (id: number) =>
			choose(form.locator(`kv-seasons [data-season="${id}"]`), "aria-pressed"),
		chooseContext: (context: "gameweek" | "season") =>
			choose(
				form.locator(`kv-edit-fixtures kv-chip[value=${context}]`),
				"aria-checked",
			),
	};
};
