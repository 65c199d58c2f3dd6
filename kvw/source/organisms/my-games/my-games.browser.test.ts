/*
 * Runs the list of a user's entries in a browser against a fake server and a fake socket. A test
 * sets `answer`, which replies to questions for the list, while the figures come from the shared
 * `figures`. `history` places the element and waits until it rests; then the test acts on it and
 * compares texts or the queries in `asked`. `answer` is not reset between tests, so each one has
 * to set it before it calls `history`.
 */
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import { page as screen } from "vitest/browser";
import my_games from "../../../../sandbox/texts/en/my_games.json";
import { server } from "../../lib/model/testing";
import "../../../../client/navigation";
import {
	columnsOf,
	expectAccessible,
	frames,
	place,
	useTexts,
} from "../../lib/testing";
import { socket } from "../../lib/testing/socket";
import { tournament } from "../../lib/testing/tournament";
import { FantasyTeam } from "../../models/fantasy-team";
import webSocket from "../../services/live/web-socket";
import type { MyGames } from "./my-games";
import "./my-games";

vi.mock("socket.io-client", () => import("../../lib/testing/socket"));

const figures = {
	tournamentsCount: 1,
	payoutsCount: 1,
	itm: 1,
	totalBuyIn: 10,
	totalRake: 1,
	totalPayout: 0,
	rois: [],
	fantasyTeamsCount: [],
};

let answer: (query: URLSearchParams) => object | Promise<object>;
const asked: URLSearchParams[] = [];

beforeAll(() =>
	useTexts({ my_games, currency: { amount: "{currency}{amount}" } }),
);
beforeEach(() => screen.viewport(1440, 900));
beforeEach(() => {
	// Emptied in place, as the reply below and the tests hold this same array.
	asked.length = 0;
	figures.totalPayout = 0;
	server.reply = ({ url }) => {
		const { pathname, searchParams } = new URL(url, location.href);
		// Comes before the recording, so `asked` holds the questions for the list and none for the
		// figures.
		if (pathname.endsWith("/stats")) return figures;
		// Another screen's counts.
		if (pathname.endsWith("@me")) return { seasons: [], sports: { golf: 99 } };
		if (!pathname.endsWith("fantasy_teams")) return {};
		// Noted before the answer is there, which lets a test wait for a request whose answer it
		// still holds back.
		asked.push(searchParams);
		return answer(searchParams);
	};
});

/**
 * Counts on through all tests, so that no entry takes over the record of an earlier one.
 */
let ids = 61_000;

const entry = (fields: object, played: object = {}) => {
	const { id } = tournament({ status: "closed", ...played }, { startsIn: -90 });
	return FantasyTeam.create({
		id: ids++,
		tournamentId: id,
		payout: 0,
		...fields,
	});
};

/**
 * The total is the number of entries given. Tests that need more pages spread this and set a total
 * of their own.
 */
const page = (...fantasyTeams: FantasyTeam[]) => ({
	fantasyTeams,
	total: fantasyTeams.length,
	sports: { cricket: fantasyTeams.length },
	groups: {},
});

async function history(attributes = `financial="€"`) {
	const list = await place<MyGames>(
		`<kv-my-games ${attributes}></kv-my-games>`,
	);
	await vi.waitFor(() => expect(list.sport).toBe("allSports"));
	await settled(list);
	return list;
}

/**
 * The first frames let a change start its load; without them the state of before would pass at
 * once. The last ones let the answer be rendered.
 */
async function settled(list: MyGames) {
	await frames();
	await vi.waitFor(() => expect(list.state).not.toMatch(/load(ing)|late/));
	await frames();
}

/**
 * No match gives an empty list, while an element without text gives an empty string. The tests
 * below tell the two apart.
 */
const texts = (list: MyGames, selector: string) =>
	[...(list.shadowRoot?.querySelectorAll(selector) ?? [])].map((one) =>
		one.textContent?.trim(),
	);

