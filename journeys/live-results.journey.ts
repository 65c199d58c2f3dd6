/*
 * Walks through the live results of football, cricket and horse races as somebody at a browser
 * would, while the journeys move the clock, send events or slow down and break single requests.
 * The pages are judged by what they show, by their address and, where it matters, by the requests
 * and rooms that the services have counted. Most expectations rest on seeded matches, so their
 * ids, scores and row counts belong together.
 */
import type { Page } from "@playwright/test";
import { expect, test } from "./support/journey";

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;

const card = (page: Page, teams: string | RegExp) =>
	page.locator("kv-fixtures kv-match-status").filter({ hasText: teams });

/**
 * Clicks a round in the strip by its number. The event is sent straight to the element, as a real
 * click would first need it in view.
 */
const chooseRound = (page: Page, round: number) =>
	page
		.locator(`kv-gameweeks [data-round="${round}"]`)
		// It may lie beyond the end of the strip.
		.dispatchEvent("click");

/** A goal of Pinara's, as it comes to everybody who follows the season. */
const goal = {
	realMatches: [{ id: 502, seasonId: 7, score: [1, 1] }],
	realMatchEvents: [
		{
			id: 502999,
			realMatchId: 502,
			realTeamId: 40,
			realPlayerId: 533,
			mainType: "goal",
			subType: 0,
			minute: 30,
			eventTime: new Date().toISOString(),
			position: "goalkeeper",
		},
	],
};

test("a live match tells of each goal, once, and takes back what was none", async ({
	page,
	control,
}) => {
	await page.setViewportSize({ width: 1440, height: 900 });
	await page.goto("/live-results/football/7/11/502");
	const panel = page.locator("kv-results");
	const rows = panel.locator("kv-live-events li:visible");
	const table = page.locator("kv-player-stats-table");
	await expect(panel.locator(".score")).toHaveText("0-1");
	await expect(rows).toHaveCount(4);
	await expect(table.locator("kv-row").first()).toBeInViewport();
	await expect(panel.getByText("Show all")).toHaveCount(0);

	const room = { room: "live-results#7" };
	// Forgets the requests of the first load, so that the check for none below covers the events
	// alone.
	await control.forget();
	await control.event("matches:live", goal, room);
	// The same goal comes twice with the same id. The rows may grow from 4 to 5, but not to 6.
	await control.event("matches:live", goal, room);
	await expect(panel.locator(".score")).toHaveText("1-1");
	await expect(card(page, /Pinara/)).toContainText("1-1");
	await expect(rows).toHaveCount(5);
	await expect(rows.first()).toContainText("30'");
	// The new score and the new row have to come from the event itself, without asking the
	// services again.
	expect(await control.requests("GET", "/game/*")).toEqual([]);

	// Taking back needs both parts: the score as it was, and the id of the event that has to go.
	// The rows fall from 5 to 4.
	const withdrawn = {
		realMatches: [{ id: 502, seasonId: 7, score: [0, 1] }],
		removedEvents: [502999],
	};
	await control.event("matches:live", withdrawn, room);
	await expect(panel.locator(".score")).toHaveText("0-1");
	await expect(rows).toHaveCount(4);

	await card(page, /Lindhaven/).click();
	await expect(rows).toHaveCount(12);
	await panel.getByText("Show all").click();
	await expect(rows).toHaveCount(37);
	await expect(table.locator("kv-row")).toHaveCount(16);
	// Showing all 37 events instead of 12 must work with what the first answer brought, so a
	// single request is right.
	expect(await control.requests("GET", "/game/real_matches/605")).toHaveLength(
		1,
	);
	await page.setViewportSize({ width: 390, height: 900 });
	await expect(table.locator("kv-accordion")).toHaveCount(18);

	await page.setViewportSize({ width: 1440, height: 900 });
	await page.getByRole("link", { name: "About" }).first().click();
	// The page had joined a room for the season; once it is left, no room may remain.
	await expect.poll(() => control.rooms()).toEqual({});
});

test("a round without matches is no dead end, and each round shows its own matches", async ({
	page,
	control,
}) => {
	// Makes the season one round longer than its matches reach, which gives a round 39 with
	// nothing in it.
	await control.change("game/seasons/7", { finalRound: 39 });
	await page.goto("/live-results/football/7/11/502");
	const matches = page.locator("kv-fixtures kv-match-status");
	await expect(matches).toHaveCount(10);
	await chooseRound(page, 39);
	await expect(page.getByText("No matches in this round")).toBeVisible();
	await expect(page.locator("kv-seasons-pane .season").first()).toBeVisible();

	await control.moveClock(49 * HOUR);
	await chooseRound(page, 10);
	// In round 10 the two teams play in different matches, so either name finds a card of its own.
	// In round 11 they meet, and one card holds both.
	await expect(card(page, /Pinara|Northfield/)).toHaveCount(2);
	// Choosing round 10 doesn't make it the current one: after 49 hours that is 12, whatever is
	// being looked at.
	await expect(page.locator("kv-gameweeks .present")).toHaveText("12");
	await chooseRound(page, 11);
	await expect(card(page, /Pinara.*Northfield/)).toBeVisible();
	await expect(matches).toHaveCount(10);
	await expect(page).toHaveURL(/\/football\/7\/11\/\d+$/);
});

