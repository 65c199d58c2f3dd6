/*
 * Runs the seasons pane in a real browser against canned answers of `Season.load` and
 * `Tournament.load`, so its rows and counts are known in advance. The helpers place a pane, wait
 * for it to settle and read its shadow root. The tests go from attributes to rows, then to
 * choosing by key, then to the hold on the page while the list covers it. Seasons, `config`,
 * `emitter` and `ROUTER` are shared between tests, so a change to them is undone or must not
 * matter later.
 */
import {
	afterEach,
	beforeAll,
	beforeEach,
	expect,
	onTestFinished,
	test,
	vi,
} from "vitest";
import { page, userEvent } from "vitest/browser";
import seasons_pane from "../../../../sandbox/texts/en/seasons_pane.json";
import type { Answer } from "../../lib/model";
import { frames, place, useTexts } from "../../lib/testing";
import { tournament } from "../../lib/testing/tournament";
import { Season } from "../../models/season";
import { Tournament } from "../../models/tournament";
import { config } from "../../services/config";
import emitter from "../../services/emitter";
import { ROUTER } from "../../services/router";
import type { SeasonsPane } from "./seasons-pane";
import "./seasons-pane";

const season = (name: string, sport: "cricket" | "golf" | "hockey") =>
	tournament({}, { leagues: [name], sport }).seasons?.[0] as Season;
const north = season("North Cup", "cricket");
const south = season("South Cup", "cricket");
const links = season("Links Open", "golf");
const seasons = [north, links, south];

const load = vi.spyOn(Season, "load");
// With `tab="admin_created"` South Cup's 4 sorts ahead of North Cup's 1, the reverse of the loaded
// order.
vi.spyOn(Tournament, "load").mockResolvedValue({
	tournamentSeasons: { admin_created: { [south.id]: 4, [north.id]: 1 } },
} as unknown as Answer);

beforeAll(() => useTexts({ seasons_pane }));
beforeEach(() => {
	load.mockResolvedValue({
		seasons,
		seasonCounts: { [north.id]: 2 },
		seasonExchangeCounts: { [south.id]: 7 },
	} as unknown as Answer);
});
afterEach(async () => {
	config.groupedSports = undefined;
	await page.viewport(1280, 800);
});

async function placePane(looks = ""): Promise<SeasonsPane> {
	const pane = await place<SeasonsPane>(
		`<kv-seasons-pane sport="cricket" ${looks}></kv-seasons-pane>`,
	);
	// The answers arrive as promises and each one renders again, so rows read at once would still
	// be missing.
	await frames(3);
	return pane;
}

