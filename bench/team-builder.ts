/*
 * Describes the team builder and five changes in it, each as a prepare step that sets a known
 * state and a run step that is timed. Three of them start from beginAnew; the captain builds on
 * the pick, and the typed letter only resets the search.
 */
import type { Page } from "playwright-core";
import { actAndDraw, type Change, type Screen } from "./screen";

const BUILDER = "zxt-participate-page kv-team-creation";
const LIST = `${BUILDER} kv-player-table`;
const ROW = `${LIST} kv-team-membership`;
const CARD = `${BUILDER} kv-field kv-player`;
const AUTO_FILL = `${BUILDER} kv-team-creation-actions .autocomplete`;
const SEARCH = `${BUILDER} kv-player-filter kv-form-control input`;

/**
 * The table's position attribute shows that the tab has taken effect.
 */
const midfielders = (page: Page) =>
	actAndDraw(page, {
		press: `${BUILDER} kv-tab.midfielder`,
		list: `${LIST}[position=midfielder]`,
		count: 1,
	});

/** An empty field, and the midfielders beside it. */
async function beginAnew(page: Page): Promise<void> {
	const press = `${BUILDER} kv-team-creation-actions kv-button`;
	// The tools come with the brand's record, after the field.
	await page.locator("kv-team-creation-actions kv-button").first().waitFor();
	// Waits until no card is left, as a pick then counts to exactly one.
	await actAndDraw(page, { press, list: CARD, count: 0 });
	await midfielders(page);
}

const pick: Change = {
	prepare: beginAnew,
	run: (page) => actAndDraw(page, { press: ROW, list: CARD, count: 1 }),
};

/** Football's whole next round, in which 500 players can be picked. */
export default {
	address: "/enter/1001",
	content: "kv-field .place",
	changes: {
		"a pick": pick,
		"a proposed team": {
			prepare: beginAnew,
			run: (page) =>
				actAndDraw(page, { press: AUTO_FILL, list: CARD, count: 12 }),
		},
		"a new captain": {
			async prepare(page) {
				// A captain can be chosen only once a player is on the field, so the untimed part
				// includes a whole pick.
				await pick.prepare(page);
				await pick.run(page);
			},
			run: (page) =>
				actAndDraw(page, {
					press: `${CARD} .non_captain`,
					list: `${CARD} .captain`,
					count: 1,
				}),
		},
		"another position": {
			prepare: beginAnew,
			run: (page) =>
				actAndDraw(page, {
					press: `${BUILDER} kv-tab.defender`,
					list: `${LIST}[position=defender]`,
					count: 1,
				}),
		},
		"a typed letter": {
			async prepare(page) {
				// The empty text still sends an input event, because actAndDraw tests the pair and
				// not the text. The filter of the last round is thereby gone before the next
				// letter.
				const type = [SEARCH, ""] as const;
				await actAndDraw(page, { type, list: `${LIST} .filtered`, count: 0 });
			},
			run: (page) =>
				actAndDraw(page, {
					type: [SEARCH, "a"],
					list: `${LIST} .filtered`,
					count: 1,
				}),
		},
	},
} satisfies Screen;
