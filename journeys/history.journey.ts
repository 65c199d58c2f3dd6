/*
 * Follows a player through his list of past games: grouping by month, filter, ranking, paging and
 * search, and then whether a later visit shows fresh data. Games are created through the control
 * with chosen end times, and the recorded requests tell what the list asked for. The records are
 * cleared between preparing and visiting, so that only the page's own requests count.
 */
import type { Page } from "@playwright/test";
import { type Control, expect, test } from "./support/journey";

const HOUR = 3_600_000;

/** Games that ended at these times: they last four hours. */
const played = async (
	control: Control,
	ends: number[],
	offer: Record<string, unknown>,
) => {
	const ids: number[] = [];
	// One after the other, so that the ids come back in the order of the end times.
	for (const end of ends) {
		// Seconds from now, negative for the past: a game that ended an hour ago began five hours
		// ago, which gives -18000.
		const startsIn = (end - 4 * HOUR - Date.now()) / 1000;
		// The caller's offer is spread last and can replace the status and the rake.
		const offers = [{ status: "closed", rake: 0, ...offer }];
		const [one] = await control.send<{ id: number }[]>("POST", "tournaments", {
			sport: "football",
			startsIn,
			offers,
			teams: ["marcus"],
		});
		if (one) ids.push(one.id);
	}
	return ids;
};

/** The latest April that is over, where the browser is. */
const april = (day: number, time: string) => {
	const now = new Date();
	// Months count from 0, so 4 is May. From January to April the year before is taken, from May
	// on the current one.
	const year = now.getFullYear() - (now.getMonth() < 4 ? 1 : 0);
	// The offset is fixed, whatever the zone of the machine that runs the test: 00:10 on 1 April
	// is 18:40 UTC on 31 March.
	const date = new Date(`${year}-04-01T${time}+05:30`);
	// Day 1 adds nothing, and days below 1 reach back into March: day 0 is 31 March, day -20 is 11
	// March.
	return date.valueOf() + (day - 1) * 24 * HOUR;
};

/** What the list was asked for so far. */
const asked = async (control: Control) =>
	(await control.requests("GET", "/game/fantasy_teams")).map(
		({ query }) => new URLSearchParams(decodeURIComponent(query)),
	);

/**
 * Gives an empty object before the first request. Of a repeated parameter such as statuses[] only
 * the last value survives here, so those are counted with getAll instead.
 */
const lastAsked = async (control: Control) =>
	Object.fromEntries((await asked(control)).at(-1) ?? []);

const ids = (page: Page) => page.locator("kv-my-games .headline small");
const months = (page: Page) => page.locator("kv-my-games .tournaments-divider");

test("a player goes through what he has played, month by month, by rank and by number", async ({
	page,
	control,
	signIn,
}) => {
	await signIn("marcus@example.com");
	await control.offer();
	// The first ended in April here, but still in March in UTC.
	const first = april(1, "00:10:00");
	const later = Array.from({ length: 9 }, (_, day) => april(day + 2, "21:00"));
	const march = Array.from({ length: 21 }, (_, day) => april(-day, "12:00"));
	// The earliest game is created last, so inApril.at(-1) is its id, which the list is expected
	// to show on top.
	const inApril = await played(control, [...later, first], { buyIn: 10 });
	await played(control, march, { buyIn: 5 });
	await control.forget();

	await page.goto("/my-games");
	await expect(page).toHaveURL(/\/my-games\/games$/);
	await expect(months(page)).toHaveCount(2);
	await expect(months(page).first()).toContainText(/^April, \d{4}₹90/);
	await expect(ids(page).first()).toHaveText(`#${inApril.at(-1)}`);
	// Taken after the list has been seen, so that its first request is certain to be recorded.
	const [question, ...others] = await asked(control);
	expect(question?.get("group")).toBe("end_time");
	expect(question?.getAll("statuses[]")).toHaveLength(5);
	expect([question?.has("order"), question?.has("sport")]).toEqual([
		false,
		false,
	]);
	// The second is that of all sports, once the charts are there.
	expect(others.map((one) => one.get("sport"))).toEqual(["allSports"]);

	const choose = async (status: string) => {
		const filter = page.locator("kv-my-games kv-dropdown").first();
		await filter.locator(".selected").click();
		await filter.locator("button", { hasText: status }).click();
	};
	const statuses = async () =>
		(await asked(control)).at(-1)?.getAll("statuses[]").length;
	await choose("Finished");
	await expect.poll(statuses).toBe(1);
	// Choosing the same status again takes the choice back, and all five are asked for as at the
	// start.
	await choose("Finished");
	await expect.poll(statuses).toBe(5);

	await page.locator("kv-my-games header .rank button").click();
	// Sorting by rank gives up the months: the dividers go, and the request no longer has a group.
	await expect(months(page)).toHaveCount(0);
	const sorted = await lastAsked(control);
	expect(sorted).toMatchObject({ order: "rank", descending: "true" });
	expect(sorted).not.toHaveProperty("group");

	const wanted = (await ids(page).first().textContent()) ?? "";
	await page.getByRole("button", { name: "Last page" }).click();
	// Ten games in April and 21 in March make 31, so a page size that divides 30 leaves one for
	// the last page.
	await expect(ids(page)).toHaveCount(1);
	await expect(ids(page)).not.toHaveText(wanted);
	const search = page.locator("kv-my-games input[type=search]");
	// The list writes the number with a #, which the search field is not given. The game searched
	// for is not on the page shown, so the search has to reach beyond it.
	await search.fill(wanted.replace("#", "").trim());
	await expect(ids(page)).toHaveText([wanted]);
	await search.fill("999999");
	await expect(page.getByText("No game has this number.")).toBeVisible();
});

test("each visit shows how things stand now, and every address its history", async ({
	page,
	control,
	signIn,
}) => {
	await signIn("marcus@example.com");
	await control.offer();
	const [id] = await played(control, [april(2, "12:00")], { buyIn: 10 });
	await control.forget();
	await page.goto("/my-games/betting");
	await expect(page.locator("kv-my-bets")).toBeVisible();
	// Opening the bets directly must not load the games that are out of sight.
	expect(await asked(control)).toEqual([]);
	await expect(page.locator("zxt-my-games-page kv-tabs")).toHaveCount(0);

	const menu = page.getByRole("navigation");
	await page.goto("/my-games");
	// A locator is looked up anew at each use, so this one also serves after the list has been
	// left and opened again.
	const status = page.locator("kv-my-games kv-row kv-tournament-status");
	await expect(status).toHaveText("Finished");
	await page.getByText("Forecasts", { exact: true }).click();
	await expect(page.locator("kv-my-games")).toHaveCount(0);
	await menu.getByRole("link", { name: "About" }).first().click();
	// Changed while another page is open. "Called off" can then appear only if the return asks
	// again instead of showing what was loaded before.
	await control.change(`game/tournaments/${id}`, { status: "cancelled" });
	await menu.getByRole("link", { name: "My games" }).first().click();
	await expect(status).toHaveText("Called off");
});
