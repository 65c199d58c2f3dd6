/*
 * Mounts the lobby's list in a real browser against a stubbed server and checks what its rows
 * offer, where their buttons lead and what it asks for. Each lobby request passes through
 * `server.reply`, which notes the address in `asked` and calls `answer`; the test then looks at
 * the shadow DOM, the fields or `asked`. As `answer` is looked up at the time of the request, a
 * test has to replace it before the step that makes the list load. Loading and drawing are
 * asynchronous, so tests wait with `vi.waitFor` or `frames`.
 */
import {
	beforeAll,
	beforeEach,
	expect,
	onTestFinished,
	test,
	vi,
} from "vitest";
import { page } from "vitest/browser";
import currency from "../../../../sandbox/texts/en/currency.json";
import tournament_filter from "../../../../sandbox/texts/en/tournament_filter.json";
import tournament_preview from "../../../../sandbox/texts/en/tournament_preview.json";
import tournament_rules from "../../../../sandbox/texts/en/tournament_rules.json";
import tournament_statuses from "../../../../sandbox/texts/en/tournament_statuses.json";
import tournaments from "../../../../sandbox/texts/en/tournaments.json";
import { server } from "../../lib/model/testing";
import "../../../../client/navigation";
import {
	columnsOf,
	expectAccessible,
	frames,
	place,
	useTexts,
} from "../../lib/testing";
import { tournament } from "../../lib/testing/tournament";
import { FantasyTeam } from "../../models/fantasy-team";
import { Tournament } from "../../models/tournament";
import emitter from "../../services/emitter";
import type { TournamentList } from "./tournament-list";
import "./tournament-list";

/** What the lobby's lists are answered with; all else gets nothing. */
let answer: (address: URL) => object | Promise<object>;
const asked: URL[] = [];

beforeAll(() => {
	const table = {
		currency,
		tournament_filter,
		tournament_preview,
		tournament_rules,
		tournament_statuses,
		tournaments,
	};
	server.reply = () => table;
	return useTexts(table);
});
beforeEach(() => {
	asked.length = 0;
	server.reply = ({ url }) => {
		const address = new URL(url, location.href);
		// Only the path is tested, so the query doesn't matter. Other requests get an empty object
		// and stay out of `asked`, which lets tests count the list's own loads.
		if (!/match_collections$|tournaments$/.test(address.pathname)) return {};
		asked.push(address);
		return answer(address);
	};
});

/**
 * Groups are sent as ids alone, yet the list hands back the very objects that a test created.
 * `total` counts groups, not tournaments: one group of two gives 1.
 */
const grouped = (...groups: Tournament[][]) => ({
	official: groups.map((group) => group.map(({ id }) => id)),
	tournaments: [],
	total: groups.length,
});

/** Each list asks for a season of its own, so that no answer comes from the cache. */
let season = 500;

/**
 * Settles once the load has ended, whether it succeeded or failed, and three frames later, so that
 * the first rows have had time to be drawn.
 */
async function placeList(looks = ""): Promise<TournamentList> {
	const list = await place<TournamentList>(
		`<kv-tournament-list sport="cricket" tab="admin_created" status="open" season="${season++}" ${looks}></kv-tournament-list>`,
	);
	await vi.waitFor(() => expect(list.state).not.toBe("loading"));
	await frames(3);
	return list;
}

/**
 * A snapshot in document order across all rows: with a single chip in the first row, index 2 is
 * the second chip of the second row.
 */
