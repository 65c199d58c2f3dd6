/*
 * Runs the participants list in a browser, with `Tournament.load` replaced by answers made here
 * and the live socket by a fake one. `page` builds an answer, `show` places the list with it, and
 * the tests then send live news, type, press keys or change the tournament. They look at the names
 * drawn and at the queries sent. Most of them turn on when a change can be applied in place and
 * when the page has to be asked for again.
 */
import {
	beforeAll,
	beforeEach,
	expect,
	onTestFinished,
	test,
	vi,
} from "vitest";
import participants from "../../../../sandbox/texts/en/participants.json";
import type { Answer } from "../../lib/model";
import { frames, place, typeAtOnce, useTexts } from "../../lib/testing";
import { socket } from "../../lib/testing/socket";
import { tournament } from "../../lib/testing/tournament";
import { FantasyTeam } from "../../models/fantasy-team";
import { Gameweek } from "../../models/gameweek";
import { Tournament } from "../../models/tournament";
import { User } from "../../models/user";
import { config } from "../../services/config";
import emitter from "../../services/emitter";
import type { Participants } from "./participants";
import "./participants";

// Vitest lifts this above the imports, so the list already connects to the fake socket when it is
// loaded.
vi.mock("socket.io-client", () => import("../../lib/testing/socket"));

vi.spyOn(User, "load").mockResolvedValue({});
/**
 * The spy sits on the prototype, so it catches the loads of every tournament, both the page of
 * entries and the user's own ones.
 */
const load = vi.spyOn(Tournament.prototype, "load");

beforeAll(() => useTexts({ participants }));
beforeEach(() => load.mockReset());

/**
 * Runs on through all tests, so none reuses another's ids. The order matters as well: of two
 * entries that come to share a place, the lower id stands first.
 */
let ids = 1;

/** The answer with a page of entries, best first, each of them in the round 12. */
function page(record: Tournament, total: number, size = total): Answer {
	// A `size` below `total` makes one page of a longer list, such as 20 of 45.
	const fantasyTeams = Array.from({ length: size }, (_, index) =>
		FantasyTeam.create({
			id: ids++,
			tournamentId: record.id,
			name: `Team ${index + 1}`,
			rank: index + 1,
			score: 100 - index,
		}),
	);
	const gameweeks = fantasyTeams.map(({ id: fantasyTeamId }) =>
		Gameweek.create({
			id: ids++,
			fantasyTeamId,
			tournamentId: record.id,
			gameweek: 12,
		}),
	);
	return { fantasyTeams, gameweeks, total } as Answer;
}

/**
 * Each load gets this same answer until a test sets another one. The frames give the list time to
 * load and draw.
 */
async function show(answer: Answer, { id }: Tournament, looks = "") {
	load.mockResolvedValue(answer);
	const list = await place<Participants>(
		`<kv-participants tournament="${id}" ${looks}></kv-participants>`,
	);
	await frames(3);
	return list;
}

const running = { status: "in_progress", fantasyTeamsCount: 45 };

