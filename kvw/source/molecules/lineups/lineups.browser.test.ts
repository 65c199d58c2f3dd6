/*
 * Places the line-ups of made-up matches in a browser and checks what can be seen: the order of
 * players, their badges, the choice of a team, open prices and failures. `announced` creates the
 * records, `show` places an element for them, and `all` and `seen` read its shadow root. Loading
 * is replaced by spies, so a test decides what each request answers.
 */
import "../../lib/model/testing";
import {
	beforeAll,
	beforeEach,
	expect,
	onTestFinished,
	test,
	vi,
} from "vitest";
import { page } from "vitest/browser";
import type { SportName } from "../../../../kelvane-rules";
import lineups from "../../../../sandbox/texts/en/lineups.json";
import sport_rules from "../../../../sandbox/texts/en/sport_rules.json";
import type { Answer } from "../../lib/model";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { type MatchFields, match } from "../../lib/testing/match";
import { BetSlip, Book, Odds } from "../../models/betting";
import { RealMatch } from "../../models/real-match";
import { RealPlayer } from "../../models/real-player";
import { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import { RealTeamMembership } from "../../models/real-team-membership";
import emitter from "../../services/emitter";
import type { Lineups } from "./lineups";
import "./lineups";

const load = vi.spyOn(RealMatch.prototype, "load");
const loadBooks = vi.spyOn(Book, "load");

beforeAll(() => useTexts({ lineups, sport_rules }));
beforeEach(async () => {
	// The width decides whether a chosen team stands alone, and one test changes it.
	await page.viewport(1280, 800);
	loadBooks.mockResolvedValue({});
	// A plain function, since the answer is built from the match it is called on: the load returns
	// the records that exist already.
	load.mockImplementation(async function (this: RealMatch) {
		return {
			realPlayerMatchStats: this.realPlayerMatchStats,
			realTeamMemberships: RealTeamMembership.all,
		};
	});
});

/**
 * One counter for players, memberships, stats, books, odds and slips, so that no id comes twice in
 * this file.
 */
let ids = 310_000;

/** Whom a match's teams field: name, position, status, and the place of his team. */
type Entry = [name: string, position: string, lineup: string, team?: number];

/**
 * Creates a match and, for each entry, a player, two memberships and his status in the match. An
 * entry without a team belongs to the first one; football has two teams, other sports three.
 */
function announced(sport: SportName, entries: Entry[], fields?: MatchFields) {
	const teams = ["Wexham Rovers", "Fjord HK", "Steel City"];
	const game = match(sport, {
		teams: teams.slice(0, sport === "football" ? 2 : 3),
		...fields,
	});
	for (const [lastName, position, lineup, team = 0] of entries) {
		const id = ids++;
		const realTeamId = game.teams[team]?.id;
		const shared = { id, realPlayerId: id, realTeamId, position };
		const { seasonId } = game;
		RealPlayer.create({ id, firstName: "Jo", lastName });
		// His national team's comes first.
		RealTeamMembership.create({
			...shared,
			id: ids++,
			position: "forward",
			seasonId: 1,
		});
		// This is the membership of the match's season. If the first one were taken instead, the
		// goalkeeper Lind would be labelled a forward.
		RealTeamMembership.create({ ...shared, seasonId });
		RealPlayerMatchStat.create({
			...shared,
			seasonId,
			realMatchId: game.id,
			lineup,
		});
	}
	return game;
}

async function show({ id, seasonId }: RealMatch) {
	const element = await place<Lineups>(
		`<kv-lineups match="${id}" season="${seasonId}"></kv-lineups>`,
	);
	await frames();
	return element;
}

const all = (element: Element, selector: string) => [
	...(element.shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
];

/** The texts that can be seen. */
const seen = (element: Element, selector: string) =>
	all(element, selector)
		.filter((one) => one.checkVisibility())
		.map((one) => one.textContent);

/**
 * Neither in order of position nor of status, so that a passing test proves the sorting. "injured"
 * isn't among the shown statuses, so four of the five players appear.
 */
const squads: Entry[] = [
	["Ré", "forward", "expected"],
	["Lind", "goalkeeper", "expected"],
	["Koné", "defender", "expected", 1],
	["Aho", "defender", "bench", 1],
	["Marín", "midfielder", "injured"],
];

test("players stand by certainty and team, with their positions of this season", async () => {
	const element = await show(announced("football", squads));
	// "bench" ranks before "expected". Among the expected, the first team comes first with its
	// goalkeeper ahead of its forward, then Koné of the second team.
	expect(seen(element, ".status")).toEqual([lineups.bench, lineups.expected]);
	expect(seen(element, ".lineup")).toEqual([
		"DEFJo Aho",
		"GKJo Lind",
		"FWDJo Ré",
		"DEFJo Koné",
	]);
	await expectAccessible(element);
});

// "domestique" isn't in the list of riders, so its index is -1 and Aho precedes the captain (0),
// the manager (1) and the sprinter (6).
test.each<[SportName, Entry[], string[]]>([
	[
		"cycling",
		[
			["Ré", "sprinter", "expected"],
			["Lind", "manager", "expected"],
			["Koné", "captain", "expected"],
			["Aho", "domestique", "expected"],
		],
		["Aho", "Koné", "Lind", "Ré"],
	],
	["golf", [["Ré", "player", "expected"]], ["Ré"]],
])("%s has an order and badges of its own", async (sport, entries, names) => {
	const element = await show(announced(sport, entries));
	expect(seen(element, ".player")).toEqual(names.map((name) => `Jo ${name}`));
	expect(all(element, ".pos")).toHaveLength(sport === "golf" ? 0 : 4);
	expect(seen(element, ".team")).toEqual(
		sport === "golf" ? [] : ["Wexham Rovers"],
	);
});

test("the first round of one-day races is about players; a name opens his profile of that round", async () => {
	const game = announced("cycling_vm", [["Ré", "player", "expected"]], {
		gameweek: 1,
	});
	const element = await show(game);
	expect(seen(element, ".team, .pos, kv-select")).toEqual([]);
	expect(all(element, ".lineup .shirt")).toHaveLength(1);
	all(element, ".player")[0]?.click();
	await frames();
	const profile = document.querySelector("kv-player-profile");
	// The profile opens in a modal outside the element, so it is removed separately, also when the
	// test fails.
	onTestFinished(() => profile?.closest("kv-modal")?.remove());
	const { realPlayer: player, season } = game.realPlayerMatchStats[0] ?? {};
	expect(Reflect.get(profile ?? {}, "player")).toBe(player);
	expect(Reflect.get(profile ?? {}, "season")).toBe(season);
	expect(profile?.getAttribute("round")).toBe("1");
});

// At 390 and 780 pixels only Koné's team remains, and the title "possible" goes with Aho, its only
// player. At 1000 pixels the choice hides nobody.
test.each([
	[390, ["Jo Koné"], [lineups.expected]],
	[780, ["Jo Koné"], [lineups.expected]],
	[1000, ["Jo Ré", "Jo Koné", "Jo Aho"], [lineups.expected, lineups.possible]],
])("at %d px a chosen team stands alone: %j", async (width, names, titles) => {
	await page.viewport(width, 800);
	const element = await show(
		announced("football", [
			["Ré", "forward", "expected"],
			["Koné", "forward", "expected", 1],
			["Aho", "forward", "possible"],
		]),
	);
	expect(seen(element, ".player")).toHaveLength(3);
	// The value is the place of the team in the match, so "1" is the second, which fields only
	// Koné.
	all(element, "kv-select")[0]?.dispatchEvent(
		Object.assign(new Event("change"), { value: "1" }),
	);
	await frames();
	expect(seen(element, ".player")).toEqual(names);
	expect(seen(element, ".status")).toEqual(titles);
});

test("one player's open prices show at a time, and share the slip", async () => {
	const game = announced("football", squads);
	const [forward, keeper, defender] = game.realPlayerMatchStats;
	const started = match("football", { status: "live" });
	// Creates a book with odds on the player in this match. Another match's id adds odds there
	// too; the set keeps the default from creating the same odds twice.
	const about = (
		stat: RealPlayerMatchStat | undefined,
		disabled?: boolean,
		realMatchId = game.id,
	) => {
		const book = Book.create({ id: ids++, disabled });
		const { realPlayerId } = stat ?? {};
		for (const id of new Set([game.id, realMatchId]))
			Odds.create({
				id: ids++,
				bookId: book.id,
				realPlayerId,
				realMatchId: id,
			});
		return book;
	};
	const open = about(forward, false);
	// Of the forward's four books only the first counts: the others are disabled, lack the
	// explicit `false`, or include a match that has started. The keeper has one open book and the
	// defender none, hence two counters of 1.
	loadBooks.mockResolvedValue({
		books: [
			open,
			about(forward, true),
			about(forward),
			about(forward, false, started.id),
			about(keeper, false),
			about(defender, true),
		],
	} as Answer);
	const element = await show(game);
	const counters = () => all(element, ".books-count");
	await expect
		.poll(() => counters().map((one) => one.textContent))
		.toEqual(["Odds1", "Odds1"]);

	// Counters follow the order on screen: the first is the keeper's, the second the forward's.
	// Pressing the second must replace the keeper's prices, not add to them.
	counters()[0]?.click();
	await frames();
	counters()[1]?.click();
	await frames();
	const [books, ...others] = all(element, "kv-books");
	expect(others).toEqual([]);
	expect(Reflect.get(books ?? {}, "books")).toEqual([open]);

	const slip = BetSlip.create({ id: ids++ });
	const heard = vi.fn();
	element.addEventListener("slipChanged", heard);
	// The slip reported by the prices must leave the element as its own event and also be handed
	// back to the prices.
	books?.dispatchEvent(Object.assign(new Event("slipChanged"), { slip }));
	await frames();
	expect(heard.mock.lastCall?.[0]).toMatchObject({ slip });
	expect(Reflect.get(books ?? {}, "slip")).toBe(slip);

	// A second press on the same counter closes its prices.
	counters()[1]?.click();
	await frames();
	expect(all(element, "kv-books")).toEqual([]);
});

test("without line-ups it says so, and sprints never have any", async () => {
	const details = { matchType: "sprint" };
	// The sprint has the full squads, so its empty message comes from the match type and not from
	// a lack of players.
	for (const game of [
		announced("football", []),
		announced("cycling", squads, { details }),
	]) {
		const element = await show(game);
		expect(seen(element, ".empty")).toEqual([lineups.no_expected]);
	}
});

test("line-ups that could not be loaded are asked for again; prices may be missing", async () => {
	const report = vi.spyOn(console, "error").mockImplementation(() => {});
	onTestFinished(() => report.mockRestore());
	// Prices fail in this whole test, and the players must show all the same.
	loadBooks.mockRejectedValue({ error: "server.failed" });
	const element = await show(announced("football", squads));
	expect(seen(element, ".player")).toHaveLength(4);

	// What is known of this match stays; another one's never shows.
	load.mockRejectedValueOnce({ error: "server.failed" });
	emitter.emit("socket:reload");
	await frames(3);
	expect(seen(element, ".player")).toHaveLength(4);
	// Only the next load fails. The new match has its player on record already, yet nothing may
	// show until a load succeeds.
	load.mockRejectedValueOnce({ error: "server.failed" });
	element.match = announced("football", squads.slice(0, 1));
	await frames(3);
	expect(seen(element, ".player")).toEqual([]);
	// The failure is used up, so this request gets the usual answer and the new match's only
	// player appears.
	all(element, ".failure kv-button")[0]?.click();
	await frames(3);
	expect(seen(element, ".player")).toEqual(["Jo Ré"]);
});
