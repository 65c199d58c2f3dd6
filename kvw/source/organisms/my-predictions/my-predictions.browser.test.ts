/*
 * Tests the list of a user's predictions in a real browser against a stubbed server. Each test
 * places the element, acts on it through its controls or methods, and then compares both what is
 * drawn and which requests went out. The stub reads the entries and the total at the moment it
 * answers, so a test sets them before it opens the list. Reading the requests also empties their
 * record, which is why many steps call for it just to discard what came before.
 */
import "../../lib/model/testing";
import { beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import texts from "../../../../sandbox/texts/en/my_games.json";
import sports from "../../../../sandbox/texts/en/sports.json";
import statuses from "../../../../sandbox/texts/en/tournament_statuses.json";
import { server } from "../../lib/model/testing";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { tournament } from "../../lib/testing/tournament";
import { Tournament } from "../../models";
import type { MyPredictions } from "./my-predictions";
import "./my-predictions";

/**
 * Runs on through all tests and is never set back, so an entry's id depends on the tests before
 * it. The stub ignores the id that is searched, so the searches below needn't match a real entry.
 */
let ids = 98_000;
let entries: object[];
/**
 * Undefined means as many as there are entries; a test sets it to pretend that there are more
 * pages.
 */
let total: number | undefined;

/**
 * Creates a tournament with the status as well and refers to it by id.
 */
const entry = (status: string, fields: object = {}) => ({
	id: ids++,
	tournamentId: tournament({ status }).id,
	...fields,
});

const stats = {
	totalPayout: 0,
	totalBuyIn: 40,
	totalRake: 4,
	tournamentsCount: 3,
	fantasyTeamsCount: Tournament.statuses.map((status) => ({
		status,
		count: 1,
	})),
};

beforeEach(async () => {
	await page.viewport(1440, 900);
	await useTexts({
		my_games: texts,
		sports,
		tournament_statuses: statuses,
		currency: { amount: "₹{amount}" },
	});
	// Set anew before each test, as tests replace both the entries and the server's reply.
	entries = [entry("closed", { rank: 4, payout: 0 })];
	total = undefined;
	server.requests = [];
	server.reply = ({ url }) => {
		// Has to come first, because the address of the figures contains "/fantasy_teams" too.
		if (url.includes("/stats")) return stats;
		// Any other request gets a sport that no entry has, so a mix-up of the two counts would
		// show.
		if (!url.includes("/fantasy_teams")) return { sports: { golf: 9 } };
		return {
			fantasyTeams: entries,
			total: total ?? entries.length,
			sports: { football: 2, cricket: 1 },
		};
	};
});

const all = ({ shadowRoot }: MyPredictions, selector: string) => [
	...(shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
];

async function open(): Promise<MyPredictions> {
	const list = await place<MyPredictions>(
		"<kv-my-predictions></kv-my-predictions>",
	);
	// Figures and entries come by separate requests, so both are awaited. With no entries there
	// would be no row and the wait would run out.
	await vi.waitUntil(() => list.stats && all(list, "kv-row").length);
	await frames(3);
	return list;
}

/** What has been asked since the last call. */
function asked() {
	// The addresses may be relative, and URL needs a base for those.
	const urls = server.requests.map(({ url }) => new URL(url, location.href));
	server.requests = [];
	const of = (path: string) =>
		urls
			.filter(({ pathname }) => pathname === path)
			.map(({ searchParams }) => searchParams);
	// Paths are compared in full, so lists and figures stay apart, and requests to other paths are
	// dropped.
	return { lists: of("/fantasy_teams"), stats: of("/fantasy_teams/stats") };
}

/**
 * Finds the toggle by its exact text. If there is none, nothing is pressed and the expectations
 * that follow have to notice it.
 */
const toggle = (list: MyPredictions, label: string) =>
	all(list, "kv-toggle")
		.find(({ textContent }) => textContent === label)
		?.click();

test("shows what was forecast, where it stands and what it has brought", async () => {
	// One entry for each case: a finished one that won, one still running with a provisional
	// payout, and a cancelled one that has a rank nonetheless.
	entries = [
		entry("closed", { rank: 2, payout: 50 }),
		entry("in_progress", { rank: 11, payout: 9 }),
		entry("cancelled", { rank: 1, payout: 0 }),
	];
	const list = await open();
	const { lists, stats } = asked();
	expect([lists.length, stats.length]).toEqual([1, 1]);
	expect(Object.fromEntries(lists[0] ?? [])).toMatchObject({
		type: "prediction",
		sport: "allSports",
		order: "status",
		descending: "false",
		page: "0",
		per_page: "15",
	});
	const texts = (selector: string) =>
		all(list, selector).map(({ textContent }) => textContent);
	// The 9 of the running tournament isn't shown as won, and neither is the 0 of the cancelled
	// one.
	await vi.waitFor(() =>
		expect(texts("kv-row .payout")).toEqual(["₹50", "", ""]),
	);
	// A running tournament shows its present rank, a cancelled one none, though the server sent 1.
	expect(texts("kv-row .rank")).toEqual(["2nd", "11th", ""]);
	expect(texts("kv-row .played small")).toEqual(
		list.fantasyTeams.map(({ tournament }) => ` (#${tournament?.id})`),
	);
	// The middle amount is the buy-in with the rake, 40 + 4; the last is the number of
	// tournaments.
	expect(texts(".sum .amount")).toEqual(["₹0", "₹44", "3"]);
	expect(all(list, ".muted")).toHaveLength(1);
	// The seasons' answer brings counts of its own.
	expect(list.sportsAll).toEqual({ allSports: 3, football: 2, cricket: 1 });
	await expectAccessible(list);
});

test("without a ticked status the table is empty, whatever is on its way", async () => {
	const list = await open();
	asked();
	const usual = server.reply;
	let answer = () => {};
	// Holds the answer back until the test calls answer(), so that the filter can change while the
	// request is under way.
	server.reply = async (sent) => {
		await new Promise<void>((resolve) => {
			answer = resolve;
		});
		return usual(sent);
	};
	list.sortBy("rank");
	// The request must have left before the toggle is pressed, otherwise there would be no late
	// answer to ignore.
	await vi.waitUntil(() => server.requests.length);
	// All statuses are ticked at first, so this press clears them all.
	toggle(list, statuses.showAll);
	await frames(3);
	asked();
	answer();
	server.reply = usual;
	await frames(5);
	// The held answer has arrived by now and contains an entry, yet it must not fill the table.
	// The figures fall to zero without a request.
	expect(all(list, "kv-row")).toEqual([]);
	expect(list.stats?.tournamentsCount).toBe(0);
	list.sortBy("payout");
	list.setStatsFilter({ duration: "last_week" });
	await frames(3);
	// With no status ticked, neither sorting nor another period asks the server.
	expect(asked()).toEqual({ lists: [], stats: [] });

	toggle(list, statuses.closed);
	await vi.waitUntil(() => all(list, "kv-row").length);
	const { lists } = asked();
	// Ticking one status asks for the list once, with that status alone.
	expect(lists.map((query) => query.getAll("statuses[]"))).toEqual([
		["closed"],
	]);
	// The week chosen while nothing was ticked has not been taken over.
	expect(lists[0]?.get("duration")).toBe("all_time");
	expect(list.isAllChecked).toBe(false);
	// From a single ticked status the same toggle ticks all, and doesn't clear them as it did
	// before.
	toggle(list, statuses.showAll);
	await frames(3);
	expect(asked().lists[0]?.getAll("statuses[]")).toEqual(Tournament.statuses);
});

test("two days take the place of a period, in any order, and a period theirs", async () => {
	const list = await open();
	list.setStatsFilter({ duration: "last_week" });
	await frames(3);
	asked();
	const calendars = all(
		list,
		"kv-calendar",
	) as HTMLElementTagNameMap["kv-calendar"][];
	// Lists come before figures. A missing date is null, which Number turns into 0, so 0 means
	// that no day was sent.
	const range = ({ lists, stats }: ReturnType<typeof asked>) =>
		[...lists, ...stats].map((query) => [
			query.get("duration"),
			Number(query.get("dateRange[from]")),
			Number(query.get("dateRange[to]")),
		]);
	// The list's own dates parse the days, so the expected values follow the same rules as those
	// it sends.
	const [from, to] = ["2026-03-01", "2026-03-31"].map((day) =>
		list.dates(day).valueOf(),
	);
	const values = () => calendars.map(({ value }) => value);
	const period = () =>
		all(list, "kv-chip[checked]").map(({ textContent }) => textContent);
	// Picks the later day in the first calendar and the earlier one in the second, to show that
	// the order doesn't matter.
	const choose = async () => {
		const before = period();
		calendars[0]?.choose("2026-03-31");
		// A single day changes nothing by itself. Sorting forces a request, which proves that the
		// old period still holds; it asks for the list only, hence one row.
		list.sortBy("rank");
		await frames(3);
		expect(range(asked())).toEqual([[list.statsFilter.duration, 0, 0]]);
		expect(period()).toEqual(before);
		calendars[1]?.choose("2026-03-01");
		await frames(3);
		// The second day completes the range: list and figures are both asked for, with the days
		// in order and the period back at all_time.
		expect(range(asked())).toEqual(Array(2).fill(["all_time", from, to]));
		expect(values()).toEqual([from, to]);
		expect(period()).toEqual([texts.all_time]);
	};

	await choose();
	list.setStatsFilter({ duration: "last_month" });
	await frames(3);
	expect(range(asked())).toEqual(Array(2).fill(["last_month", 0, 0]));
	expect(values()).toEqual([undefined, undefined]);

	// Once more, now starting from last_month, and this time the button beside the period clears
	// the days.
	await choose();
	all(list, ".period kv-button")[0]?.click();
	await frames(3);
	expect(range(asked())).toEqual(Array(2).fill(["all_time", 0, 0]));
	expect(values()).toEqual([undefined, undefined]);
});

test("figures that can't be loaded say so, and leave the filters and the way to try again", async () => {
	const usual = server.reply;
	// Only the figures fail; the entries are still answered as usual.
	server.reply = (sent) =>
		sent.url.includes("/stats")
			? Response.json({ error: "down" }, { status: 500 })
			: usual(sent);
	const list = await place<MyPredictions>(
		"<kv-my-predictions></kv-my-predictions>",
	);
	await vi.waitUntil(() => all(list, ".failure").length);
	expect(all(list, "kv-toggle")).toHaveLength(6);
	expect(all(list, ".figures")).toEqual([]);
	server.reply = usual;
	// The button in the message asks again, and the figures then take its place.
	all(list, ".failure kv-button")[0]?.click();
	await vi.waitUntil(() => all(list, ".figures").length);
	expect(all(list, ".failure")).toEqual([]);
});

test("a search on a later page finds its entry", async () => {
	// With 15 on a page, 31 entries make three pages, so page 2 is the last one.
	total = 31;
	const list = await open();
	list.page = 2;
	await frames(3);
	asked();
	const [found] = entries;
	const usual = server.reply;
	// The entry found is on page 0 only, and the total shrinks to 1, so the page that is open no
	// longer exists.
	server.reply = (sent) => {
		entries = sent.url.includes("page=0") ? [found as object] : [];
		total = 1;
		return usual(sent);
	};
	// Two searches in a row, as in typing. Only the second reaches the server.
	list.search("98");
	list.search("98001");
	await vi.waitUntil(() => list.page === 0, 3000);
	await frames(5);
	const { lists, stats } = asked();
	// The search first asks for the page that is open, gets nothing, and then goes back to page 0.
	// The figures don't depend on the search and aren't asked for again.
	expect(lists.map((query) => [query.get("id"), query.get("page")])).toEqual([
		["98001", "2"],
		["98001", "0"],
	]);
	expect(stats).toEqual([]);
	expect(all(list, "kv-row")).toHaveLength(1);
});

test("phones filter, sort and search in tabs, and leaving the search ends it", async () => {
	// Set before the list is placed, so that it starts in its narrow form.
	await page.viewport(390, 800);
	const list = await open();
	const tab = async (index: number) => {
		all(list, "kv-tab")[index]?.click();
		await frames(3);
	};
	asked();
	await tab(1);
	// Looked up anew for each press, as drawing again may replace the button. The requests below
	// show that this one sorts by rank, first descending and then ascending.
	const sorter = () => all(list, ".sorter")[7];
	sorter()?.click();
	await frames(3);
	sorter()?.click();
	await frames(3);
	expect(
		asked().lists.map((query) => [query.get("order"), query.get("descending")]),
	).toEqual([
		["rank", "true"],
		["rank", "false"],
	]);
	await tab(2);
	expect(
		all(list, "input").map((input) => Reflect.get(input, "value")),
	).toEqual([""]);
	// The number sign is accepted in the field but not sent.
	await list.search("#98001");
	await frames(3);
	expect(asked().lists[0]?.get("id")).toBe("98001");
	// Going to another tab asks for the list again, this time without an id.
	await tab(0);
	expect(asked().lists[0]?.has("id")).toBe(false);
});