test.each([
	["closed", 1, 50, "1st/20", "€50"],
	["closed", 11, 0, "11th/20", "€0"],
	["pending_confirmation", 2, 30, "2nd/20", ""],
	["waiting", 5, 0, "", ""],
	["cancelled", 5, 0, "", ""],
])(
	"a %s game, place %i with %i won, reads %s and %s",
	async (status, rank, payout, place, won) => {
		answer = () => page(entry({ rank, payout }, { status }));
		const list = await history();
		// The divider of a month has a `.payout` too, which would be counted among those of the
		// entries.
		const row = "kv-row:not(.tournaments-divider)";
		expect(texts(list, `${row} .rank`)).toEqual([place]);
		await vi.waitFor(() =>
			expect(texts(list, `${row} .payout`)).toEqual([won]),
		);
		// The 99 of golf must not get in here: the sports are those of the list's own answer.
		expect(list.sportsAll).toEqual({ allSports: 1, cricket: 1 });
	},
);

test.each([
	[901, 9],
	[1440, 9],
	// Each game is a card.
	[800, 0],
])(
	"at %i px each row has %i columns, as the head does",
	async (width, columns) => {
		await screen.viewport(width, 900);
		answer = () => page(entry({ rank: 1 }), entry({ rank: 2 }));
		const list = await history();
		await expectAccessible(list);
		expect(columnsOf(list)).toEqual(columns ? Array(4).fill(columns) : []);
	},
);

test("without a currency there are no amounts", async () => {
	answer = () => page(entry({ rank: 1, payout: 5 }));
	const list = await history("");
	expect(texts(list, ".column")).toEqual([
		"Start",
		"End",
		"Teams",
		"Rank",
		"Status",
	]);
	expect(texts(list, ".payout, .buy_in")).toEqual([]);
});

test("somebody else's entries are asked for by his id", async () => {
	answer = () => page();
	const list = await history(`id="77"`);
	// Opening the list asks twice, and both questions have to carry the id.
	expect(asked.map((query) => query.get("user_id"))).toEqual(["77", "77"]);
	expect(texts(list, ".empty")).toEqual([my_games.do_not_have_teams]);
});

test("an empty history says whether that is due to its filter, which it clears then", async () => {
	// Finds an entry only while several statuses are asked for, as they are without a filter. Once
	// the toggle leaves `waiting` alone, the page is empty.
	answer = (query) =>
		query.getAll("statuses[]").length > 1 ? page(entry({ rank: 1 })) : page();
	const list = await history();
	list.toggleStatus("waiting");
	await vi.waitFor(() =>
		expect(texts(list, ".empty h3")).toEqual([my_games.nothing_fits]),
	);
	list.shadowRoot?.querySelector<HTMLElement>(".empty kv-button")?.click();
	await vi.waitFor(() => expect(texts(list, ".headline")).toHaveLength(1));
	answer = () => page();
	// The same question without a filter now finds nothing, so the other text has to appear.
	list.reload();
	await vi.waitFor(() =>
		expect(texts(list, ".empty")).toEqual([my_games.do_not_have_teams]),
	);
});

test("who comes back finds the page and the filter that he left", async () => {
	// With 15 to a page, 60 entries make pages 0 to 3, so page 2 exists.
	answer = () => ({ ...page(entry({ rank: 1 })), total: 60 });
	const list = await history();
	list.toggleStatus("closed");
	// Has to follow the toggle, since a change of the filter goes back to page 0.
	list.changePage(2);
	await settled(list);
	const place = list.parentElement;
	list.remove();
	// The same element is attached a second time, and must keep its page instead of starting at 0.
	place?.append(list);
	await settled(list);
	expect(asked.at(-1)?.get("page")).toBe("2");
	expect(asked.at(-1)?.getAll("statuses[]")).toEqual(["closed"]);
});

test("a failed load keeps the rows, says so and can be repeated", async () => {
	answer = () => page(entry({ rank: 3 }));
	const list = await history();
	const report = vi.spyOn(console, "error").mockImplementation(() => {});
	answer = () => Response.json({ error: "down" }, { status: 500 });
	list.sortBy("rank");
	await vi.waitFor(() => expect(texts(list, ".failure")).toHaveLength(1));
	report.mockRestore();
	expect(texts(list, ".headline")).toHaveLength(1);
	answer = () => page(entry({ rank: 1 }), entry({ rank: 2 }));
	list.shadowRoot?.querySelector<HTMLElement>(".failure kv-button")?.click();
	await vi.waitFor(() => expect(texts(list, ".headline")).toHaveLength(2));
	expect(texts(list, ".failure")).toEqual([]);
});

