/*
 * Exercises kv-edit-fixtures in a browser page, with RealMatch.load replaced so that five fixed
 * duels of one season are the usual answer. A helper places the element, records the events that
 * reach document, and hands back ways to press controls and find cards. The tests act through
 * clicks, synthetic mouse events and properties, wait some frames, then compare gameweeks and
 * recorded events. Steps within a test build on one another, so their order matters.
 */
import "../../lib/model/testing";
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import edit_fixtures from "../../../../sandbox/texts/en/edit_fixtures.json";
import failure from "../../../../sandbox/texts/en/failure.json";
import type { Answer } from "../../lib/model";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { match, seasonOf } from "../../lib/testing/match";
import { RealMatch } from "../../models/real-match";
import type { EditFixtures } from "./edit-fixtures";
import "./edit-fixtures";

const season = seasonOf("football");
const ids = match("football", { teams: ["Aa", "Bb", "Cc", "Dd"] })
	.realTeamIds as number[];

const duel = (first: number, second: number, gameweek: number) =>
	match("football", { realTeamIds: [ids[first], ids[second]], gameweek });

/**
 * The order of creation shows in the expected texts: Object.keys lists integer ids in ascending
 * order, so C–D comes before A–B even when A–B entered the group first.
 */
const [cd, ab, bc] = [duel(2, 3, 2), duel(0, 1, 2), duel(1, 2, 4)];
/** A–B and C–D in round 2, A–C and A–D in round 3, B–C in round 4. */
const matches = [cd, ab, duel(0, 2, 3), duel(0, 3, 3), bc];

const load = vi.spyOn(RealMatch, "load");

beforeAll(() => useTexts({ edit_fixtures, failure }));
beforeEach(async () => {
	// Set before each test, because the first one leaves the window at 1000 pixels.
	await page.viewport(1280, 900);
	load.mockReset();
	// The rounds come in no order.
	load.mockResolvedValue({ realMatches: matches.toReversed() } as Answer);
});

async function show(attributes: string) {
	const heard: string[] = [];
	// The listeners are in place before the element is, so that the events of its first load are
	// recorded too. Aborting takes both off document at once.
	const listener = new AbortController();
	for (const name of ["change:matches", "change:price-context"])
		document.addEventListener(
			name,
			(event) => {
				const { teams, priceContext } = event as unknown as EditFixtures & {
					teams?: number;
				};
				// A count of 0 teams must still be recorded as 0, which ?? allows and || would
				// not.
				heard.push(`${name} ${teams ?? priceContext}`);
			},
			{ signal: listener.signal },
		);
	const element = await place<EditFixtures>(
		`<kv-edit-fixtures season="${season}" ${attributes}></kv-edit-fixtures>`,
	);
	await frames(4);
	const root = element.shadowRoot as ShadowRoot;
	const press = async (text: string) => {
		const all = root.querySelectorAll<HTMLElement>("kv-button, kv-chip, .fold");
		const wanted = [...all].find((one) => one.textContent?.includes(text));
		if (!wanted) throw new Error(`There is no "${text}".`);
		wanted.click();
		await frames(5);
	};
	// The same match can have a card in both columns, so the column is part of the query.
	const card = (one: RealMatch, column: number) =>
		root.querySelector(
			`section:nth-child(${column}) kv-match-status[match="${one}"]`,
		) as HTMLElement;
	return { element, root, press, card, heard, end: () => listener.abort() };
}

const listed = ({ customGws }: EditFixtures) =>
	customGws.map(
		({ gameweek, matches }) => `${gameweek}: ${Object.keys(matches)}`,
	);

const mouse = (name: string, target: EventTarget, to: Element) => {
	const { left, top } = to.getBoundingClientRect();
	const place = { clientX: left + 5, clientY: top + 5 };
	target.dispatchEvent(new MouseEvent(name, { bubbles: true, ...place }));
};

async function drag(source: Element, target: Element) {
	mouse("mousedown", source, source);
	// The move and the release are sent to the body, so only their coordinates, 5 pixels inside
	// the target's corner, tell which element is meant.
	mouse("mousemove", document.body, target);
	mouse("mouseup", document.body, target);
	await frames(3);
}

