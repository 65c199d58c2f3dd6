/*
 * Drives the team builder in a real browser and checks what its screen shows and where the
 * keyboard focus goes. The tests make a builder from a prepared answer, act on it through its
 * methods or through real keys, clicks and touches, and read the result from the shadow roots. The
 * screen follows an action with a delay, so `frames` or `vi.waitFor` stands between most steps and
 * what is read after them. A test for another window size sets it before it builds.
 */
import "../../lib/model/testing";
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { cdp, page, userEvent } from "vitest/browser";
import { expectAccessible, frames, isInView } from "../../lib/testing";
import { touch } from "../../lib/testing/touch";
import type { TeamCreation } from "./team-creation";
import {
	build,
	change,
	entryAnswer,
	list,
	pick,
	serve,
	tournamentAnswer,
} from "./testing";

// A test that narrows the window leaves it narrow. Setting the wide size each time keeps the order
// of the tests from mattering.
beforeEach(async () => {
	serve();
	await page.viewport(1280, 800);
});

/**
 * Searches the builder's own shadow root only. What a nested element draws has to be reached
 * through that element's `shadowRoot`.
 */
const all = (builder: TeamCreation, selector: string) => [
	...(builder.shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
];

const texts = (builder: TeamCreation, selector: string) =>
	all(builder, selector).map(({ textContent }) => textContent);

/**
 * One visible match is enough. Without the option, `checkVisibility` would count an element with
 * `visibility: hidden` as shown.
 */
const isShown = (builder: TeamCreation, selector: string) =>
	all(builder, selector).some((element) =>
		element.checkVisibility({ visibilityProperty: true }),
	);

/** The items of the checklist: each name, with "!" where it is not fulfilled. */
const checklist = (builder: TeamCreation) =>
	all(builder, ".checklist li").map(
		({ classList }) =>
			`${classList.item(0)}${classList.contains("danger") ? "!" : ""}`,
	);

test("a new entry tells what it costs, and what it still needs", async () => {
	const builder = await build(tournamentAnswer());
	list(builder);
	await frames(3);
	// With nobody picked only the budget is in order, as nothing has been spent.
	expect(checklist(builder)).toEqual([
		"players!",
		"budget",
		"captains!",
		"formation!",
	]);
	expect(texts(builder, ".heading .number")).toEqual([
		"No limit",
		"0 points",
		"40.0M / 40.0M",
		"0/5",
	]);
	await vi.waitFor(() =>
		expect(texts(builder, ".finish_step")).toEqual(["Enter (₹11)"]),
	);
	// Tabs are drawn in the edit context alone, so a new entry has none.
	expect(all(builder, ".finish-tabs, .wildcard")).toEqual([]);

	// The five picks fill the `0/5` from above and cost 39 of the 40 million, which leaves the
	// 1.0M expected below.
	pick(builder, 101, 102, 103, 104, 105);
	builder.setCaptain(
		builder.fantasyPlayerCollection?.fantasyPlayers[0]?.id ?? 0,
	);
	await frames(3);
	// Joined into one string, so that a single "!" on whichever item fails the check.
	expect(checklist(builder).join()).not.toContain("!");
	expect(texts(builder, ".heading .budget .number")).toEqual(["1.0M / 40.0M"]);
	expect(builder.cantSubmit).toBe(false);
	await expectAccessible(builder);
});

// The items are those expected with nobody picked. A limit of 5 transfers in total adds no item
// here, because `itemsOf` asks for the edit context in that case, whereas stages add theirs to a
// new entry too. That one has no "!" as long as the transfers made don't exceed what remains.
test.each<[string, Parameters<typeof tournamentAnswer>[0], string[]]>([
	["no captains", { captains: 0 }, ["players!", "budget", "formation!"]],
	["golf", { gameType: "golf", captains: 0 }, ["players!", "budget"]],
	[
		"several rounds",
		{ rounds: { 8: 1, 9: 4 }, maxTransfersTotal: 5 },
		["players!", "budget", "captains!", "formation!"],
	],
	[
		"stages",
		{ rounds: { 8: 1, 9: 4 }, details: { stages: { 9: 3 } } },
		["players!", "budget", "captains!", "formation!", "transfers"],
	],
])("%s: the checklist has what counts", async (_, fields, items) => {
	const builder = await build(tournamentAnswer(fields));
	expect(checklist(builder)).toEqual(items);
});

test("an entry is changed within its limits", async () => {
	const builder = await change(entryAnswer({ maxTransfersTotal: 1 }));
	list(builder);
	// These picks make more transfers than the single one allowed, which puts the "!" on the item.
	// The number shown for it is 0 and doesn't go below.
	pick(builder, 102, 112, 103, 113);
	await frames(3);
	expect(checklist(builder)).toContain("transfers!");
	expect(texts(builder, ".transfers .number")).toEqual(["0"]);
	expect(texts(builder, ".finish-tabs kv-tab")).toEqual([
		"Checklist",
		"Changes",
	]);
	// The price is part of the label for a new entry only.
	expect(texts(builder, ".finish_step")).toEqual(["Save changes"]);
	all(builder, "kv-tab.history")[0]?.click();
	await frames(3);
	expect(all(builder, "kv-team-creation-history")).toHaveLength(1);
	// Whoever presses the button all the same learns why it does nothing.
	all(builder, "kv-action-bar")[0]?.click();
	await frames(2);
	// The history had taken the place of the checklist, so finding an item here also proves that
	// the press brought the checklist back. All items get `focus` then, but only unfulfilled ones
	// have `danger`: one match means that nothing but the transfers is wrong.
	expect(all(builder, ".checklist .focus.danger")).toHaveLength(1);
});

test("of the chapters about the tournament one is open", async () => {
	const builder = await build(tournamentAnswer({ gameType: "horses" }));
	const open = () =>
		all(builder, "kv-accordion[open]").map(({ classList }) => `${classList}`);
	expect(open()).toEqual(["fixtures"]);
	// The content of this chapter is created only while it is open.
	expect(all(builder, "kv-dashboard-tournament-info")).toEqual([]);
	// The chapter on payment exists for horses alone and comes first, hence the index 0.
	expect(texts(builder, ".head")[0]).toBe("Paying for your entry");
	const [overview] = all(builder, ".overview");
	overview?.shadowRoot?.querySelector("header")?.click();
	await frames(4);
	// Comparing the whole list proves that the fixtures closed when the overview opened.
	expect(open()).toEqual(["overview"]);
	expect(all(builder, "kv-dashboard-tournament-info")).toHaveLength(1);
});

test("the keyboard leads from an empty place to the players for it, and on", async () => {
	const builder = await build(tournamentAnswer());
	list(builder);
	await frames(4);
	const field = builder.shadowRoot?.querySelector("kv-field");
	const table = builder.shadowRoot?.querySelector("kv-player-table");
	await vi.waitFor(() => expect(table?.playerCount).toBe(8));
	// A key pressed first makes the keyboard the latest input, which a focus set by script can't
	// do by itself.
	await userEvent.keyboard("{Tab}");
	field?.shadowRoot?.querySelector<HTMLElement>(".defender .place")?.focus();
	await userEvent.keyboard("{Enter}");
	// Asked anew at each try, since the focused row changes while the list is drawn again.
	const focused = () =>
		table?.shadowRoot
			?.activeElement as HTMLElementTagNameMap["kv-team-membership"];
	await vi.waitFor(() => expect(focused()?.player?.position).toBe("defender"));
	await userEvent.keyboard(" ");
	expect(builder.currentPlayers).toBe(1);
});

test("the keyboard stays in the list when the last pick leaves nobody whom one can afford", async () => {
	// The first test shows that players 101 to 105 cost 39 together, so this budget is just enough
	// for them and leaves nothing over.
	const builder = await build(tournamentAnswer({ budget: 39 }));
	list(builder);
	const table = builder.shadowRoot?.querySelector("kv-player-table");
	await vi.waitFor(() => expect(table?.playerCount).toBe(8));
	builder.setFilter({ onlyAffordable: true });
	// Fills four of the five places, so that the goalkeeper picked by keyboard is the last one.
	pick(builder, 102, 103, 104, 105);
	builder.setPositionTab("goalkeeper");
	await frames(4);
	table?.focus();
	await frames(2);
	await userEvent.keyboard("{Enter}");
	expect(builder.requiredPlayers).toBe(true);
	await frames(4);
	expect(table?.players).toEqual([]);
	// The row that had the focus is gone, and the browser would drop the focus to the body. It has
	// to land on a button inside the table instead.
	expect(table?.shadowRoot?.activeElement?.localName).toBe("kv-button");
});

test("the keyboard keeps its place when a player goes, and when the team is complete", async () => {
	const builder = await build(tournamentAnswer());
	list(builder);
	const field = builder.shadowRoot?.querySelector("kv-field")?.shadowRoot;
	const table = builder.shadowRoot?.querySelector("kv-player-table");
	await vi.waitFor(() => expect(table?.playerCount).toBe(8));
	pick(builder, 101, 102, 103, 104);
	await frames(4);
	const card = field?.querySelector(".defender kv-player");
	card?.shadowRoot?.querySelector<HTMLElement>(".remove")?.focus();
	await userEvent.keyboard("{Enter}");
	// The card that held the focus has been removed, so the focus must move to the place it left
	// empty.
	await vi.waitFor(() =>
		expect(field?.activeElement?.matches(".defender > .place")).toBe(true),
	);
	// Puts the defender back, which leaves the forward as the only one missing for the pick by
	// keyboard below.
	pick(builder, 102);
	builder.setPositionTab("forward");
	await frames(4);
	table?.focus();
	await frames(2);
	await userEvent.keyboard("{ArrowDown}{Enter}");
	expect(builder.requiredPlayers).toBe(true);
	await frames(4);
	// The tab was on forwards before the last pick. A goalkeeper in focus shows that the list has
	// moved on and taken the focus with it.
	expect(table?.shadowRoot?.activeElement).toHaveProperty(
		"player.position",
		"goalkeeper",
	);
});

// The behaviour changes somewhere above 1024 pixels and at 1280 at the latest.
test.each([
	[390, true],
	[1024, true],
	[1280, false],
])(
	"at %i px a tap on a player offers what a mouse does by dragging: %s",
	async (width, isOffered) => {
		await page.viewport(width, 800);
		const builder = await build(tournamentAnswer());
		list(builder);
		pick(builder, 102);
		await frames(4);
		const field = builder.shadowRoot?.querySelector("kv-field")?.shadowRoot;
		field?.querySelector("kv-player")?.click();
		const sheet = document.querySelector("kv-player-actions");
		// Closed before the check, so that a failed expectation doesn't leave the sheet open over
		// the next test.
		sheet?.close();
		expect(Boolean(sheet)).toBe(isOffered);
	},
);

test("turning a phone leaves the list open, and the lowest window shows players in it", async () => {
	await page.viewport(390, 800);
	const builder = await build(tournamentAnswer());
	const table = builder.shadowRoot?.querySelector("kv-player-table");
	await vi.waitFor(() => expect(table?.playerCount).toBe(8));
	// A row can exist and still lie outside the window, so it isn't enough to find one.
	const expectRow = () =>
		vi.waitFor(() => {
			const row = table?.shadowRoot?.querySelector("kv-team-membership");
			expect(isInView(row)).toBe(true);
		});
	builder.togglePlayerList({ position: "defender" });
	await page.viewport(844, 390);
	// Elements follow a new width once the window has come to rest.
	await new Promise((resolve) => setTimeout(resolve, 400));
	expect(builder.showPlayerList).toBe(true);
	await expectRow();
	// Closed and opened again, so that the list opens at the smallest size instead of being
	// carried over into it.
	builder.togglePlayerList();
	await page.viewport(320, 256);
	builder.togglePlayerList({ position: "defender" });
	await expectRow();
});

test("two quick clicks on a player pick him once", async () => {
	const builder = await build(tournamentAnswer());
	list(builder);
	const table = builder.shadowRoot?.querySelector("kv-player-table");
	await vi.waitFor(() => expect(table?.playerCount).toBe(8));
	await frames(3);
	const row = table?.shadowRoot?.querySelector("kv-team-membership");
	// If the second click counted, it could take the player out again or pick whoever has moved
	// into his row, giving 0 or 2.
	await userEvent.dblClick(row as Element);
	expect(builder.currentPlayers).toBe(1);
});

test("on a phone the bar stays, and the list takes the whole screen until Escape", async () => {
	await page.viewport(390, 800);
	const builder = await build(tournamentAnswer());
	const bar = all(builder, "kv-action-bar")[0]?.getBoundingClientRect();
	// The lower edge of the bar is that of the window, 800 pixels high.
	expect(bar?.bottom).toBe(800);
	expect(isShown(builder, ".player-list, .player-list kv-tab")).toBe(false);
	builder.togglePlayerList({ position: "defender" });
	await vi.waitFor(() =>
		expect(
			all(builder, ".player-list")[0]?.getBoundingClientRect(),
		).toMatchObject({ x: 0, y: 0, width: 390, height: 800 }),
	);
	expect(all(builder, "kv-tab.defender[active]")).toHaveLength(1);
	// `inert` keeps focus and clicks away from the team behind the list. It has to be lifted on
	// closing, or the page would stay dead.
	expect(all(builder, ".fantasy-team")[0]?.inert).toBe(true);
	// Keys go to the focused element, so the focus is put inside the list before Escape is
	// pressed.
	all(builder, ".close")[0]?.focus();
	await userEvent.keyboard("{Escape}");
	await vi.waitFor(() => expect(isShown(builder, ".player-list")).toBe(false));
	expect(all(builder, ".fantasy-team")[0]?.inert).toBe(false);
});

test("on a phone the last player of the list comes into sight by swiping", async () => {
	await page.viewport(390, 600);
	const builder = await build(tournamentAnswer());
	const table = builder.shadowRoot?.querySelector("kv-player-table");
	await vi.waitFor(() => expect(table?.playerCount).toBe(8));
	builder.togglePlayerList();
	builder.setFilter({ name: "player" });
	await vi.waitFor(() =>
		expect(all(builder, ".player-list")[0]?.getBoundingClientRect().x).toBe(0),
	);
	// Takes the last match in document order. Without a match it gives NaN, and as comparisons
	// with NaN are false, `isHidden` would then be false as well.
	const edge = (selector: string, side: "top" | "bottom") =>
		[...(table?.shadowRoot?.querySelectorAll(selector) ?? [])]
			.at(-1)
			?.getBoundingClientRect()[side] ?? Number.NaN;
	// The extra pixel absorbs fractions: a bottom of 540.6 against a top of 540 still counts as in
	// sight.
	const isHidden = () =>
		edge("kv-team-membership", "bottom") > edge("kv-pagination", "top") + 1;
	// Proves that the last row starts out hidden. Otherwise the check after the swipe could pass
	// without any scrolling, or without any rows.
	await vi.waitFor(() => expect(isHidden()).toBe(true));
	// The finger moves up from 500 to 150, which scrolls the list down.
	await touch(500, 450, 400, 350, 300, 250, 200, 150);
	await vi.waitFor(() => expect(isHidden()).toBe(false));
});

test("the deadline is told in the user's time zone", async () => {
	const inZone = (timezoneId: string) =>
		cdp().send("Emulation.setTimezoneOverride", { timezoneId });
	await inZone("America/Los_Angeles");
	// The override outlasts the test and would reach later ones. This hook runs even if an
	// expectation fails.
	onTestFinished(() => inZone("").then(() => {}));
	const answer = tournamentAnswer();
	// Los Angeles is seven hours behind UTC in summer, so 02:30 on 1 July becomes 19:30 on 30
	// June: the date has to change along with the hour. The distant year keeps the deadline in the
	// future.
	answer.matchCollection.startTimes = { 8: "2099-07-01T02:30:00Z" };
	const builder = await build(answer);
	expect(texts(builder, ".finalize time")).toEqual(["Tue 30. June 19:30"]);
});
