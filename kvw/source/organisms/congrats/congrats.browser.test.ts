/*
 * Runs the kv-congrats screen in a browser, with the loading of team, tournament, user and books
 * replaced by prepared answers. entered creates the records of an entry and sets what the team and
 * the books answer, placeScreen puts the element on the page, and show also waits until players
 * are drawn. So entered has to be called before the screen is placed. The spies and the id counter
 * are shared by the tests.
 */
import "../../lib/model/testing";
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import confirms from "../../../../sandbox/texts/en/confirms.json";
import quiz_creation from "../../../../sandbox/texts/en/quiz_creation.json";
import type { Answer } from "../../lib/model";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { lineUp } from "../../lib/testing/line-up";
import { Assertion } from "../../models/assertion";
import { Bet, BetSlip, Book, Odds } from "../../models/betting";
import { FantasyTeam } from "../../models/fantasy-team";
import { Tournament } from "../../models/tournament";
import { User } from "../../models/user";
import type { Congrats } from "./congrats";
import "./congrats";

/**
 * The spy sits on the prototype, so it also catches teams that are created later.
 */
const loadTeam = vi.spyOn(FantasyTeam.prototype, "load");
const loadBooks = vi.spyOn(Book, "load");

beforeAll(() => useTexts({ confirms, quiz_creation }));
beforeEach(() => {
	// This forgets the calls but keeps the answers, so what an earlier entered has set stays until
	// the next one replaces it.
	vi.clearAllMocks();
	vi.spyOn(Tournament.prototype, "load").mockResolvedValue({} as Answer);
	// The screen compares the team's user with this very object, so an entry counts as one's own
	// just when it belongs to me.
	vi.spyOn(User, "load").mockResolvedValue({ user: me } as Answer);
});

const me = User.create({ id: 3 });
const other = User.create({ id: 4 });

/**
 * It counts on through the tests, so the records numbered from it never share an id.
 */
let ids = 120_000;

/** An entry with two books about its first match, one of them about its first player. */
function entered() {
	const gameweek = lineUp("football");
	const { fantasyPlayerCollection, fantasyPlayers = [], tournament } = gameweek;
	const [player] = fantasyPlayers;
	FantasyTeam.create({ id: gameweek.fantasyTeamId, userId: me.id });
	const [match] = gameweek.realMatches;
	// The first of the odds is about the first player and the second names none. So odds[0] ends
	// up beside the player in the line-up and odds[1] in the sportsbook.
	const odds = [{ realPlayerId: player?.realPlayerId }, {}].map((about) => {
		const book = Book.create({ id: ids++ });
		const assertion = { id: ids++, realMatchId: match?.id, ...about };
		const assertionId = Assertion.create(assertion).id;
		return Odds.create({ id: ids++, bookId: book.id, assertionId, odds: 2 });
	});
	// The memberships arrive in reverse, as the screen sorts them by positionIndex itself.
	loadTeam.mockResolvedValue({
		gameweek,
		fantasyPlayerCollection,
		matchCollection: tournament?.matchCollection,
		realTeamMemberships: fantasyPlayers
			.map(({ realTeamMembership }) => realTeamMembership)
			.reverse(),
	} as Answer);
	const books = odds.map(({ book }) => book);
	loadBooks.mockResolvedValue({ books, odds } as Answer);
	return { gameweek, odds, player };
}

const placeScreen = ({ gameweek }: ReturnType<typeof entered>) => {
	const { fantasyTeam, tournament } = gameweek;
	return place<Congrats>(
		`<kv-congrats team="${fantasyTeam?.id}" tournament="${tournament?.id}" round="2"></kv-congrats>`,
	);
};

const show = async (entry: ReturnType<typeof entered>) => {
	const screen = await placeScreen(entry);
	// The entry loads in several asynchronous steps, so players are polled for rather than awaited
	// by a number of frames.
	await expect.poll(() => all(screen, ".player")).not.toHaveLength(0);
	return screen;
};