test("rounds of one's own, of all matches and by dragging", async () => {
	const it = await show(`price-context="season"`);
	const { card, element, heard, press, root } = it;
	expect(load).toHaveBeenCalledExactlyOnceWith({
		season_id: season.id,
		pending: 1,
		price_context: "season",
	});
	// The answer came with round 4 first, yet round 2 is unfolded, since the rounds are sorted.
	// Beginning for the first time fires no change:price-context, as there was no context before.
	expect([element.selectedRound, heard]).toEqual([2, ["change:matches 0"]]);

	await press(edit_fixtures.select_rest);
	// The leading 0 is still the event of the first load, which was compared above but not
	// removed. Making all the gameweeks adds a single event.
	expect(heard.splice(0)).toEqual(["change:matches 0", "change:matches 4"]);
	// In round 3, A would play twice.
	expect(
		element.customGws.map(({ matches }) => Object.keys(matches).length),
	).toEqual([2, 1, 1]);
	await expectAccessible(element);
	root.querySelector<HTMLElement>("[aria-label='Remove Round 3']")?.click();
	await frames(3);
	// Gameweeks 2 and 4 remain and close up to 2 and 3. B–C was unfolded as number 4 and stays
	// unfolded under its new number.
	const made = [`2: ${cd},${ab}`, `3: ${bc}`];
	expect([listed(element), element.editedRound]).toEqual([made, 3]);

	const block = () => card(bc, 2).closest(".list > li") as HTMLElement;
	// B–C is in that gameweek already, and A–B would make B play twice in it.
	for (const refused of [card(bc, 2), card(ab, 1)]) {
		await drag(refused, block());
		expect(listed(element)).toEqual(made);
	}
	element.unsafe = true;
	await drag(card(ab, 1), block());
	expect(listed(element)).toEqual([`2: ${cd}`, `3: ${ab},${bc}`]);

	// The same without a mouse.
	const select = root.querySelector<HTMLSelectElement>(".mover select");
	// If the select were missing, A–B would stay in gameweek 3 and the expectation below would
	// fail.
	if (select) select.selectedIndex = 0;
	select?.dispatchEvent(new Event("change"));
	await frames(3);
	expect(listed(element)).toEqual([`2: ${cd},${ab}`, `3: ${bc}`]);

	await page.viewport(1000, 900);
	// As unsafe is still set, a clash of teams can't refuse this move. What can still stop it is
	// drag, which cancels while screen.isDevice holds.
	await drag(
		card(ab, 1),
		root.querySelector(".list > li:last-child") as Element,
	);
	expect(listed(element)).toEqual([`2: ${cd},${ab}`, `3: ${bc}`]);
	it.end();
});

test("another context starts anew, and a stored list brings its own along", async () => {
	const it = await show(`price-context="season"`);
	const { card, element, heard, press } = it;
	card(ab, 1).click();
	await frames();
	await press("matches: 1");
	const stored = JSON.parse(JSON.stringify(element.customGws));
	heard.splice(0);

	await press(edit_fixtures.context_gameweek);
	expect(heard.splice(0)).toEqual([
		"change:price-context gameweek",
		"change:matches 0",
	]);
	expect(element.customGws).toEqual([element.selected]);
	card(cd, 1).click();
	await frames();
	expect([listed(element), heard.splice(0)]).toEqual([
		[`2: ${cd}`],
		["change:matches 2"],
	]);

	element.restore(stored, "season");
	await frames(4);
	expect([listed(element), element.selected.gameweek]).toEqual([
		[`2: ${ab}`],
		"",
	]);
	// restore notes the context as already begun before the element reacts to the new attribute,
	// so nothing is reset and no change of context is announced.
	expect(heard).not.toContain("change:price-context season");
	// A–B is in a gameweek, not in the selection, so pressing it tries to add it and is refused as
	// in use.
	card(ab, 1).click();
	await frames();
	expect(listed(element)).toEqual([`2: ${ab}`]);

	element.restore(stored, "gameweek");
	await frames(4);
	expect(element.customGws).toEqual([element.selected]);
	// The groups are emptied at once, without waiting for a frame. An empty group has no number
	// and no matches, which leaves just the colon and space.
	element.reset();
	expect(listed(element)).toEqual([": "]);

	// Nobody else asks for the teams of another season.
	const other = match("basket", { teams: ["Ee", "Ff"] });
	// Only the recorded calls are cleared: the resolved answer must stay, because restore chains a
	// catch to what load returns.
	load.mockClear();
	const matches = { [ab.id]: ab, [other.id]: other };
	element.restore([{ gameweek: 1, matches, teams: {} }]);
	expect(load).toHaveBeenCalledExactlyOnceWith({
		season_id: other.seasonId,
		pending: 1,
	});
	it.end();
});

test("another season adds its matches; one that can't be loaded says so", async () => {
	const it = await show(`price-context="season" ignore-context`);
	const { card, element, press, root } = it;
	expect(load.mock.calls[0]).toEqual([{ season_id: season.id, pending: 1 }]);
	card(ab, 1).click();
	load.mockRejectedValue(new Error("down"));
	const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
	element.season = seasonOf("cricket");
	await frames(4);
	expect(root.querySelector(".failure")).not.toBeNull();
	// The old answer belongs to another season, so nothing is on offer. The selection survives
	// because only a change of context or of isSingle resets the groups.
	expect([
		element.matchesByGameweek.size,
		Object.keys(element.allMatches),
	]).toEqual([0, [String(ab)]]);
	await press("matches: 1");
	expect(listed(element)).toEqual([`2: ${ab}`]);
	warn.mockRestore();
	it.end();
});
