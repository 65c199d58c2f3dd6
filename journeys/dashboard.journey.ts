/*
 * Checks the dashboard of a tournament: which team and round its address leads to, what it asks of
 * the game service, and whether its parts agree while matches are played. Most tests start from
 * playSeason, whose third round is under way, and therefore expect round 3 and its scores. Those
 * about requests read them through asked and call control.forget before a step whose requests are
 * to be seen alone. Others cover guests, the height of the page and the standings that lie over it
 * on a phone.
 */
import type { Page } from "@playwright/test";
import { phone } from "./support/devices";
import { type Control, expect, test } from "./support/journey";
import { logIn } from "./support/people";

/**
 * In seconds, as the offer counts its times.
 */
const DAY = 24 * 60 * 60;

/** Football's tournament 12: the third of six rounds is being played, and Marcus has entry 55. */
async function playSeason(control: Control) {
	// Days from now, negative for what has begun. Round 3 started 0.02 days ago, which is 1,728
	// seconds or about half an hour, so it is the latest to have begun. Its scores add up to 12 +
	// 4 + 5 + 6 = 27 for entry 55, the figure that the tests look for.
	const rounds = { 1: -14, 2: -7, 3: -0.02, 4: 7, 5: 14, 6: 21 };
	await control.offer({
		sport: "football",
		rounds: Object.fromEntries(
			Object.entries(rounds).map(([round, days]) => [round, days * DAY]),
		),
		players: [
			{ id: 101, position: "goalkeeper", price: 8, scores: { 2: 3, 3: 12 } },
			{ id: 102, position: "defender", price: 8, scores: { 2: 1, 3: 4 } },
			{ id: 103, position: "midfielder", price: 8, scores: { 2: 2, 3: 5 } },
			{ id: 104, position: "forward", price: 8, scores: { 2: 8, 3: 6 } },
		],
		offers: [
			{ id: 12, name: "Season of six", gameType: "five_a_side", buyIn: 10 },
		],
		teams: [
			{ name: "marcus", id: 55, lineUp: { f: [101, 102, 103, 104] } },
			{ name: "anna", id: 56, lineUp: { f: [101, 102, 103] } },
		],
	});
}

/** What was asked of the game service, as "tournaments/12?round=3". */
async function asked(control: Control): Promise<string[]> {
	const requests = await control.requests("GET", "/game/*");
	// Translations are left out, as they say nothing about the tournament. A request without a
	// query keeps its question mark at the end.
	return requests
		.filter(({ path }) => !path.includes("/translations/"))
		.map(({ path, query }) => `${path.replace("/game/", "")}?${query}`);
}

const field = (page: Page) => page.locator("kv-dashboard kv-field");
const roundScore = (page: Page) =>
	page.locator("kv-score-summary .gwPoints .score");
const next = (page: Page) =>
	page.locator("kv-team-gameweek-switcher").getByRole("button").last();

test("whose session has ended signs in above the page, and finds his teams there", async ({
	page,
	control,
	expectFailure,
	signIn,
}) => {
	await signIn("marcus@example.com");
	await playSeason(control);
	await control.endSessions();
	expectFailure(/ 401$|user\.not_logged_in/);
	await page.goto("/dashboard/12/55");
	const again = page.getByRole("button", { name: "Try again" });
	// Where the page has asked for the log-in by now, it lies above the button.
	await again.first().dispatchEvent("click");
	await logIn(page, "marcus@example.com");
	const card = page.locator("kv-game-card", { hasText: "Season of six" });
	await expect(card).toContainText(/Your teams\s*1/);
	await expect(page.getByLabel("Your teams")).toContainText("marcus");
	await expect(again).toHaveCount(0);
});