const all = (list: Element, selector: string) => [
	...(list.shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
];
const names = (list: Element) =>
	all(list, ".row:not(.head) button").map((name) => name.textContent);
const heading = (list: Element) => all(list, ".tools .heading")[0]?.textContent;

/** The queries of the page of entries since the last look. */
const queries = () =>
	load.mock.calls.splice(0).map(([query]) => JSON.parse(JSON.stringify(query)));

test("a search and a page ask once, when the user pauses", async () => {
	// Only the timeouts are faked: animation frames and promises go on by themselves, while
	// delayed queries wait for `pause`.
	vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
	onTestFinished(() => void vi.useRealTimers());
	const pause = () => vi.advanceTimersByTime(300);
	const record = tournament(running);
	const list = await show(page(record, 45, 20), record);
	expect(heading(list)).toBe("Teams 45");
	pause();
	const first = { limit: 20, round: 12 };
	// Reading the queries also clears them, so each later look sees just what was asked since.
	expect(queries()[0]).toEqual({ ...first, $reload: true });

	load.mockResolvedValue(page(record, 3));
	const field = all(list, "input")[0] as HTMLInputElement;
	for (const text of ["a", "an", "ann"]) {
		typeAtOnce(field, text);
		await frames();
	}
	expect(queries()).toEqual([]);
	pause();
	// Three texts typed within one pause make a single query, with the last of them.
	expect(queries()).toEqual([{ ...first, search: "ann", $reload: false }]);
	await frames(3);
	// The search finds 3, and the 45 is the tournament's own count.
	expect(heading(list)).toBe("Teams 3/45");

	list.search = "";
	await frames();
	// Both changes fall into the same pause, so one query covers them: page 2, with no search
	// left.
	list.page = 2;
	await frames();
	pause();
	expect(queries()).toEqual([{ ...first, page: 2, $reload: false }]);
});

test("a coming round has everybody in it, by total points after a tournament with stages", async () => {
	const stages = { details: { stages: { 12: 9 } } };
	const first = tournament({ ...running, ...stages }, { rounds: [12, 13] });
	const list = await show(page(first, 2), first, `gameweek="13"`);
	// An order the next tournament can't have, as it has no stages; the list has to go back to the
	// total points there.
	list.setOrder("stage_score");

	const second = tournament(running);
	const answer = page(second, 3);
	// Only Team 2 keeps a row in the round, yet all three must show with their ranks.
	answer.gameweeks = answer.gameweeks?.slice(1, 2);
	load.mockResolvedValue(answer);
	list.tournament = second;
	await expect
		.poll(() => names(list).slice(-3))
		.toEqual(["Team 1", "Team 2", "Team 3"]);
	const ranks = all(list, ".rank").map(({ textContent }) => textContent);
	expect(ranks.slice(-3)).toEqual(["1st", "2nd", "3rd"]);
});

test("the entries of another tournament never show, however late they come", async () => {
	const [first, second] = [tournament(running), tournament(running)];
	const list = await show(page(first, 2), first);
	expect(names(list)).toHaveLength(2);
	let arrive = (_late: Answer) => {};
	// Holds back the answer to the reload below, so that it can arrive after the tournament has
	// changed.
	load.mockReturnValueOnce(
		new Promise((resolve) => {
			arrive = resolve;
		}),
	);
	emitter.emit("socket:reload");

	load.mockResolvedValue(page(second, 1));
	list.tournament = second;
	await frames();
	arrive(page(first, 3));
	await frames(3);
	// The late answer had three entries, and none may show. The single one of the second
	// tournament follows.
	expect(names(list)).toEqual([]);
	await vi.waitFor(() => expect(names(list)).toHaveLength(1));
});

test("a live score changes its own row and no other", async () => {
	vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
	onTestFinished(() => void vi.useRealTimers());
	const record = tournament(running);
	const answer = page(record, 20);
	const list = await show(answer, record);
	const changed = new Set<Element | null | undefined>();
	// A changed text node has no `closest`, so the search starts at its parent. A change outside
	// the rows, or to a row's own attributes, adds something other than the row and fails the
	// test, too.
	const watch = new MutationObserver((changes) => {
		for (const { target } of changes)
			changed.add(target.parentElement?.closest(".row"));
	});
	watch.observe(list.shadowRoot as ShadowRoot, {
		attributes: true,
		characterData: true,
		childList: true,
		subtree: true,
	});
	const calls = load.mock.calls.length;
	const { id } = answer.fantasyTeams?.[4] ?? {};
	// Only the score comes, not a rank, so the entry stays fifth although nobody has more points.
	socket.receive("fantasy:live", { fantasyTeams: [{ id, score: 250 }] });
	// Disconnecting drops changes not yet delivered, so they need this time to reach the observer.
	await frames();
	watch.disconnect();
	const row = all(list, ".row:not(.head)")[4];
	expect(row?.querySelector("[data-column=totalPoints]")?.textContent).toBe(
		"125",
	);
	expect([...changed]).toEqual([row]);
	expect(load).toHaveBeenCalledTimes(calls);
});

test("the page follows the ranks, and asks once who has come onto it", async () => {
	vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
	onTestFinished(() => void vi.useRealTimers());
	const record = tournament(running);
	const answer = page(record, 45, 20);
	const ids = answer.fantasyTeams?.map(({ id }) => id) ?? [];
	const list = await show(answer, record);
	const calls = load.mock.calls.length;
	const rank = (ranks: Record<number, number>) =>
		socket.receive("fantasy:live", {
			fantasyTeams: Object.entries(ranks).map(([index, rank]) => ({
				id: ids[Number(index)],
				rank,
			})),
		});
	// Keys are places in the first answer, values the new ranks: the first two entries swap. The
	// page still holds ranks 1 to 20, so nothing needs to be asked.
	rank({ 0: 2, 1: 1 });
	await frames();
	expect(names(list).slice(0, 3)).toEqual(["Team 2", "Team 1", "Team 3"]);
	// As a reload shows those who share a place.
	rank({ 0: 1 });
	await frames();
	// Both have rank 1 now, and Team 1 has the lower id.
	expect(names(list).slice(0, 3)).toEqual(["Team 1", "Team 2", "Team 3"]);
	expect(load).toHaveBeenCalledTimes(calls);

	// With Team 5 behind all others, Team 6 stands fifth with rank 6. That gap means somebody from
	// the next page belongs here, so the page is asked for again.
	rank({ 4: 21 });
	await frames();
	expect(names(list).at(-1)).toBe("Team 5");
	expect(load.mock.calls[calls]?.[0]).toMatchObject({ $reload: true });
});

test("the user's own entries that can't be loaded are missed aloud, and come with another try", async () => {
	// A token whose middle part names user 5 makes the list ask for the user's own entries. It is
	// removed afterwards, as the tests share the config.
	config.token = `.${btoa(JSON.stringify({ id: 5 }))}.`;
	onTestFinished(() => void delete config.token);
	const record = tournament(running);
	const answer = page(record, 2);
	// An answer without any entries counts as a failure for the user's own list, while the general
	// one loads as usual. The mock reads this variable at each call, so setting it later is enough
	// for the second try.
	let own: Answer = {};
	load.mockImplementation(async (action) => (action === "@me" ? own : answer));
	const list = await place<Participants>(
		`<kv-participants tournament="${record.id}" gameweek="12"></kv-participants>`,
	);
	const failures = () => all(list, ".failure").map((it) => it.textContent);
	await expect.poll(failures).toEqual([expect.stringContaining("Your teams")]);
	expect(all(list, ".my-teams")).toEqual([]);
	own = answer;
	all(list, ".failure kv-button")[0]?.click();
	await expect.poll(() => all(list, ".my-teams")).toHaveLength(2);
	expect(failures()).toEqual([]);
});

test("who came to share a place while the answer was on its way stands as on the server", async () => {
	const record = tournament(running);
	const answer = page(record, 3);
	const [first, second] = answer.fantasyTeams ?? [];
	// The answer now runs Team 3, 2, 1, so the expected order can't simply be taken from it.
	answer.fantasyTeams?.reverse();
	// The news arrives during the request and puts Team 2 level with Team 1. Going by the answer's
	// order would leave Team 2 ahead; the lower id has to decide.
	load.mockImplementation(async () => {
		socket.receive("fantasy:live", {
			fantasyTeams: [first, second].map((team) => ({ id: team?.id, rank: 1 })),
		});
		return answer;
	});
	const list = await place<Participants>(
		`<kv-participants tournament="${record.id}"></kv-participants>`,
	);
	await expect.poll(() => names(list)).toEqual(["Team 1", "Team 2", "Team 3"]);
});

test("who comes to share the page's last place may have others before him on the next one", async () => {
	const record = tournament(running);
	const answer = page(record, 45, 20);
	await show(answer, record);
	const calls = load.mock.calls.length;
	const last = answer.fantasyTeams?.at(-1);
	// Rank 19 still fits the twentieth row, so the ranks alone show no gap. But the last place is
	// now shared, and others with rank 19 may stand on the next page.
	socket.receive("fantasy:live", {
		fantasyTeams: [{ id: last?.id, rank: 19 }],
	});
	await frames();
	expect(load.mock.calls[calls]?.[0]).toMatchObject({ $reload: true });
});

test("who comes to share the last place from another page is asked for if he stands before others", async () => {
	const record = tournament(running);
	// Taken before the page is made, so this id is lower than all those on it.
	const first = ids++;
	await show(page(record, 45, 20), record);
	const calls = load.mock.calls.length;
	const news = (id: number) =>
		socket.receive("fantasy:live", { fantasyTeams: [{ id, rank: 20 }] });
	// A higher id stands behind the page's last entry, so the page stays as it is. The lower one
	// below would stand before that entry and belongs on the page.
	news(ids++);
	expect(load).toHaveBeenCalledTimes(calls);
	news(first);
	expect(load.mock.calls[calls]?.[0]).toMatchObject({ $reload: true });
});

test("a full page takes no more entries, and its pager counts them", async () => {
	const record = tournament({ ...running, type: "prediction" });
	// Without gameweeks in the answer the entries themselves are the rows. 19 of them leave room
	// for one more.
	const { fantasyTeams } = page(record, 19);
	const list = await show({ fantasyTeams, total: 19 } as Answer, record);
	const news = ["First", "Second"].map((name) => ({
		fantasyTeam: { id: ids++, tournamentId: record.id, name },
		tournament: { id: record.id },
	}));
	// After a break of the connection the server repeats itself.
	for (const entry of [...news, ...news])
		socket.receive("fantasy:participate", entry);
	await frames();
	expect(names(list).slice(18)).toEqual(["Team 19", "First"]);
	// "Second" finds no room but is counted, and the repeated news isn't: 19 + 2 = 21.
	expect(list.total).toBe(21);
});

test("entries come and go live, until the user has chosen one", async () => {
	const record = tournament({ ...running, type: "prediction" });
	const { fantasyTeams, total } = page(record, 2);
	const list = await show({ fantasyTeams, total } as Answer, record);
	const enter = (tournamentId: number) => {
		const fantasyTeam = { id: ids++, tournamentId, name: "Late" };
		socket.receive("fantasy:participate", {
			fantasyTeam,
			tournament: { id: tournamentId },
		});
		return fantasyTeam.id;
	};
	const id = enter(record.id);
	// An entry into another tournament must leave this list alone.
	enter(tournament().id);
	await frames();
	expect(names(list)).toEqual(["Team 1", "Team 2", "Late"]);
	socket.receive("fantasy:disqualified", { fantasyTeam: { id } });
	await frames();
	expect(names(list)).toEqual(["Team 1", "Team 2"]);

	const chosen: unknown[] = [];
	list.addEventListener("select:team", (event) =>
		chosen.push(Reflect.get(event, "team")),
	);
	// From this choice on the list stands still: neither a reload nor a new entry may move it
	// under the user.
	all(list, ".row button")[1]?.click();
	expect(chosen).toEqual([fantasyTeams?.[1]]);
	load.mockClear();
	emitter.emit("socket:reload");
	expect(load).not.toHaveBeenCalled();
	enter(record.id);
	await frames();
	expect(names(list)).toEqual(["Team 1", "Team 2"]);
	// The head is row 0, so this is the second entry, the one chosen above.
	expect(all(list, ".row")[2]?.className).toContain("active");
});

test("keys go through the entries by rank, round and round", async () => {
	const record = tournament(running);
	const answer = page(record, 3);
	// The rounds come in reverse, so the keys must follow the ranks and not the answer.
	answer.gameweeks?.reverse();
	const list = await show(answer, record);
	const press = (key: string) => {
		dispatchEvent(new KeyboardEvent("keydown", { key }));
		return list.team?.rank;
	};
	// With nobody chosen "j" starts at the first; "k" then goes back from there round to the last,
	// and "j" comes round to the first again.
	expect([press("j"), press("k"), press("j"), press("j")]).toEqual([
		1, 3, 1, 2,
	]);
	list.team = undefined;
	// With nobody chosen "k" starts from the end.
	expect(press("k")).toBe(3);
});

test("a failed load says so and can be tried again", async () => {
	const record = tournament(running);
	load.mockRejectedValue(new Error("no"));
	const list = await place<Participants>(
		`<kv-participants tournament="${record.id}"></kv-participants>`,
	);
	await vi.waitFor(() => expect(all(list, ".failure")).toHaveLength(1));
	load.mockResolvedValue(page(record, 1));
	all(list, ".failure kv-button")[0]?.click();
	await vi.waitFor(() => expect(names(list)).toEqual(["Team 1"]));
	expect(all(list, ".failure")).toHaveLength(0);
	// An answer with no entries is not a failure: the list says that it is empty, even though it
	// had a row before.
	load.mockResolvedValue({ fantasyTeams: [], gameweeks: [] });
	emitter.emit("socket:reload");
	await vi.waitFor(() => expect(all(list, ".empty")).toHaveLength(1));
});
