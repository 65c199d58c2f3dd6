/*
 * Describes two changes to the form for a new tournament, each split into a `prepare` that brings
 * the page into a known state and a `run` that makes the change itself. Both act through
 * `actAndDraw`, with selectors for what to press or type into and for what has to be drawn. The
 * typed digit builds on `selectRest`, whose two halves it goes through first.
 */
import type { Page } from "playwright-core";
import { actAndDraw, type Change, type Screen } from "./screen";

const FORM = "zxt-tournament-new-page kv-create-tournament";
const PICKER = `${FORM} kv-edit-fixtures`;
const BUY_IN = `${FORM} kv-form-control[name=buy_in] input`;

/** Football has the most matches to come. */
async function chooseFootball(page: Page, context: string): Promise<void> {
	await actAndDraw(page, {
		press: `${FORM} kv-sport-selector .item`,
		list: `${FORM}[sport=football]`,
		count: 1,
	});
	await actAndDraw(page, {
		press: `${PICKER} kv-chip[value=${context}]`,
		list: `${PICKER}[price-context=${context}]`,
		count: 1,
	});
	await page.locator("kv-edit-fixtures .match").first().waitFor();
}

const selectRest: Change = {
	async prepare(page) {
		// Going through gameweek makes season a change of context even on a page that already
		// stood at season.
		await chooseFootball(page, "gameweek");
		await chooseFootball(page, "season");
	},
	run: (page) =>
		actAndDraw(page, {
			press: `${PICKER} .bar kv-button`,
			list: `${PICKER} .mover`,
			count: 10,
		}),
};

/** The prizes of the tournament stand below what is typed. */
export default {
	address: "/create-tournament/fantasy",
	content: "kv-edit-fixtures .match",
	changes: {
		"all matches that are left": selectRest,
		"a typed digit": {
			async prepare(page) {
				const preview = page.locator("kv-create-tournament[preview-payouts]");
				// A page that already shows the preview skips the whole selection of matches.
				if (!(await preview.count())) {
					await selectRest.prepare(page);
					await selectRest.run(page);
					await page
						.locator("kv-create-tournament kv-button[aria-expanded]")
						.click();
				}
				// Types 2 so that 25 is a real change afterwards; the bar closes the number, so
				// `2|` does not match a hash that begins with `25|`.
				await actAndDraw(page, {
					type: [BUY_IN, "2"],
					list: `${FORM} kv-prize-distribution[render-hash^="2|"]`,
					count: 1,
				});
			},
			run: (page) =>
				actAndDraw(page, {
					type: [BUY_IN, "25"],
					list: `${FORM} kv-prize-distribution[render-hash^="25|"]`,
					count: 1,
				}),
		},
	},
} satisfies Screen;