test("ranks follow the games that go on", async () => {
	const join = vi.spyOn(webSocket, "joinRoom");
	const running = entry({ rank: 3 }, { status: "in_progress" });
	answer = () => page(running, entry({ rank: 9 }));
	const list = await history();
	// The second entry's game is closed, so no room is joined for it.
	expect(join.mock.calls).toEqual([[`fantasy#${running.tournamentId}`]]);
	join.mockRestore();
	// Changes the record alone, with no request: the row has to follow by itself.
	FantasyTeam.resolve({ fantasyTeams: [{ id: running.id, rank: 2 }] });
	await vi.waitFor(() => expect(texts(list, "b")).toEqual(["2nd", "9th"]));
});

test.each(["fantasy:live", "accounts:my"])(
	"the sums follow a game that ends, as %s tells",
	async (news) => {
		const running = entry({ rank: 1 }, { status: "in_progress" });
		const month = running.tournament?.endTime?.format("YYMM") ?? "";
		// Reads the payout anew at each request. Raising it below therefore changes the month's
		// sum as well as the figures, but only for a list that loads both again.
		answer = () => ({
			...page(running),
			groups: { [month]: { buyIn: 10, payout: figures.totalPayout } },
		});
		const list = await history();
		const sums = () => [
			...texts(list, ".tournaments-divider .payout"),
			list.stats?.totalPayout,
		];
		expect(sums()).toEqual(["€0", 0]);
		figures.totalPayout = 30;
		const tournaments = [{ id: running.tournamentId, status: "closed" }];
		// A prize on another page is heard of as money alone.
		socket.receive(news, news === "fantasy:live" ? { tournaments } : {});
		await vi.waitFor(() => expect(sums()).toEqual(["€30", 30]));
	},
);

test("an overtaken answer neither shows nor turns the page", async () => {
	const [slow, quick] = [entry({ rank: 1 }), entry({ rank: 2 })];
	answer = () => ({ ...page(slow), total: 60 });
	const list = await history();
	let resolve = (_answer: object) => {};
	answer = () =>
		new Promise((settle) => {
			resolve = settle;
		});
	list.changePage(3);
	// The request for page 3 has to be on its way before the next one can overtake it.
	await vi.waitFor(() => expect(asked.at(-1)?.get("page")).toBe("3"));
	answer = () => ({ ...page(quick), total: 60 });
	list.sortBy("payout");
	await vi.waitFor(() => expect(texts(list, "b")).toEqual(["2nd"]));
	// If this late answer counted, its total of 1 would leave only page 0, and the list would turn
	// back from page 3 and lose its row.
	resolve({ ...page(), total: 1 });
	await settled(list);
	expect([list.page, ...texts(list, "b")]).toEqual([3, "2nd"]);
});

test("sorting turns with the second click; its reset brings the months back, but no sums", async () => {
	answer = () => page(entry({ rank: 3 }));
	const list = await history();
	const last = () => Object.fromEntries(asked.at(-1) ?? []);
	// The third click turns the order once more and does not end the sorting; that takes the reset
	// below.
	for (const descending of ["true", "false", "true"]) {
		list.sortBy("buy_in");
		await vi.waitFor(() =>
			expect(last()).toMatchObject({ order: "buy_in", descending }),
		);
		await settled(list);
	}
	// Sorted by another column, entries of one month need not stand together, so there are no
	// dividers.
	expect(texts(list, ".tournaments-divider")).toEqual([]);
	list.resetFilter();
	await vi.waitFor(() => expect(last()).not.toHaveProperty("order"));
	expect(last()).not.toHaveProperty("group");
	await settled(list);
	expect(texts(list, ".tournaments-divider")).toHaveLength(1);
});