const all = (pane: Element, selector: string) => [
	...(pane.shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
];
/**
 * Bubbles follow the name in document order: "North Cup 2 1" means 2 live matches, then 1
 * tournament.
 */
const rows = (pane: Element) =>
	all(pane, ".season").map((row) =>
		[...row.querySelectorAll(".name, kv-bubble")]
			.map(({ textContent }) => textContent)
			.join(" "),
	);

// The "live" case hides the tournament bubbles but still sorts by their counts, so South Cup stays
// first. On the exchange the entry for all leagues is dropped despite `prepend-empty`, because it
// has no exchange count and the filter wants at least 1.
test.each([
	// attributes, rows with their bubbles
	["", ["North Cup 2", "South Cup"]],
	[`tab="admin_created"`, ["South Cup 4", "North Cup 2 1"]],
	[`tab="admin_created" context="live"`, ["South Cup", "North Cup 2"]],
	[`context="moxley_exchanges" prepend-empty`, ["South Cup 7"]],
	[`prepend-empty`, ["All leagues", "North Cup 2", "South Cup"]],
	[
		`prepend-empty custom-total="5"`,
		["All leagues 5", "North Cup 2", "South Cup"],
	],
	[`sport="games"`, ["North Cup 2", "Links Open", "South Cup"]],
	[`sport="hockey"`, []],
])("with %s it lists %j", async (looks, expected) => {
	config.groupedSports = { games: ["cricket", "golf"] };
	// HTML keeps the first of two equal attributes, so a default `sport` must not stand before the
	// one under test.
	const sport = /sport/.test(looks) ? "" : `sport="cricket"`;
	const pane = await place(
		`<kv-seasons-pane ${sport} ${looks}></kv-seasons-pane>`,
	);
	await frames(3);
	expect(rows(pane)).toEqual(expected);
});

test("two seasons of a league are told apart", async () => {
	const pane = await placePane();
	const again = Season.create({
		id: 999_001,
		leagueId: north.leagueId,
		season: "2027/28",
	});
	// Both objects carry North Cup's `leagueId`, which makes the season part of the name. `north`
	// stays changed afterwards; the later tests compare ids and objects, not names.
	pane.seasons = [Object.assign(north, { season: "2026/27" }), south, again];
	await frames();
	const names = all(pane, ".season .name").map((name) => name.textContent);
	expect(names.toSorted()).toEqual([
		"North Cup 2026/27",
		"North Cup 2027/28",
		"South Cup",
	]);
});

test("the keys go round, and each choice is announced twice", async () => {
	const pane = await placePane("prepend-empty");
	const heard: [string, number | undefined][] = [];
	for (const name of ["change:season", "seasonChanged"] as const)
		pane.addEventListener(name, (event) => {
			heard.push([name, (event as Event & { season?: Season }).season?.id]);
		});
	const bus = vi.fn();
	emitter.on("back-to-short-view", bus);
	expect(pane.season?.id).toBe(-1);
	// The list is all leagues, North, South. From index 0 a step back gives -1, and `at(-1)` is
	// South Cup; two steps on give 3 % 3 = 0, then 1, North Cup.
	pane.previous();
	expect(heard).toEqual([
		["change:season", south.id],
		["seasonChanged", south.id],
	]);
	pane.next();
	pane.next();
	expect(pane.season).toBe(north);
	expect(bus).not.toHaveBeenCalled();
	// Even `false` counts as a value for `short`; only `undefined` keeps the bus silent. Links
	// Open is golf and not in the list, so its index is -1 and the next step lands on 0.
	pane.short = false;
	pane.season = links;
	pane.next();
	expect(pane.season?.id).toBe(-1);
	expect(bus).toHaveBeenCalledOnce();
	emitter.off("back-to-short-view", bus);
});

const isHeld = () => document.body.style.position === "fixed";

test("the page stands still exactly while the list lies over it", async () => {
	await page.viewport(390, 800);
	const pane = await placePane(`season="${north.id}"`);
	const [bar] = all(pane, ".bar");
	expect(isHeld()).toBe(false);
	bar?.click();
	await frames();
	expect(isHeld()).toBe(true);
	// Choosing a row closes the list as well, since 390 is below the closing width.
	all(pane, ".season")[1]?.click();
	await frames();
	expect([pane.season, isHeld()]).toEqual([south, false]);

	bar?.click();
	await frames();
	await userEvent.keyboard("{Escape}");
	await frames();
	expect(isHeld()).toBe(false);

	// Stands in for a router that closes layers itself: it keeps the pane's close callback, and
	// `goBack` calls it. The clean-up is registered before the assertions, so a failing one can't
	// leave the stub behind.
	let goBack = () => {};
	ROUTER.layer = (close) => {
		goBack = close;
		return () => {};
	};
	onTestFinished(() => {
		delete ROUTER.layer;
	});
	bar?.click();
	await frames();
	expect(isHeld()).toBe(true);
	goBack();
	await frames();
	expect(isHeld()).toBe(false);

	bar?.click();
	await frames();
	// Widening releases the page although `expanded` stays true, and narrowing takes it again
	// without a click.
	await page.viewport(1280, 800);
	await vi.waitFor(() => expect(isHeld()).toBe(false));
	await page.viewport(390, 800);
	await vi.waitFor(() => expect(isHeld()).toBe(true));
	pane.remove();
	await frames();
	expect(isHeld()).toBe(false);

	// With `tablet-fixed` the meaning of `expanded` is reversed: false, its value on attaching, is
	// the open list, and the backdrop's click sets it to true.
	const fixed = await placePane("tablet-fixed");
	expect(isHeld()).toBe(true);
	all(fixed, ".backdrop")[0]?.click();
	await frames();
	expect(isHeld()).toBe(false);
});
