/*
 * Runs the `kv-captaincy-selector` element in a browser, on line-ups made by the test builders.
 * `show` picks a forward, a goalkeeper and a substitute for a tournament with the given number of
 * captains. The tests then read the lists inside the shadow root, or choose from one and listen
 * for the event.
 */
import "../../lib/model/testing";
import { beforeAll, expect, test } from "vitest";
import captaincy_selector from "../../../../sandbox/texts/en/captaincy_selector.json";
import sport_rules from "../../../../sandbox/texts/en/sport_rules.json";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { entry, pick } from "../../lib/testing/entry";
import type { FantasyPlayer } from "../../models";
import type { CaptaincySelector } from "./captaincy-selector";
import "./captaincy-selector";

beforeAll(() => useTexts({ captaincy_selector, sport_rules }));

const rows = (selector: CaptaincySelector) => [
	...(selector.shadowRoot?.querySelectorAll("kv-select") ?? []),
];

async function show(captains: number) {
	const gameweek = entry({ captains });
	// The forward is picked before the goalkeeper, so the order in the list has to come from
	// sorting.
	const forward = pick(gameweek, { name: "Koné", position: "forward" });
	const keeper = pick(gameweek, { name: "Lind", position: "goalkeeper" });
	// On the bench, so he must not turn up among the options.
	pick(gameweek, { benchPosition: "sub1" });
	const selector = await place<CaptaincySelector>(
		`<kv-captaincy-selector collection="${gameweek.fantasyPlayerCollectionId}" tournament="${gameweek.tournamentId}"></kv-captaincy-selector>`,
	);
	return { forward, keeper, selector };
}

test("those on the field can be captains, from the goalkeeper to the front", async () => {
	const { forward, selector } = await show(2);
	// The builder's word for nobody.
	selector.captain = { name: "Choose" } as FantasyPlayer;
	// The vice captain has an id and a full name and shows them; the captain above has neither, so
	// his list falls back to the placeholder.
	selector.vcaptain = forward;
	await frames(3);
	const [captain, vice] = rows(selector);
	expect(captain?.options.map(({ text }) => text)).toEqual([
		"José Lind (GK)",
		"José Koné (FWD)",
	]);
	const shown = [captain, vice].map(
		(row) => row?.shadowRoot?.querySelector(".text")?.textContent,
	);
	expect(shown).toEqual(["Captain", "José Koné (FWD)"]);
	await expectAccessible(selector);
});

test("a choice is told, and one captain has one list", async () => {
	const { keeper, selector } = await show(1);
	const heard: unknown[] = [];
	// Listening on the body shows that the event gets out of the shadow root.
	document.body.addEventListener(
		"captainy:captain",
		(event) => heard.push((event as Event & { id: string }).id),
		{ once: true },
	);
	const [captain, ...others] = rows(selector);
	expect(others).toEqual([]);
	const native = captain?.shadowRoot?.querySelector(
		"select",
	) as HTMLSelectElement;
	// This is the goalkeeper: the native list has one entry ahead of the first player.
	native.selectedIndex = 1;
	// Setting the index in code fires no event, so the test sends it itself.
	native.dispatchEvent(new Event("change", { bubbles: true }));
	expect(heard).toEqual([String(keeper.id)]);
	expect(selector.captain).toBe(keeper);
	expect(rows((await show(0)).selector)).toEqual([]);
});