test("a tournament's address leads to one's own team, round for round", async ({
	page,
	control,
	services,
	signIn,
}) => {
	await signIn("marcus@example.com");
	await playSeason(control);
	await page.goto("/dashboard/12");
	await expect(roundScore(page)).toHaveText("27");
	await expect(page).toHaveURL(/\/dashboard\/12\/55\/3$/);
	const requests = await asked(control);
	const entry = requests.findIndex((one) =>
		/^fantasy_teams\/relevant\?.*tournament_id=12/.test(one),
	);
	// A missing entry request gives -1 and fails here. A missing round request gives -1 as well
	// and fails at the next line, which also asks that the team be looked up first.
	expect(entry).toBeGreaterThanOrEqual(0);
	expect(requests.indexOf("tournaments/12?round=3")).toBeGreaterThan(entry);

	await control.forget();
	await next(page).click();
	await expect(page).toHaveURL(/\/12\/55\/4$/);
	await expect(roundScore(page)).toHaveText("0");
	// The list was emptied before the click, so this request belongs to the change of round.
	expect(await asked(control)).toContain("fantasy_teams/55?round=4");
	await page.goBack();
	await expect(page).toHaveURL(/\/12\/55\/3$/);
	await expect(roundScore(page)).toHaveText("27");
	await expect(field(page).locator("kv-player").first()).toContainText("12");

	// Half a second of delay makes the second press come while the first round is still loading.
	// Two presses from round 3 have to end at 5, whichever answer arrives last.
	await services.slow("/game/fantasy_teams/55", 500);
	const switcher = page.locator("kv-team-gameweek-switcher");
	const pressTwice = async (side: "first" | "last") => {
		const box = switcher.getByRole("button")[side]();
		await box.click();
		await box.click();
	};
	await pressTwice("last");
	await expect(page).toHaveURL(/\/12\/55\/5$/);
	await expect(switcher.locator(".shown")).toContainText("Round 5");
	await page.goto("/dashboard/12/55/3");
	await expect(roundScore(page)).toHaveText("27");
	await pressTwice("first");
	await expect(page).toHaveURL(/\/12\/55\/1$/);
	// The round between the two was never shown.
	await page.goBack();
	await expect(page).toHaveURL(/\/12\/55\/3$/);
});

test("nothing is asked for twice, and a round asks only for what is its own", async ({
	page,
	control,
	signIn,
}) => {
	// Waits until such a request has been made. The tests need it before they take stock, since a
	// list taken too early would miss repeats that come later.
	const hasAsked = (what: RegExp) =>
		expect
			.poll(() => asked(control))
			.toContainEqual(expect.stringMatching(what));
	await signIn("marcus@example.com");
	await playSeason(control);
	await page.goto("/dashboard/12/55/3");
	await expect(roundScore(page)).toHaveText("27");
	// The strip of tournaments and the chat come last.
	await expect(page.locator("kv-game-card")).toContainText("Season of six");
	await hasAsked(/^chat_rooms/);
	const first = await asked(control);
	// A set drops repeats, so the two lists agree only if each request was made once. Sorting
	// takes the order out of the comparison.
	expect(first.toSorted()).toEqual([...new Set(first)].toSorted());

	await control.forget();
	await next(page).click();
	await expect(page).toHaveURL(/\/12\/55\/4$/);
	// The standings come last.
	await hasAsked(/^tournaments\/12\?limit=/);
	const second = await asked(control);
	expect(second.toSorted()).toEqual([...new Set(second)].toSorted());
	// What doesn't depend on the round must not be fetched again; the events of the matches go by
	// a gameweek id instead of a round.
	for (const request of second)
		expect(request).toMatch(/round=4|^real_match_events\?gameweek_id=/);
});