const all = ({ shadowRoot }: Element, selector: string) => [
	...(shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
];

/** Which of the tabs' contents can be seen. */
const shown = (screen: Congrats) =>
	all(screen, ".line-up, kv-moxley-suggestions, .sportsbook")
		.filter((part) => part.checkVisibility())
		.map(({ className, localName }) => className || localName);

// Without a message the load succeeds but the owner is another user. The second message is a key
// that the screen counts as unknown, and "oops" is not, so it ends in the general failure with its
// own text.
test.each([
	["somebody else's", undefined, "You have no such team.To your teams"],
	[
		"no team's",
		"fantasy_team.not_found",
		"You have no such team.To your teams",
	],
	["a lost", "oops", "The team could not be loaded"],
])("nobody is congratulated on %s entry", async (_, message, text) => {
	const entry = entered();
	// entered has already made me the owner and the load succeed, so one of the two is overridden
	// here.
	if (message) loadTeam.mockRejectedValue(new Error(message));
	else
		FantasyTeam.create({ id: entry.gameweek.fantasyTeamId, userId: other.id });
	const screen = await placeScreen(entry);
	await expect
		.poll(() => all(screen, ".failure")[0]?.textContent)
		.toContain(text);
	expect(all(screen, ".done, .player")).toEqual([]);
});

test("an entry that follows another never shows its players", async () => {
	const screen = await show(entered());
	const next = entered();
	let answer = (_: Answer) => {};
	// The executor runs at once, so answer is the real resolve by the time the team changes. Until
	// it is called the screen stays between two entries, which is the state to be looked at.
	loadTeam.mockReturnValue(
		new Promise((resolve) => {
			answer = resolve;
		}),
	);
	screen.team = next.gameweek.fantasyTeam;
	await frames();
	expect(all(screen, ".player")).toEqual([]);
	answer({} as Answer);
});

test("what is picked anywhere lies in one slip, which opens above the page", async () => {
	// Tabs appear on a device up to 768 pixels wide, so at 700 one part shows at a time.
	await page.viewport(700, 900);
	const entry = entered();
	const screen = await show(entry);
	// The other players are non_captain, for which the screen gives no label.
	expect(all(screen, ".captaincy").map((one) => one.textContent)).toEqual([
		"Captain",
	]);
	expect(all(screen, "kv-tab").map((one) => one.textContent)).toEqual(
		Object.values(confirms.tabs),
	);
	// The label and the number are joined in textContent: one player has books, and he has one.
	expect(all(screen, ".count").map((one) => one.textContent)).toEqual([
		"Bets1",
	]);
	const [books] = all(screen, ".line-up kv-books");
	expect(Reflect.get(books ?? {}, "books")).toEqual([entry.odds[0]?.book]);
	expect(shown(screen)).toEqual(["line-up"]);
	const suggested = all(screen, "kv-moxley-suggestions");
	expect(suggested).toHaveLength(1);

	const slip = BetSlip.create({ id: ids++ });
	// The panel is drawn for a slip that has bets, so an empty one would not do.
	Bet.create({ id: ids++, betSlip: slip, odds: entry.odds[0] });
	// The order counts: slipChanged hands the slip to the screen, and slip:changed then asks for
	// it to be opened, which needs the panel to be drawn.
	for (const name of ["slipChanged", "slip:changed"])
		books?.dispatchEvent(Object.assign(new Event(name), { slip }));
	await frames(3);
	const panel = () => screen.shadowRoot?.querySelector("kv-bet-slip");
	expect(panel()?.open).toBe(true);
	expect(document.body.style.position).toBe("fixed");
	panel()?.toggle();
	await frames();
	expect(document.body.style.position).toBe("");

	// The third tab is the sportsbook.
	all(screen, "kv-tab")[2]?.click();
	await frames();
	expect(shown(screen)).toEqual(["sportsbook"]);
	// Their stakes may have been changed.
	expect(all(screen, "kv-moxley-suggestions")).toEqual(suggested);
	const [market] = all(screen, ".sportsbook kv-books");
	expect(Reflect.get(market ?? {}, "books")).toEqual([entry.odds[1]?.book]);
	expect(Reflect.get(market ?? {}, "slip")).toBe(slip);

	// A slip of null is stored as undefined, and the panel goes with it.
	panel()?.dispatchEvent(
		Object.assign(new Event("slipChanged"), { slip: null }),
	);
	await frames();
	expect(panel()).toBeNull();
	await expectAccessible(screen);
});

// Five numbers show, starting at the current page unless the end is near. With 10 matches, page 3
// gives slice(3, 8), and page 9 is held back to slice(5, 10). With 3 matches the start is held at
// 0 and slice(0, 5) returns all three.
test.each([
	[10, 3, [3, 4, 5, 6, 7]],
	[10, 9, [5, 6, 7, 8, 9]],
	[3, 1, [0, 1, 2]],
])("of %i matches, page %i stands among %j", async (count, page, numbers) => {
	const screen = await place<Congrats>("<kv-congrats></kv-congrats>");
	screen.sbPage = page;
	expect(screen.sportBookPages(Array(count).fill({}))).toEqual(numbers);
	// The current page is passed as the last one, so the step forward is clamped back to it.
	screen.nextSportbookPage(page);
	expect(screen.sbPage).toBe(page);
});
