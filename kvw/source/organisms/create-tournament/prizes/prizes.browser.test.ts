/*
 * Drives the form for a tournament in a real browser, to see that what is typed or chosen about
 * prizes ends up in its tournament. A stubbed server answers before each test, open places the
 * form and waits for its tournament, and the tests then work on the fields in the shadow root.
 * Some of them call methods of the form directly, such as finishPrizes, which has to come last
 * because it fits the tournament to the chosen kind of prize.
 */
import "../../../lib/model/testing";
import { beforeEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import create_tournament from "../../../../../sandbox/texts/en/create_tournament.json";
import { server } from "../../../lib/model/testing";
import {
	expectAccessible,
	frames,
	place,
	typeAtOnce,
	useTexts,
} from "../../../lib/testing";
import type { CreateTournament } from "../create-tournament";
import "../create-tournament";

/**
 * The user is an operator here: the satellite, the jackpot and the paid entry are offered where
 * isAdmin holds.
 */
const offer = {
	users: [{ id: 8, uid: 8, role: "admin" }],
	user: { id: 8 },
	whiteLabel: { id: 1, name: "kelvane" },
	leagues: [{ id: 1, gameType: "football", name: "League" }],
	seasons: [{ id: 1, leagueId: 1 }],
	whiteLabelSeasons: [{ id: 1, seasonId: 1 }],
	realMatches: [],
};

beforeEach(async () => {
	// The order matters, as the address of tournament 4 would match the second test too. Any other
	// tournament is answered with 404.
	server.reply = ({ url }) =>
		url.includes("tournaments/4")
			? { tournament: { id: 4, buyIn: 10, rake: 1 } }
			: url.includes("tournaments/")
				? new Response("{}", { status: 404 })
				: offer;
	await useTexts({ create_tournament });
});

/**
 * Without the financial attribute the ways to share out the money aren't drawn, and choose would
 * click on nothing without a word.
 */
async function open(attributes = "") {
	const form = await place<CreateTournament>(
		`<kv-create-tournament financial="₹" ${attributes}></kv-create-tournament>`,
	);
	await vi.waitFor(() => expect(form.tournament).toBeDefined());
	await frames(3);
	const root = form.shadowRoot as ShadowRoot;
	// Looks the field up anew at each call, so it can be null once the field is gone, whatever the
	// cast says.
	const input = (name: string) =>
		root.querySelector(`[name="${name}"] input`) as HTMLInputElement;
	const choose = async (value: string) => {
		root.querySelector<HTMLElement>(`kv-toggle[value="${value}"]`)?.click();
		await frames();
	};
	const { tournament } = form;
	if (!tournament) throw new Error("No tournament");
	return { form, root, tournament, input, choose };
}

test("a buy-in stays within its bounds; a free entry costs nothing, and its prizes go with it", async () => {
	const { choose, form, input, tournament } = await open(
		`min-buy-in="2" max-buy-in="50"`,
	);
	// The upper bound is expected while the field still has the focus, the lower one after the
	// blur, when setBuyIn has clamped the amount.
	await userEvent.fill(input("buy_in"), "60");
	expect(tournament.buyIn).toBe(50);
	await userEvent.fill(input("buy_in"), "1");
	input("buy_in").blur();
	expect(tournament.buyIn).toBe(2);
	await expectAccessible(form);

	await choose("freeroll");
	expect(tournament).toMatchObject({ buyIn: 0, maxFantasyTeamsPerUser: 1 });
	expect(input("buy_in").disabled).toBe(true);
	await userEvent.fill(input("guaranteed_prize_pool_amount"), "500");
	expect(tournament.prizePoolDynamic).toBe(500);
	// Leaving the free entry takes its field away and sets the guaranteed amount to 0, or the 500
	// would still raise the pool.
	await choose("buyIn");
	expect(input("guaranteed_prize_pool_amount")).toBeNull();
	expect(tournament.prizePoolDynamic).toBe(0);
});

test("a seat is worth what its tournament costs; another distribution forgets it", async () => {
	const { choose, form, input, tournament } = await open();
	// The 404 for tournament 5 makes seatCost warn, which is expected here.
	vi.spyOn(console, "warn").mockImplementation(() => {});
	await choose("satellite");
	// Tournament 4 costs its buy-in of 10 and a rake of 1. Coming back to it after the failure
	// shows that the 0 doesn't stick, and as neighbours differ, an old cost can't pass for a new
	// one.
	for (const [id, cost] of [
		["4", 11],
		["5", 0],
		["4", 11],
	] as const) {
		await userEvent.fill(input("satellite_tournament"), id);
		input("satellite_tournament").blur();
		await vi.waitFor(() => expect(tournament.satelliteCost).toBe(cost));
	}
	await choose("jackpot");
	// Clears what belongs to a satellite, and works out the limits from the one line that is there
	// at first: 1 right at 100% gives { 1: 1 }.
	form.finishPrizes();
	expect(tournament).toMatchObject({
		satelliteTournament: undefined,
		satelliteCost: 0,
		jackpotLimits: { 1: 1 },
	});
});

test("Enter in a prize asks for the next one and doesn't send the form", async () => {
	const { choose, form, root, tournament } = await open();
	const submit = vi.spyOn(form, "submit").mockImplementation(() => {});
	await choose("prizes");
	// The list starts out empty, so there has to be a row to click on.
	form.addPrize();
	await frames();
	await userEvent.click(root.querySelector(".fixed-prize input") as Element);
	await userEvent.keyboard("A shirt{Enter}");
	// The new row gets the focus after it is drawn; typing sooner could go into the old one.
	await frames(2);
	await userEvent.keyboard("A ball");
	expect(tournament.prizes).toEqual(["A shirt", "A ball"]);
	expect(submit).not.toHaveBeenCalled();
});

test("a row of the jackpot is a copy of the one that is being prepared", async () => {
	const { form, input } = await open(`type="dreamteam"`);
	await userEvent.fill(input("rows-to-win"), "3");
	form.addJackpotPrize(form.jackpotDefaultPrize);
	// Emptying the field changes the prize being prepared. The added row keeps its 3, and with no
	// count above 0 the button to add is closed.
	await userEvent.fill(input("rows-to-win"), "");
	expect(form.jackpotPrizes).toEqual([
		{ count: 1, percentage: 100 },
		{ count: 3, percentage: 100 },
	]);
	expect(form.addPickemDisabled).toBe(true);
});

test("the payouts show a jackpot as it will be saved", async () => {
	const { choose, form, input, root, tournament } = await open();
	form.previewPayouts = true;
	await choose("jackpot");
	// Reaches through two shadow roots, and gives an empty list until the preview is drawn, so it
	// has to be polled.
	const prizes = () =>
		[
			...(root
				.querySelector("kv-prize-distribution")
				?.shadowRoot?.querySelectorAll("kv-row .ratio") ?? []),
		].map((cell) => cell.textContent);
	await vi.waitFor(() => expect(prizes()).toEqual(["100.00%"]));
	// Only a ticket has rows: a line-up earns points.
	expect(root.textContent).toContain("Points to reach");
	expect(root.textContent).not.toContain("Rows");
	// Replaces the count of the only line, whose 100% stays.
	await userEvent.fill(input("jackpot_limit"), "7");
	form.addJackpotPrize({ count: 5, percentage: 40 });
	await vi.waitFor(() => expect(prizes()).toEqual(["100.00%", "40.00%"]));
	// One figure can't stand for two prizes.
	await expect.poll(() => input("jackpot_limit").disabled).toBe(true);
	form.finishPrizes();
	expect(tournament.jackpotLimits).toEqual({ 5: 0.4, 7: 1 });
});

test("a figure is checked once nobody types any more, the last one alone", async () => {
	const { input, tournament } = await open();
	await userEvent.fill(input("captains"), "3");
	expect(tournament.captains).toBe(2);

	// Both are typed without a pause. The 1 in the first field stays, although the same 1 typed
	// alone becomes 2 below.
	typeAtOnce(input("maxFantasyTeams"), "1");
	typeAtOnce(input("captains"), "-1");
	await vi.waitFor(() => expect(tournament.captains).toBe(0));
	expect(tournament.maxFantasyTeams).toBe(1);
	typeAtOnce(input("maxFantasyTeams"), "1");
	await vi.waitFor(() => expect(tournament.maxFantasyTeams).toBe(2));
});

test("the bench of curling has no place for a goalkeeper", async () => {
	const { form, input, tournament } = await open();
	form.updateFormation({ value: "curling" });
	await frames();
	await userEvent.fill(input("goalkeeperSubstitutes"), "1");
	expect(tournament.goalkeeperSubstitutes).toBe(0);
	// The field has to follow the corrected figure too, or it would show a 1 that isn't saved.
	expect(input("goalkeeperSubstitutes").value).toBe("0");
});
