/*
 * Presses the toggles, buttons and sliders of the filter panel, and compares what is ticked with
 * what the shared store holds. The store outlives each panel, so it is reset before every test.
 * Some tests also write to the store directly, to see that the panel follows.
 */
import { beforeAll, beforeEach, expect, test } from "vitest";
import tournament_filter from "../../../../sandbox/texts/en/tournament_filter.json";
import { frames, place, useTexts } from "../../lib/testing";
import store from "../../services/tournament-filter";
import type { TournamentFilter } from "./tournament-filter";
import "./tournament-filter";

beforeAll(() => useTexts({ tournament_filter }));
// `void` keeps the hook from returning anything, as Vitest would call a returned function as a
// cleanup.
beforeEach(() => void store.reset());

async function placePanel(looks = "financial expanded") {
	const panel = await place<TournamentFilter>(
		`<kv-tournament-filter ${looks}></kv-tournament-filter>`,
	);
	await frames();
	const all = <E extends HTMLElement>(selector: string) => [
		...(panel.shadowRoot?.querySelectorAll<E>(selector) ?? []),
	];
	/** Presses a toggle and waits until the panel has heard of it. */
	const press = async (selector: string) => {
		all(selector)[0]?.click();
		window.dispatchEvent(new Event("input"));
		await frames();
	};
	// In the order of the page: statuses, squad sizes, prize types, then length.
	const checked = () =>
		all("kv-toggle[checked]").map(({ textContent }) => textContent);
	return { panel, all, press, checked };
}

test("ticks follow the shared values, and all ticked means all", async () => {
	const { checked, press } = await placePanel();
	const status = (value: string) => press(`kv-toggle[value="${value}"]`);
	// The store starts with "waiting" as its one status, shown as "Open". Taking it away leaves an
	// empty list, so the key goes and "All" is ticked.
	expect(checked()).toEqual(["Open", "All", "All", "All"]);
	await status("waiting");
	expect(store.filter).not.toHaveProperty("statuses");
	expect(checked()).toEqual(["All", "All", "All", "All"]);
	for (const value of [
		"waiting",
		"in_progress",
		"pending_confirmation",
		"closed",
	])
		await status(value);
	expect(checked()[0]).toBe("Open");
	await status("cancelled");
	// The fifth status completes the list: five entries and their "All", with the "All" of squad
	// sizes, prize types and length, make nine.
	expect(checked()).toHaveLength(9);
	// The "All" toggles of the dropdowns have no value; the first belongs to the statuses.
	await press("kv-toggle:not([value])");
	expect(checked()).toEqual(["All", "All", "All", "All"]);

	await press(`kv-toggle[value="multi"]`);
	expect(store.filter.length).toBe("multi");
	await press(`kv-toggle[value="all"]`);
	expect(store.filter).not.toHaveProperty("length");
});

test("offers the squads of the game, and starts over in the same category", async () => {
	const { all, panel, press } = await placePanel("");
	const squads = () =>
		all(`kv-toggle[name="squad_sizes"]`).map((toggle) =>
			toggle.getAttribute("value"),
		);
	// Football's list is the one with five sizes. A game without a list, such as golf, offers
	// none.
	expect(squads()).toHaveLength(5);
	for (const [game, expected] of [
		["hockey", ["hockey"]],
		["golf", []],
	] as const) {
		store.assign({ game_type: game });
		await frames();
		expect(squads()).toEqual(expected);
	}
	// An empty game type lets the panel's own `sport` decide.
	store.assign({ game_type: "", tab: "pickem", statuses: ["closed"] });
	panel.sport = "basket";
	await frames();
	expect(squads()).toEqual(["basket", "basket_five_a_side"]);
	// The first button is the reset. It keeps the tab and drops the statuses.
	await press("kv-button");
	expect(store.params).toEqual({ tab: "pickem", descending: false });
});

test("a slider writes its range, and says when it has no upper end", async () => {
	const { all } = await placePanel();
	// The buy-in comes first because the header stands before the accordion.
	const [buyIn] = all<HTMLElementTagNameMap["kv-tournament-filter-slider"]>(
		"kv-tournament-filter-slider",
	);
	const counter = () =>
		[...(buyIn?.shadowRoot?.querySelectorAll(".counter span") ?? [])].map(
			({ textContent }) => textContent,
		);
	expect(counter()).toEqual(["0", "300+"]);
	buyIn?.shadowRoot
		?.querySelector("kv-slider")
		?.emit("valueChanged", { value: [20, 80] });
	await frames();
	expect(counter()).toEqual(["20", "80"]);
	expect(store.filter.entry_cost).toEqual([20, 80]);
	buyIn?.reset();
	// A slider's reset writes the full range and doesn't remove the key.
	expect(store.filter.entry_cost).toEqual([0, 300]);
});
