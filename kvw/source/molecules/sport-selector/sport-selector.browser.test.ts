/*
 * Tests which sports the selector offers for given counts, and what it reports when one is
 * clicked. A helper places the element, assigns the counts and returns the items with their texts.
 */
import { afterEach, beforeAll, expect, test, vi } from "vitest";
import tournaments from "../../../../sandbox/texts/en/tournaments.json";
import { frames, place, useTexts } from "../../lib/testing";
import { config } from "../../services/config";
import emitter from "../../services/emitter";
import type { SportSelector } from "./sport-selector";
import "./sport-selector";

beforeAll(() => useTexts({ tournaments }));
// The config is shared by the tests, so groups set in one must not reach the next.
afterEach(() => {
	config.groupedSports = undefined;
});

async function placeRow(sports: unknown, looks = "") {
	const row = await place<SportSelector>(
		`<kv-sport-selector ${looks}>host</kv-sport-selector>`,
	);
	// Assigned as a property after placing, so the items are read once the frames have passed.
	row.sports = sports as SportSelector["sports"];
	await frames();
	const items = [
		...(row.shadowRoot?.querySelectorAll<HTMLElement>(".item") ?? []),
	];
	// An item without a bubble gets "-", which sets a count of 0 apart from a number.
	const texts = items.map(
		(item) =>
			`${item.querySelector(".name")?.textContent} ${item.querySelector("kv-bubble")?.textContent ?? "-"}`,
	);
	return { row, items, texts };
}

const groups = { winter_games: ["biathlon", "curling"], others: ["golf"] };

// A count of 0 still offers football, without a bubble, while null leaves golf out. In the grouped
// case "1" and 2 add up to 3, so counts given as text are summed as numbers.
test.each([
	// counts, attributes, items with their bubbles
	[undefined, "", []],
	[
		{ cricket: 4, football: 0, golf: null, chess: 3 },
		"",
		["Football -", "Cricket 4"],
	],
	[{ hockey: "tba" }, "showAllSports", ["All sports -", "Hockey Soon"]],
	[{ biathlon: 1, curling: 2 }, "", ["Curling 2", "Biathlon 1"]],
	[
		{ cricket: 4, biathlon: "1", curling: 2, golf: 0 },
		"groupsEnabled",
		["Cricket 4", "Winter games 3"],
	],
])("of %j with '%s' it offers %j", async (sports, looks, expected) => {
	config.groupedSports = groups;
	expect((await placeRow(sports, looks)).texts).toEqual(expected);
});

test("tells of every choice but that of a sport yet to come", async () => {
	const { row, items } = await placeRow({ football: 0, hockey: "tba" });
	const heard: unknown[] = [];
	const bus = (sport: string) => heard.push(`bus ${sport}`);
	emitter.on("sportMyGamesChanged", bus);
	// Records the event's sport and then the element's own, proving that the element has changed
	// by the time listeners hear of it.
	row.addEventListener("sportChanged", (event) =>
		heard.push((event as Event & { sport?: string }).sport, row.sport),
	);
	// Clicks both items, but hockey is marked "tba" and adds nothing to the record.
	for (const item of items) item.click();
	// Choosing the same sport again is reported again, so the three entries appear twice.
	items[0]?.click();
	const once = ["football", "football", "bus football"];
	expect(heard).toEqual([...once, ...once]);
	row.readonly = true;
	items[0]?.click();
	// Still the six entries from before: a readonly row reports no click.
	expect(heard).toHaveLength(6);
	emitter.off("sportMyGamesChanged", bus);
	vi.restoreAllMocks();
});