test("field, facts, standings and card tell the same while a match day goes on", async ({
	page,
	control,
	signIn,
}) => {
	// The clock goes on by hours.
	await signIn("marcus@example.com", { left: 24 * 3600 });
	await page.goto("/dashboard");
	const own = page.locator("kv-participants .my-teams").first();
	const columns = async (...names: string[]) =>
		Promise.all(
			names.map((name) => own.locator(`[data-column=${name}]`).innerText()),
		);
	const facts = (...names: string[]) =>
		Promise.all(
			names.map((name) =>
				page.locator(`kv-dashboard-team-info .${name} dd`).innerText(),
			),
		);
	const onField = async () => {
		const scores = await field(page)
			.locator(".kvs-regular_player_wrapper .kvs-field_player_score")
			.allInnerTexts();
		// Takes the first number in each text, with its sign and decimals. A text without one
		// gives NaN, which spoils the sum and so fails the comparison.
		const points = scores.map((text) =>
			Number(/-?\d+(\.\d+)?/.exec(text)?.[0]),
		);
		return points.reduce((sum, score) => sum + score, 0);
	};
	const best = page.locator(".selected kv-game-card .fact", {
		hasText: "Best score",
	});
	// A copy of a new figure fades above it.
	const shown = async () =>
		Number.parseFloat(await roundScore(page).innerText());
	await expect(roundScore(page)).toBeVisible();
	// The address ends in team and round, as in /dashboard/12/55/3, which gives 55 and 3.
	const [team, round] = page.url().split("/").slice(-2).map(Number);
	// Reads the score from the stored records, so the loop knows when the page ought to change
	// without trusting the page itself.
	const stored = async () => {
		const rounds = await control.records<{
			fantasyTeamId: number;
			gameweek: number;
			score: number;
		}>("game/gameweeks");
		const own = rounds.find(
			({ fantasyTeamId, gameweek }) =>
				fantasyTeamId === team && gameweek === round,
		);
		return own?.score ?? Number.NaN;
	};
	const scores = new Set<number>();
	// NaN differs from every real score, so the first pass accepts whatever figure is shown, and
	// waits for as long as there is none.
	let before = Number.NaN;
	// How soon somebody scores depends on the time of day.
	for (let halfHours = 0; halfHours < 12 && scores.size < 3; halfHours++) {
		// The first pass takes the clock as it is. The eleven that may follow add up to five and a
		// half hours, well within the session's 24.
		if (halfHours) await control.moveClock(30 * 60_000);
		const score = await stored();
		// Nothing new to compare: without a new score the wait for another figure would run out.
		if (scores.has(score)) continue;
		scores.add(score);
		await expect.poll(shown).not.toBe(before);
		before = await shown();
		// The sum may carry rounding errors from its decimals, so one decimal place has to agree.
		await expect.poll(onField).toBeCloseTo(before, 1);
		// The order of these names has to match that of the facts below, as the counts are
		// compared by position.
		const [total, ...counts] = await columns(
			"totalPoints",
			"finished",
			"active",
			"remaining",
		);
		await expect(best).toContainText(String(total));
		expect(
			await facts("finished_players", "active_players", "remaining_players"),
		).toEqual(counts);
	}
	// With a single score the page would never have been seen to change.
	expect(scores.size).toBeGreaterThan(1);
});

test.describe("in the lobby", () => {
	test.use({ viewport: { width: 1280, height: 900 } });

	for (const who of ["a guest", "somebody without a team"])
		test(`${who} sees how a running tournament stands, and the teams in it`, async ({
			page,
			control,
			expectFailure,
			signIn,
		}) => {
			// Someone signed in is asked about a team of their own, and the answer is 404. A guest
			// doesn't announce that failure.
			if (who !== "a guest") {
				await signIn("ella@example.com");
				expectFailure("GET /game/fantasy_teams/relevant 404");
			}
			await playSeason(control);
			await page.goto("/tournaments/football/admin_created/all/running");
			await page.getByRole("button", { name: "Football" }).click();
			await page.getByRole("link", { name: "View", exact: true }).click();
			await expect(page).toHaveURL(/\/dashboard\/12$/);
			const standings = page.locator("kv-participants");
			await expect(standings.locator(".row:not(.head)")).toHaveCount(2);
			await expect(
				page.locator("kv-dashboard-prize-distribution"),
			).toBeVisible();
			// Neither visitor has a team here, so no field is shown until one is picked from the
			// standings.
			await expect(field(page)).toHaveCount(0);
			await expect(page.locator("kv-notification")).toHaveCount(0);

			await standings.getByRole("button", { name: "marcus" }).click();
			await expect(field(page).locator("kv-player")).toHaveCount(4);
			await expect(page).toHaveURL(/\/dashboard\/12\/55\/3$/);
		});
});

