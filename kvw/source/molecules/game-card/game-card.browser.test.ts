/*
 * Tests the game card in a real browser, with Tournament.load replaced by a spy so that the tests
 * decide what the server answers. Most go through placeCard, which prepares the user's teams, puts
 * a card on the page and waits until it is drawn; the facts are then read from its shadow root as
 * plain text. The spy, the texts and the counter for team ids are shared, and the spy is reset
 * before each test.
 */
import {
	beforeAll,
	beforeEach,
	expect,
	onTestFinished,
	test,
	vi,
} from "vitest";
import game_cards from "../../../../sandbox/texts/en/game_cards.json";
import tournament_progress from "../../../../sandbox/texts/en/tournament_progress.json";
import tournament_statuses from "../../../../sandbox/texts/en/tournament_statuses.json";
import "../../../../client/navigation";
import type { Answer } from "../../lib/model";
import { frames, place, useTexts } from "../../lib/testing";
import { tournament } from "../../lib/testing/tournament";
import { FantasyTeam } from "../../models/fantasy-team";
import { Tournament } from "../../models/tournament";
import { learnServerTime } from "../../services/network/server-time";
import type { GameCard } from "./game-card";
import "./game-card";

const HOUR = 3_600_000;

/**
 * Spying on the prototype catches the calls of tournaments that are created later, too.
 */
const load = vi.spyOn(Tournament.prototype, "load");
const currency = { amount: "{currency}{amount}" };

beforeAll(() =>
	useTexts({ currency, game_cards, tournament_progress, tournament_statuses }),
);
// The chain returns the spy, which is itself a function, and Vitest would run a function returned
// from this hook as a cleanup. The void prevents that.
beforeEach(() => void load.mockReset().mockResolvedValue({}));

/**
 * Counts on across the tests, so that teams of different tests don't share an id.
 */
let ids = 7000;
const team = (tournamentId: number, fields: object) =>
	FantasyTeam.create({ id: ids++, tournamentId, ...fields });

async function placeCard(one: Tournament, teams: object[] = []) {
	const fantasyTeams = teams.map((fields) => team(one.id, fields));
	load.mockImplementation((async (action?: unknown) =>
		action === "@me" ? { fantasyTeams } : {}) as never);
	const card = await place<GameCard>(
		`<kv-game-card tournament="${one.id}"></kv-game-card>`,
	);
	await frames(3);
	return card;
}

const find = (card: Element, selector: string) =>
	card.shadowRoot?.querySelector(selector);
/**
 * Title and value are joined without a space, so an entry fee reads "Entry€11".
 */
const facts = (card: Element) =>
	[...(card.shadowRoot?.querySelectorAll(".fact, .stage") ?? [])].map(
		({ textContent }) => textContent,
	);

test("what is called off says so, and counts down to nothing", async () => {
	const card = await placeCard(tournament({ status: "cancelled" }));
	expect(find(card, ".off")?.textContent).toBe("Called off");
	const badge = find(card, "kv-tournament-progress");
	expect(badge && find(badge, ".text")?.textContent).toBe("Called off");
});

test("how long it is until the start follows the server's clock", async () => {
	const now = Date.now();
	// The server is set 28 hours ahead of this machine. A start 30 hours away by the local clock
	// is thus 2 hours off.
	learnServerTime(now + 28 * HOUR, now);
	// The offset outlives the test, so it is set back to none for those that follow.
	onTestFinished(() => learnServerTime(Date.now(), Date.now()));
	const card = await placeCard(tournament({}, { startsIn: 30 }));
	const badge = find(card, "kv-tournament-progress");
	expect(badge && find(badge, ".text span")?.textContent).toBe("in 2 hours");
});

/**
 * The best team and the latest one differ on purpose: the second has the better rank, the first
 * was created later. The third has no rank and sorts last. Their payouts add up to 2 + 5 = 7.
 */
const ranked = [
	{ rank: 4, score: 60, payout: 2, createdAt: "2027-01-02", state: "bGF0ZXN0" },
	{ rank: 2, score: 90, payout: 5, createdAt: "2027-01-01", state: "Zmlyc3Q" },
	{ score: 0 },
];
/**
 * The entry costs buy-in plus rake, 10 + 1 = 11. With prizes in kind the card shows the buy-in of
 * 10 alone, and neither pool nor winnings.
 */
const paid = { buyIn: 10, rake: 1, prizePoolAmount: 200 };
const fixed = { ...paid, prizes: ["A trip"] };

