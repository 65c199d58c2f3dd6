/*
 * Describes the tournament list as a screen to measure: each round goes back to a category with
 * one row, then times the switch to one with 30.
 */
import { actAndDraw, type Screen } from "./screen";

const LIST = "zxt-tournaments-page kv-tournaments kv-tournament-list kv-row";
const category = (name: string) =>
	`zxt-tournaments-page kv-tournaments kv-tab.${name}`;

export default {
	address: "/tournaments",
	content: "kv-tournament-list kv-row",
	changes: {
		"a category of 30 tournaments": {
			async prepare(page) {
				const football = page.getByRole("button", { name: "Football" });
				// The sport with the longest list.
				if ((await football.getAttribute("aria-pressed")) !== "true")
					await football.click();
				// actAndDraw waits for exactly this count, so a list of another length keeps it
				// waiting.
				const press = category("pickemGames");
				await actAndDraw(page, { press, list: LIST, count: 1 });
			},
			run: (page) =>
				actAndDraw(page, {
					press: category("adminCreated"),
					list: LIST,
					count: 30,
				}),
		},
	},
} satisfies Screen;
