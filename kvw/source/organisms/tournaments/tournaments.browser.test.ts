/*
 * Runs the real lobby in a browser, with the models' loads replaced by spies, and checks what it
 * shows, what it tells its host and where it leads. Most tests go through `placeLobby`, which sets
 * the answers for a role before the element is attached. Those that need failing loads place the
 * element themselves. The spies and `config` are shared by all tests, so an answer set in one
 * stays until another replaces it.
 */
import { afterEach, beforeAll, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import tournaments from "../../../../sandbox/texts/en/tournaments.json";
import "../../../../client/navigation";
import type { Answer } from "../../lib/model";
import { frames, place, useTexts } from "../../lib/testing";
import { tournament } from "../../lib/testing/tournament";
import { Banner } from "../../models/banner";
import { MatchCollection } from "../../models/match-collection";
import { Season } from "../../models/season";
import { Tournament } from "../../models/tournament";
import { User } from "../../models/user";
import { WhiteLabel } from "../../models/white-label";
import { config } from "../../services/config";
import type { Tournaments } from "./tournaments";
import "./tournaments";

const loadUser = vi.spyOn(User, "load");
const loadTournaments = vi.spyOn(Tournament, "load");
// This is the load of a single tournament, apart from the static one above that brings the counts.
vi.spyOn(Tournament.prototype, "load").mockResolvedValue({});
vi.spyOn(MatchCollection, "load").mockResolvedValue({ official: [] } as Answer);
vi.spyOn(Banner, "load").mockResolvedValue({});

beforeAll(() => useTexts({ tournaments }));
// The groups sit in the shared `config`; left there, they would turn `hockey` into `winter_games`
// in the tests that follow.
afterEach(() => {
	config.groupedSports = undefined;
});

/**
 * The 0 for hockey's `user_created` is what makes a category give way, and the two `admin_created`
 * numbers, 1 and 2, add up to the group's 3.
 */
const counts = {
	tournamentSports: { football: 3, hockey: 2 },
	tournamentTabs: {
		football: { admin_created: 1, user_created: 2 },
		hockey: { admin_created: 2, user_created: 0 },
	},
};

const features = {
	predictionGames: { enabled: true },
	pickemGames: { enabled: true },
};

/**
 * `looks` is put into the tag as it is, so attributes are there from the start. The answers must
 * be set first, because the lobby begins to load as soon as it is attached.
 */
async function placeLobby(role = "user", looks = ""): Promise<Tournaments> {
	loadUser.mockResolvedValue({
		user: User.create({ role }),
		whiteLabel: WhiteLabel.create({ defaults: { features } }),
	} as Answer);
	loadTournaments.mockResolvedValue(counts as Answer);
	const lobby = await place<Tournaments>(
		`<kv-tournaments ${looks}></kv-tournaments>`,
	);
	await frames(4);
	return lobby;
}

const all = (lobby: Element, selector: string) => [
	...(lobby.shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
];
/**
 * The usual buttons are in the tree twice; only those that take up room count as shown.
 */
const buttons = (lobby: Element) =>
	all(lobby, ".create kv-button")
		.filter((button) => button.clientWidth > 0)
		.map((button) => button.textContent);

test.each([
	// role, whether the category gives way to one that has games
	["user", "admin_created"],
	["tester", "user_created"],
	["admin", "user_created"],
])("a sport without games in the category: %s", async (role, tab) => {
	const lobby = await placeLobby(role, `tab="user_created" season="7"`);
	// Hockey has no `user_created` games, so a player is moved to `admin_created`, and `setTab`
	// puts the league back to all, id -1. Testers and admins keep both their category and season
	// 7.
	lobby.setSport("hockey");
	expect([lobby.sport, lobby.tab]).toEqual(["hockey", tab]);
	expect(lobby.season?.id).toBe(tab === "user_created" ? 7 : -1);
});

test.each([
	["user", ["New tournament", "Challenge a friend"]],
	[
		"tester",
		[
			"New tournament",
			"Challenge a friend",
			"New forecast game",
			"New pick'em",
			"New guess the score",
		],
	],
	[
		"admin",
		[
			"New tournament",
			"New draft",
			"New forecast game",
			"New pick'em",
			"New guess the score",
		],
	],
])("what a %s can create, on any screen", async (role, names) => {
	const lobby = await placeLobby(role);
	for (const width of [390, 600, 780, 820, 1280]) {
		await page.viewport(width, 800);
		// Comparing whole sorted lists also catches a button that shows in both places at once, as
		// its name would appear twice.
		expect(buttons(lobby).sort(), `${width} px`).toEqual(names.toSorted());
	}
});

test("tells its host of each choice, and forgets a status that the host replaces", async () => {
	const lobby = await placeLobby();
	const heard = vi.fn();
	lobby.addEventListener("stateChanged", heard);
	const state = () => heard.mock.lastCall?.[0];

	lobby.filter({ statuses: ["closed", "cancelled"], selectStatus: ["closed"] });
	expect(state()).toMatchObject({ select: ["closed"], tab: "admin_created" });
	expect(lobby.hasFiltered).toBe(true);
	// The host echoes the choice that the lobby has just announced. It matches `selectStatus`, so
	// the choice must survive.
	lobby.tournamentSelect = "closed";
	await frames();
	expect(state().select).toEqual(["closed"]);
	// This is no echo of `closed`, so the lobby drops both the statuses and the selection.
	lobby.tournamentSelect = "open";
	await frames();
	expect(state().select).toBeUndefined();
	expect(lobby.hasFiltered).toBe(false);

	// The page was led to an address that says nothing.
	lobby.removeAttribute("tab");
	lobby.removeAttribute("season");
	await frames();
	expect(state()).toMatchObject({ tab: "admin_created", season: { id: -1 } });
});

test("counts of a sport's group are summed up", async () => {
	config.groupedSports = { winter_games: ["hockey", "football", "curling"] };
	const lobby = await placeLobby("user", `sport="winter_games"`);
	// Football gives 1, hockey 2, and curling, which has no counts, adds nothing.
	expect(lobby.tabCount("adminCreated")).toBe(3);
	expect(lobby.customTotalLeagues).toBe("3");
	// No member has this category, yet a group's sum is 0 and not undefined.
	expect(lobby.tabCount("draftAndGo")).toBe(0);
});

test("a league brings its sport along, or the group that stands for it", async () => {
	const { seasons = [] } = tournament(
		{},
		{ leagues: ["Ice"], sport: "hockey" },
	);
	const looks = `sport="cricket" season="${seasons[0]?.id}"`;
	expect((await placeLobby("user", looks)).sport).toBe("hockey");
	config.groupedSports = { winter_games: ["biathlon", "hockey"] };
	expect((await placeLobby("user", looks)).sport).toBe("winter_games");

	let answer = (_answer: Answer) => {};
	vi.spyOn(Season, "load").mockReturnValueOnce(
		new Promise((resolve) => {
			answer = resolve as typeof answer;
		}),
	);
	const lobby = await placeLobby("user", `sport="cricket" season="8811"`);
	// Season 8811 has an id above 0 but no sport yet, so `hasSport` is false and the list is held
	// back.
	expect(all(lobby, "kv-tournament-list")).toEqual([]);
	// The league is made known before the load ends, since the lobby ignores the answer itself and
	// reads the sport from its season. The group set above then turns hockey into `winter_games`.
	Season.create({ id: 8811, leagueId: seasons[0]?.leagueId });
	answer({});
	await vi.waitFor(() => expect(lobby.sport).toBe("winter_games"));
	await frames(3);
	expect(all(lobby, "kv-tournament-list")).toHaveLength(1);
});

test("a preview leads to where the game is played", async () => {
	const lobby = await placeLobby();
	const navigate = vi.spyOn(config, "navigate").mockReturnValue();
	const ways = [
		"participate:tournament",
		"show:tournament",
		"edit:tournament",
	] as const;
	const addresses = async (type: string) => {
		const one = tournament({ id: 4, type }, { leagues: ["Cup of Links"] });
		for (const way of ways) {
			// Each way needs a preview of its own, because following one closes the dialog.
			lobby.preview(one);
			const preview = document.querySelector("kv-tournament-preview");
			await expect.poll(() => preview?.shadowRoot).toBeTruthy();
			preview?.emit(way, { tournament: one, token: undefined });
			// Were the old dialog still there, the next round's `querySelector` could find its
			// preview instead of the new one.
			await vi.waitFor(() =>
				expect(document.querySelector("kv-modal")).toBeNull(),
			);
		}
		const id = `${one.seasons?.[0]?.id}`;
		// `splice` also empties the record, so the next type starts without the addresses of this
		// one.
		return navigate.mock.calls
			.splice(0)
			.map(([address]) => address.replace(id, "season"));
	};
	expect(await addresses("fantasy")).toEqual([
		"/participate/4/new/e30=",
		"/dashboard/4",
		"/edit-tournament/4",
	]);
	expect(await addresses("prediction")).toEqual([
		"/predictions/season/4/new",
		"/predictions-dashboard/4",
		"/edit-tournament/4",
	]);
	expect((await addresses("pickem")).slice(0, 2)).toEqual([
		"/pickem/4",
		"/dashboard/4",
	]);
});

test("without counts the lobby still shows its games", async () => {
	const report = vi.spyOn(console, "error").mockImplementation(() => {});
	loadUser.mockRejectedValue({ error: "server.failed" });
	loadTournaments.mockRejectedValue({ error: "server.failed" });
	const one = tournament({ name: "Still here" });
	// Only one answer holds a game, so later tests get the empty list again.
	vi.mocked(MatchCollection.load).mockResolvedValueOnce({
		official: [[one.id]],
	} as Answer);
	const lobby = await place<Tournaments>("<kv-tournaments></kv-tournaments>");
	await vi.waitFor(() => expect(lobby.selectTournament).toBe(one));
	expect(buttons(lobby)).toEqual(["New tournament", "Challenge a friend"]);
	expect(all(lobby, "kv-tab kv-bubble")).toEqual([]);

	loadTournaments.mockResolvedValue(counts as Answer);
	// A table that has loaded makes `takeTable` ask again for what is incomplete. The user still
	// fails here, which must not keep the counts back.
	lobby.shadowRoot?.querySelector("kv-tournament-list")?.emit("load");
	await vi.waitFor(() =>
		expect(all(lobby, "kv-tab kv-bubble")).not.toEqual([]),
	);
	report.mockRestore();
});

test("counts that failed to load are asked for again", async () => {
	const report = vi.spyOn(console, "error").mockImplementation(() => {});
	// Only the timeouts are faked, so animation frames go on as usual.
	vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
	loadUser.mockResolvedValue({} as Answer);
	loadTournaments.mockRejectedValue(new TypeError("no connection"));
	const lobby = await place<Tournaments>("<kv-tournaments></kv-tournaments>");
	await frames(4);
	const count = loadTournaments.mock.calls.length;
	await vi.advanceTimersByTimeAsync(2000);
	// The first pause is 2000 ms. An exact number of calls would be brittle, as the table's own
	// `load` can ask again, too.
	expect(loadTournaments.mock.calls.length).toBeGreaterThan(count);
	loadTournaments.mockResolvedValue(counts as Answer);
	// The pause has doubled to 4000 ms after the second failure.
	await vi.advanceTimersByTimeAsync(4000);
	expect(lobby.tournamentSports).toEqual(counts.tournamentSports);
	vi.useRealTimers();
	report.mockRestore();
});
