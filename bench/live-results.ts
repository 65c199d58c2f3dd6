import type { Page } from "playwright-core";
import { actAndDraw, type Screen } from "./screen";

const SCREEN = "zxt-live-results-page kv-live-results";

/** Shows a match, whose time line then has so many rows. */
const choose = (page: Page, match: number, count: number) =>
	actAndDraw(page, {
		press: `${SCREEN} kv-fixtures kv-match-status[match="${match}"]`,
		list: `${SCREEN} kv-results kv-live-events li:not([hidden])`,
		count,
	});

/** A football match that is being played. */
export default {
	address: "/live-results/football/7/11/502",
	content: "kv-live-events li",
	changes: {
		"another match": {
			async prepare(page) {
				await choose(page, 502, 4);
			},
			run: (page) => choose(page, 605, 12),
		},
	},
} satisfies Screen;
