import type { Page } from "@playwright/test";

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
		/** Makes a gameweek of each round. */
		selectRest: () => offered.locator(".bar kv-button").first().click(),
		/** The tournament's own. */
		gameweeks: chosen.locator(".list > li"),
		submit: form.locator("kv-action-bar kv-button"),
		chooseSport: (name: string) =>
			form.locator("kv-sport-selector").getByRole("button", { name }).click(),
		chooseSeason: (id: number) =>
			form.locator(`kv-seasons [data-season="${id}"]`).click(),
		chooseContext: (context: "gameweek" | "season") =>
			form.locator(`kv-edit-fixtures kv-chip[value=${context}]`).click(),
	};
};