test("counts and the current round follow the matches, with a request for each change", async ({
	page,
	control,
}) => {
	await page.goto("/live-results/football/7/11/502");
	const league = page.locator("kv-seasons-pane .season.active kv-bubble");
	const sport = page.locator("kv-sport-selector .active");
	const current = page.locator("kv-gameweeks .present");
	await expect(league).toHaveText("2");
	await expect(sport).toContainText("3");
	await expect(current).toHaveText("11");

	await control.forget();
	// After 3 hours one match fewer is counted, in the league (2 to 1) as well as in the sport (3
	// to 2).
	await control.moveClock(3 * HOUR);
	await expect(league).toHaveText("1");
	await expect(sport).toContainText("2");
	// With the 3 hours before, this makes 49, when round 12 becomes the current one.
	await control.moveClock(46 * HOUR);
	await expect(current).toHaveText("12");
	// Two moves of the clock brought two changes, and each may cost one request.
	expect(await control.requests("GET", "/game/seasons/@me")).toHaveLength(2);
});

test("the address keeps what is shown, and the menu leads back to the start", async ({
	page,
}) => {
	await page.goto("/live-results");
	await expect(page).toHaveURL(/\/live-results\/cricket\/8\/8\/\d+$/);
	await page.getByRole("button", { name: /Football$/ }).click();
	await expect(page).toHaveURL(/\/football\/7\/11\/502$/);
	await card(page, /Lindhaven/).click();
	await expect(page).toHaveURL(/\/football\/7\/11\/605$/);
	// Choosing a match has added an entry to the history, so Back returns to the former match and
	// not to the former page.
	await page.goBack();
	await expect(card(page, /Pinara/)).toHaveClass(/active/);
	await page.getByRole("link", { name: "Live", exact: true }).first().click();
	await expect(page).toHaveURL(/\/live-results\/cricket\/8\/8\/\d+$/);
	await expect(page.locator("kv-sport-selector .active")).toHaveText(/Cricket/);
});

test("a day at the races is followed from heat to heat", async ({
	page,
	control,
}) => {
	await page.goto("/live-results/horses/6/5/1230");
	// Heats count from 1, while nth counts from 0.
	const heat = (number: number) =>
		page.locator("kv-batched-results").nth(number - 1);
	const ranks = (number: number) => heat(number).locator("kv-row .rank");
	await expect(heat(3)).toContainText("To come");
	// Spreading the string gives one text for each of nine rows, in this order; there is no rank
	// 4.
	await expect(ranks(2)).toHaveText([..."1235678dd"]);

	await control.moveClock(13 * MINUTE);
	await expect(heat(3)).not.toContainText("To come");

	// Now 18 minutes have passed since the page was opened, and the third heat has points to show.
	await control.moveClock(5 * MINUTE);
	const leader = heat(3).locator("kv-row").first();
	await expect(leader.locator(".name")).toHaveText("Rusty Drummer");
	await expect(leader.locator(".total-points")).toHaveText("3600");
	await expect(leader.locator(".trainer-points")).toHaveText("144");
	await expect(leader.locator(".rider-points")).toHaveText("144");
	await leader.locator(".rider-points button").click();
	// The parts must add up to the points of the button that opened them: 120 + 4 + 20 = 144.
	await expect(page.locator("kv-player-stats tbody .worth")).toHaveText([
		"120",
		"4",
		"20",
	]);
	await page.keyboard.press("Escape");

	await control.moveClock(3 * HOUR);
	await expect(page.locator("kv-batched-results .winners")).toHaveCount(6);
	await expect(heat(6).locator(".winners")).toContainText("Hazel Meadow");
});

test("a match that is slow or fails keeps nobody from the others", async ({
	page,
	services,
}) => {
	await services.slow("/game/real_matches/502", 60_000);
	await page.goto("/live-results/football/7/11/502");
	// The score has to show although the request for the match itself is still held back for a
	// minute.
	await expect(page.locator("kv-results .score")).toHaveText("0-1");
	await expect(page.locator("kv-live-events kv-loader")).toBeVisible();

	await services.fail("/game/real_matches/603", 503);
	await card(page, /Valmora/).click();
	const failures = page.locator(".failure");
	// One failed request leaves two places without content, and each says so.
	await expect(failures).toHaveCount(2);
	await services.heal();
	// Trying again in one place must mend both.
	await failures.last().getByText("Try again").click();
	await expect(failures).toHaveCount(0);
	await expect(page.locator("kv-live-events li").first()).toBeVisible();
	await expect(page.locator("kv-player-stats-table kv-row")).not.toHaveCount(0);
});

test("a long name leaves the other team its place on phones", async ({
	page,
	control,
}) => {
	// 85 letters without a space give the browser no place to break the line.
	await control.change("game/realTeams/40", { name: "x".repeat(85) });
	await page.setViewportSize({ width: 390, height: 844 });
	await page.goto("/live-results/football/7/11/502");
	const [long, other] = await Promise.all(
		[0, 1].map((side) => {
			const name = page.locator("kv-results .side .name").nth(side);
			return name.boundingBox();
		}),
	);
	// The right edge of the first name has to lie left of the second one. If either box is
	// missing, zeros take its place; with both missing, 0 < 0 fails as well.
	expect((long?.x ?? 0) + (long?.width ?? 0)).toBeLessThan(other?.x ?? 0);
	// As wide as the window means that nothing sticks out sideways.
	expect(await page.evaluate(() => document.body.scrollWidth)).toBe(390);
});