const all = (list: Element, selector: string) => [
	...(list.shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
];
const texts = (list: Element, selector: string) =>
	all(list, selector).map((element) => element.textContent?.trim());

// The first case keeps €5, which guarantees nothing, although €20 guarantees 1000. In the second
// the higher guarantee of 300 wins over 100, and in the third the cheaper of two equal guarantees
// does.
test.each([
	// guarantees by buy-in, the offer that the row shows first
	[{ 5: 0, 10: 500, 20: 1000 }, "€5"],
	[{ 5: 100, 10: 300 }, "€10"],
	[{ 5: 300, 10: 300, 20: 0 }, "€5"],
])("of the offers %j the row shows that for %s", async (offers, shown) => {
	// Integer-like keys come in ascending order, so the group runs from cheap to dear. Without a
	// rake the price shown is the buy-in itself: key 5 becomes €5.
	const group = Object.entries(offers).map(([buyIn, guarantee]) =>
		tournament({ buyIn, rake: 0, guaranteedPrizePoolAmount: guarantee }),
	);
	// Sent from dear to cheap, so the ascending chips below prove that the list sorts them itself.
	answer = () => grouped(group.toReversed());
	const list = await placeList();
	expect(texts(list, "kv-chip")).toEqual(
		Object.keys(offers).map((buyIn) => `€${buyIn}`),
	);
	expect(texts(list, "kv-chip[checked]")).toEqual([shown]);
	expect(texts(list, ".participate")).toEqual([`Play (${shown})`]);
});

test("who presses a price and then at once on the entry enters at that price", async () => {
	const group = [5, 10].map((buyIn) => tournament({ buyIn, rake: 0 }));
	answer = () => grouped(group);
	const list = await placeList();
	const [entry] = all(list, ".participate");
	// Nothing is awaited between the click and the check: `clickChip` has to write the address
	// straight to the button, before the row is drawn again.
	for (const [index, { id }] of group.entries()) {
		all(list, "kv-chip")[index]?.click();
		expect(entry?.getAttribute("href")).toContain(`/${id}/`);
	}
});

test("each row of the table has a cell below each title", async () => {
	const { innerHeight, innerWidth } = window;
	await page.viewport(1440, 900);
	onTestFinished(() => page.viewport(innerWidth, innerHeight));
	answer = () => grouped([tournament()], [tournament(), tournament()]);
	const list = await placeList();
	expect(columnsOf(list)).toEqual([6, 6, 6]);
	await expectAccessible(list);
});

/**
 * Begun already, with rounds 12 and 13: a `lateJoin` of 13 still lets people in, one of 12 no
 * longer does.
 */
const late = { status: "in_progress", lateJoin: 13 };
const running = { rounds: [12, 13], startsIn: -6 };

// The limit per user is inclusive: with a limit of 2, the owner of one team may enter another, the
// owner of two may not.
test.each([
	// role, fields, setting, the user's teams, whether they can enter
	["user", {}, {}, 0, true],
	["affiliate", {}, {}, 0, false],
	["admin", {}, {}, 0, false],
	["user", { suspended: true }, {}, 0, false],
	["user", { dummy: true }, {}, 0, false],
	["user", { passwordProtected: true }, {}, 0, true],
	["user", { maxFantasyTeams: 20 }, {}, 0, false],
	["user", { maxFantasyTeamsPerUser: 2 }, {}, 1, true],
	["user", { maxFantasyTeamsPerUser: 2 }, {}, 2, false],
	["user", {}, { startsIn: -1 }, 0, false],
	["user", late, running, 0, true],
	["user", { ...late, lateJoin: 12 }, running, 0, false],
	["user", { ...late, status: "cancelled" }, running, 0, false],
	["user", { ...late, status: "closed" }, running, 0, false],
])("%s, %j, %j, with %i teams: %s", async (role, fields, setting, own, can) => {
	const one = tournament(fields, setting);
	// `canParticipate` is called directly, so `one` needs no row. The role and the teams are set
	// only after the load, because an arriving page is assigned over the list's fields.
	const list = await placeList();
	list.userRole = role;
	list.fantasyTeams = FantasyTeam.create(
		[...Array(own).keys()].map((index) => ({
			id: one.id * 10 + index,
			tournamentId: one.id,
		})),
	);
	expect(list.canParticipate(one)).toBe(can);
});

test("a row offers no entry from the moment when registration closes", async () => {
	// Animation frames stay real, so that drawing goes on while the clock stands still.
	vi.useFakeTimers({ toFake: ["Date", "setTimeout", "clearTimeout"] });
	onTestFinished(() => void vi.useRealTimers());
	answer = () => grouped([tournament({}, { startsIn: 1 })]);
	const list = await placeList();
	expect(texts(list, ".participate")).toEqual(["Play (€11)"]);
	// The list sets its timer for one millisecond after the registration time, since at that time
	// itself entry is still possible. `vi.waitFor` moves a fake clock on between its tries and so
	// gets past it.
	vi.advanceTimersByTime(3_600_000);
	await vi.waitFor(() => expect(texts(list, ".participate")).toEqual(["View"]));
});

test.each([
	[{ dummy: true }, "Qualifiers only"],
	[{ suspended: true }, "On hold"],
	[{ ticketOnly: true }, "Entry by ticket only"],
])("a row with %j says who can't enter: %s", async (fields, reason) => {
	answer = () => grouped([tournament(fields)]);
	expect(texts(await placeList(), ".notice")).toEqual([reason]);
});

test("a row follows its tournament: it fills up, it is called off", async () => {
	const one = tournament({ maxFantasyTeams: 4, fantasyTeamsCount: 3 });
	const { id } = one;
	answer = () => grouped([one]);
	const list = await placeList();
	expect(texts(list, ".teams")).toContain("3/4");
	// Resolving a record with a known id updates the object that the row already holds. The list
	// hears of it through `onRecordsChanged` and draws again without a request.
	Tournament.resolve({ tournaments: [{ id, fantasyTeamsCount: 4 }] });
	await frames(2);
	expect(texts(list, ".teams")).toContain("4/4");
	expect(texts(list, ".participate")).toEqual(["View"]);
	Tournament.resolve({ tournaments: [{ id, status: "cancelled" }] });
	await frames(2);
	expect(texts(list, ".notice")).toEqual(["Called off"]);
});

test("an empty list of one league leads to all leagues, a failed one keeps nothing chosen", async () => {
	answer = () => grouped();
	const list = await placeList();
	const heard = vi.fn();
	list.addEventListener("seasonChanged", heard);
	const one = tournament();
	// In place before the click, which sets the season to all leagues and so makes the list load.
	answer = () => grouped([one]);
	all(list, ".empty kv-button")[0]?.click();
	await vi.waitFor(() => expect(list.selectedItem).toBe(one));
	expect(heard.mock.lastCall?.[0].season.id).toBe(-1);

	answer = () => Promise.reject(new TypeError("no connection"));
	const report = vi.spyOn(console, "error").mockImplementation(() => {});
	list.sport = "golf";
	await vi.waitFor(() => expect(list.selectedItem).toBeUndefined());
	report.mockRestore();
});

test("an entry button leads to where the category's games are played", async () => {
	const list = await placeList();
	const [open, over] = [tournament(), tournament({ status: "closed" })];
	const [{ id: league } = {}] = open.seasons ?? [];
	const links = (tab: string) => {
		list.tab = tab;
		return [open, over].map((one) => list.linkToTournament(one));
	};
	expect(links("user_created")).toEqual([
		`/participate/${open.id}/new/e30=`,
		`/dashboard/${over.id}`,
	]);
	expect(links("prediction")).toEqual([
		`/predictions/${league}/${open.id}/new`,
		`/predictions-dashboard/${over.id}`,
	]);
	expect(links("pickem")).toEqual([
		`/pickem/${open.id}`,
		`/dashboard/${over.id}`,
	]);
	list.fantasyTeams = [FantasyTeam.create({ id: 77, tournamentId: over.id })];
	expect(links("user_created")[1]).toBe(`/dashboard/${over.id}/77/12`);
	// Operators enter nothing.
	list.userRole = "admin";
	expect(links("user_created")[0]).toBe(`/dashboard/${open.id}`);
	// In this category the address stays the same: the admin has no team there and the tournament
	// still takes entries, so he may look at the rows.
	expect(links("pickem")[0]).toBe(`/pickem/${open.id}`);
});

test("a list that has become shorter goes to its last page, where people keep what they choose", async () => {
	const [other, cheap, dear] = [5, 5, 10].map((buyIn) =>
		tournament({ buyIn }),
	) as [Tournament, Tournament, Tournament];
	let total = 61;
	// Pages count from 0 and hold 30 groups: with a total of 61, page 2 begins at 60 and has
	// content; with 32 it is empty, and page 1, beginning at 30, is the last.
	answer = ({ searchParams }) => {
		const isOnPage = Number(searchParams.get("page")) * 30 < total;
		const groups = isOnPage ? [[other], [cheap, dear]] : [];
		return { ...grouped(...groups), total };
	};
	const list = await placeList(`page="2"`);
	expect(all(list, "kv-row")).toHaveLength(2);
	const reload = async () => {
		emitter.emit("socket:reload");
		await vi.waitFor(() => expect(list.state).toBe("loaded"));
		await frames(3);
	};
	total = 32;
	await reload();
	expect([list.page, all(list, "kv-row").length]).toEqual([1, 2]);

	all(list, "kv-chip")[2]?.click();
	const count = asked.length;
	await reload();
	// The page exists this time, so one request is enough. It repeats the question answered last,
	// which is why the choice is kept.
	expect(asked.length).toBe(count + 1);
	expect(list.selectedItem).toBe(dear);
});

test("another status begins at the first page, and a failed load can be repeated", async () => {
	const [first, second] = [tournament(), tournament()];
	answer = () => ({ ...grouped([first], [second]), total: 62 });
	const list = await placeList(`page="2"`);
	const heard = vi.fn();
	list.addEventListener("filtersChanged", heard);
	expect(asked.at(-1)?.search).toContain("page=2");

	const select = all(
		list,
		"kv-tournament-filter-statuses",
	)[0] as HTMLElementTagNameMap["kv-tournament-filter-statuses"];
	answer = () => Promise.reject(new TypeError("no connection"));
	const report = vi.spyOn(console, "error").mockImplementation(() => {});
	select.choose("closed");
	await vi.waitFor(() => expect(all(list, ".failure")).toHaveLength(1));
	report.mockRestore();
	// The event goes out before the load begins, so it has come although the load failed. The one
	// chosen group stands for two statuses.
	expect(heard.mock.lastCall?.[0]).toMatchObject({
		statuses: ["closed", "cancelled"],
		selectStatus: ["closed"],
	});
	expect(asked.at(-1)?.searchParams.getAll("statuses[]")).toEqual([
		"closed",
		"cancelled",
	]);
	expect(asked.at(-1)?.search).toContain("page=0");

	answer = () => grouped([second]);
	all(list, ".failure kv-button")[0]?.click();
	await vi.waitFor(() => expect(all(list, "kv-row")).toHaveLength(1));

	// The page's echo keeps the choice; another status takes its place.
	const count = asked.length;
	// `statusChange` finds the name of the group chosen before and resets nothing, so the question
	// equals the one asked last and nothing is loaded.
	list.status = "closed";
	await frames();
	expect(asked).toHaveLength(count);
	// With the row of `second` these make 20, more than are drawn at once. From 10 the limit rises
	// by 3 whenever the browser is idle, to 13, 16, 19 and 22, hence the waiting.
	const more = [...Array(19).keys()].map(() => [tournament()]);
	answer = () => grouped([second], ...more);
	list.season = undefined;
	await vi.waitFor(() => expect(all(list, "kv-row")).toHaveLength(20));
	answer = () => grouped();
	list.status = "running";
	await vi.waitFor(() =>
		expect(texts(list, ".empty")).toEqual([tournaments.no_tournaments]),
	);
	expect(asked.at(-1)?.searchParams.getAll("statuses[]")).toEqual([
		"in_progress",
		"pending_confirmation",
	]);
	expect(list.selectedItem).toBeUndefined();
});

test("the latest choice wins, and slow answers are announced", async () => {
	const [slow, quick] = [
		tournament({ name: "Slow" }),
		tournament({ name: "Quick" }),
	];
	answer = () => grouped([tournament({ name: "Before" })]);
	const list = await placeList();
	let resolve = (_answer: object) => {};
	answer = ({ searchParams }) =>
		searchParams.get("sport") === "golf"
			? new Promise((settle) => {
					resolve = settle;
				})
			: grouped([quick]);
	list.sport = "golf";
	await vi.waitFor(() => expect(all(list, "kv-loader")).toHaveLength(1));
	expect(texts(list, ".headline")).toEqual(["Before"]);
	list.sport = "hockey";
	await vi.waitFor(() => expect(texts(list, ".headline")).toEqual(["Quick"]));
	// Golf is answered only after hockey. A load that has been overtaken brings no page, so its
	// rows are dropped; the frames give a wrong redraw time to appear.
	resolve(grouped([slow]));
	await frames(3);
	expect(texts(list, ".headline")).toEqual(["Quick"]);
	expect(all(list, "kv-loader")).toHaveLength(0);
});

test("small tables come by time, with the full ones on demand", async () => {
	answer = () => ({ tournaments: [] });
	const list = await placeList(`status="closed"`);
	const query = () => Object.fromEntries(asked.at(-1)?.searchParams ?? []);
	list.tab = "draft_and_go";
	await vi.waitFor(() =>
		expect(query()).toMatchObject({
			order: "sortable_time",
			descending: "true",
		}),
	);
	list.toggleShowFull();
	await vi.waitFor(() => expect(query()).toMatchObject({ show_full: "true" }));
	// Once a status has been chosen by hand, the query no longer carries an order.
	list.statusChanged(["closed"]);
	await vi.waitFor(() => expect(query()).not.toHaveProperty("order"));
});