// Scores are expected at half the given number: 90 reads 45 and 8 reads 4. In the last row the
// tournament has stages 3 and 5, so key 5 is stage 2; key 9 isn't among them, which gives indexOf
// -1 and therefore stage 0.
test.each([
	[
		{ ...paid, status: "in_progress" },
		ranked,
		[
			"Entry€11",
			"Your teams3",
			"Best score45",
			"Place2nd/20",
			"Prizes€200",
			"Winning now€7",
		],
	],
	[
		{ ...fixed, status: "closed" },
		[],
		["Entry€10", "Your teams0", "Best score"],
	],
	[
		{ ...paid, gameType: "cycling_vm", status: "closed" },
		[],
		["Entry€11", "Your teams0", "Best score", "Won€0"],
	],
	[
		{ ...paid, gameType: "cc_ski", prizePoolAmount: 0 },
		[{ score: 8 }],
		["Your score4", "Entry€11"],
	],
	[
		{
			gameType: "horses",
			prizePoolAmount: 0,
			details: { stages: { 3: 1, 5: 1 } },
		},
		[
			{
				rank: 1,
				extra: { stages: { 5: 40, 9: 7 }, stageRanks: { 9: 2, 5: 1 } },
			},
		],
		[
			"Entry€11",
			"Your teams1",
			"Best score0",
			"Place1st/20",
			"Stage 21. place40 points",
			"Stage 02. place7 points",
		],
	],
])("%j with the teams %j tells %j", async (fields, teams, expected) => {
	expect(facts(await placeCard(tournament(fields), teams))).toEqual(expected);
});

// A limit of 0 still lets a fourth team in, whereas an undefined limit offers nothing.
test.each([
	// teams allowed, teams there, whether another can be added
	[0, 3, true],
	[4, 3, true],
	[3, 3, false],
	[undefined, 0, false],
])("of %s teams %i are there: %s", async (limit, count, canAdd) => {
	const one = tournament({ maxFantasyTeamsPerUser: limit });
	const card = await placeCard(one, ranked.slice(0, count));
	const button = find(card, "kv-button");
	// A further entry starts from the line-up of the latest one.
	const token = count ? "bGF0ZXN0" : "e30=";
	// Without a button the optional call yields undefined, which is turned into null to match the
	// expectation.
	expect(button?.getAttribute("href") ?? null).toBe(
		canAdd ? `/participate/${one.id}/new/${token}` : null,
	);
});

// When attached, the card skips loading for predictions; its link is built from the user and the
// tournament, and ends without a token.
test("a forecast is not loaded at first, and its link names no other's", async () => {
	const one = tournament({ type: "prediction" });
	const card = await placeCard(one);
	expect(load).not.toHaveBeenCalled();
	expect(find(card, "kv-button")?.getAttribute("href")).toMatch(
		new RegExp(`^/predictions/\\d+/${one.id}/new$`),
	);
});

// The teams do have line-ups to start from, yet the link carries no token.
test("a further pick'em ticket starts empty", async () => {
	const one = tournament({ type: "pickem" });
	const card = await placeCard(one, ranked);
	const address = find(card, "kv-button")?.getAttribute("href");
	expect(address).toBe(`/pickem/${one.id}`);
});

test("an answer about the tournament before changes nothing", async () => {
	const [before, now] = [tournament({ rake: 0 }), tournament()];
	const card = await placeCard(before, ranked);
	let answer = (_answer: Answer) => {};
	// This answer is held back until the test calls answer, by which time the card shows another
	// tournament.
	load.mockImplementation(
		() =>
			new Promise<never>((resolve) => {
				answer = resolve as typeof answer;
			}),
	);
	// A changed attribute makes the card load again; the frame after it lets that request start
	// before the tournament is swapped.
	card.sport = "golf";
	await frames();
	load.mockResolvedValue({ fantasyTeams: [team(now.id, { score: 14 })] });
	card.tournament = now;
	await frames(3);
	// The late answer has an empty list. Were it taken, the score of 14 / 2 = 7 would vanish from
	// the facts.
	answer({ tournament: before, fantasyTeams: [] });
	await frames(3);
	expect(card.tournament).toBe(now);
	expect(facts(card)).toContain("Best score7");
});

test("an answer without a list leaves the teams that are known", async () => {
	const error = vi.spyOn(console, "error").mockReturnValue();
	const one = tournament();
	const card = await placeCard(one, ranked);
	// The answer lacks fantasyTeams, so loading ends in the card's catch, which logs one error,
	// and the teams from before are kept.
	load.mockResolvedValue({});
	card.sport = "golf";
	await expect.poll(() => error.mock.calls.length).toBe(1);
	expect(facts(card)).toContain("Your teams3");
});