test("with games, forecasts, rounds and transfers above it, the team begins in sight", async ({
	page,
	control,
	signIn,
}) => {
	await signIn("marcus@example.com");
	const tournaments = await control.records("game/tournaments");
	const season = tournaments.find(
		({ gameType, name }) =>
			gameType === "football" && name === "Season Classic",
	);
	await page.goto(`/dashboard/${season?.id}`);
	await expect(page.locator("kv-accordion.feed")).toBeVisible();
	await expect(page.locator("kv-accordion.transfers")).toBeVisible();
	await expect(page.getByText("My forecasts")).toBeVisible();
	// The last figure is how far down the field may begin, in pixels. It leaves at least 300 of
	// 900 for the team on the wide screen, and 304 of 844 on the narrow one.
	for (const [width, height, most] of [
		[1440, 900, 600],
		[390, 844, 540],
	] as const) {
		await page.setViewportSize({ width, height });
		const top = () =>
			field(page).evaluate((team) => team.getBoundingClientRect().top);
		// Asked repeatedly, because the parts above may still change their height while they load.
		await expect.poll(top, `at ${width} px`).toBeLessThanOrEqual(most);
	}
});

test.describe("on a phone", () => {
	test.use(phone);

	test("standings lie over the page, and lead to a team's field", async ({
		page,
		control,
		signIn,
	}) => {
		await signIn("marcus@example.com");
		await playSeason(control);
		await page.goto("/dashboard/12/55/3");
		await expect(field(page)).toBeVisible();
		const open = page.getByRole("button", { name: "Matches & table" });
		const standings = page.locator("kv-participants");
		// While the standings lie over the page, the body is fixed so that it doesn't scroll
		// beneath them.
		const isHeld = () =>
			page.evaluate(() => document.body.style.position === "fixed");
		await open.tap();
		await expect(standings).toBeInViewport();
		// Going back closes the standings and leaves the address alone, so opening them has to add
		// a step to the history.
		await page.goBack();
		await expect(standings).not.toBeInViewport();
		await expect(page).toHaveURL(/\/12\/55\/3$/);

		await open.tap();
		// The covered page is out of reach.
		await expect(page.locator(".sidebar:focus")).toHaveCount(1);
		// The button is focused by script, and even so must not take the focus while it is
		// covered.
		await open.focus();
		await expect(open).not.toBeFocused();
		await page.keyboard.press("Escape");
		await expect(standings).not.toBeInViewport();
		// Closing gives the focus back to the button that opened the standings.
		await expect(open).toBeFocused();

		await open.tap();
		await standings.getByRole("button", { name: "anna" }).tap();
		await expect(page).toHaveURL(/\/12\/56\/3$/);
		await expect(standings).not.toBeInViewport();
		const top = () =>
			page
				.locator("kv-dashboard .field")
				.evaluate((section) => section.getBoundingClientRect().top);
		// Choosing a team also scrolls its field to the top of the screen.
		await expect.poll(top).toBeLessThan(20);
		expect(await isHeld()).toBe(false);

		await page.evaluate(() => scrollTo(0, 0));
		await open.tap();
		// The hold is confirmed before the window grows, as its release below would otherwise
		// prove nothing. At 1200 px the standings stay visible without holding the page.
		await expect.poll(isHeld).toBe(true);
		await page.setViewportSize({ width: 1200, height: 900 });
		await expect.poll(isHeld).toBe(false);
		await expect(standings).toBeVisible();
	});
});
