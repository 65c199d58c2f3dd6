/*
 * Runs two browser journeys through the builder, against a sandbox in which Marcus has the same
 * five players in two tournaments. `control` sets the sandbox up from `wish` and later reads its
 * records and requests, so the checks cover both the screen and what was stored. `exchange` must
 * come before `save`, which confirms the transfers that the first has put together. One journey
 * carries the transfers over to the other tournament; the other loses the answers on the way and
 * sends the changes again.
 */
import type { Page } from "@playwright/test";
import type { Wish } from "../sandbox/game/arranging";
import { expect, test } from "./support/journey";

/**
 * In seconds, 86,400 a day: round 7 lies two days back and round 8 is a day ahead, so the
 * transfers count for round 8.
 */
const DAY = 24 * 60 * 60;

/** Two tournaments over several rounds, which Marcus entered a round ago with the same five players. */
const wish: Wish = {
	sport: "football",
	rounds: { 7: -2 * DAY, 8: DAY, 9: 4 * DAY },
	players: [
		{ id: 101, position: "goalkeeper", club: 1, price: 5 },
		{ id: 102, position: "defender", club: 1, price: 8, name: "Kofi Asante" },
		{ id: 103, position: "midfielder", club: 2, price: 9, name: "José Marín" },
		{ id: 104, position: "forward", club: 2, price: 11 },
		{ id: 105, position: "forward", club: 1, price: 6 },
		{ id: 112, position: "defender", club: 3, price: 8, name: "Ivo Petrov" },
		{ id: 113, position: "midfielder", club: 3, price: 9, name: "Tariq Aziz" },
	],
	offers: ["Classic", "Shootout"].map((name) => ({
		name,
		gameType: "five_a_side",
		budget: 40,
		captains: 1,
		maxTransfersPerGameweek: 1,
		transferPenalty: 4,
	})),
	teams: [{ name: "marcus", lineUp: { f: [101, 102, 103, 105], c: 104 } }],
};

/** Exchanges two players of the entry that the builder shows. */
async function exchange(page: Page): Promise<void> {
	// Both pairs keep position and price (8 for 8, 9 for 9), so the line-up stays at 39 of the
	// budget of 40.
	const exchanges = [
		["Asante", "defender", "Ivo Petrov"],
		["Marín", "midfielder", "Tariq Aziz"],
	] as const;
	for (const [sold, position, bought] of exchanges) {
		const cards = page.locator("kv-field kv-player");
		await cards.filter({ hasText: sold }).locator(".remove").click();
		await page.locator(`kv-tab.${position}`).click();
		await page
			.locator("kv-team-membership")
			.filter({ hasText: bought })
			.click();
		await expect(cards).toHaveCount(5);
	}
}

async function save(page: Page): Promise<void> {
	await page.locator(".finish_step").click();
	await page.locator("kv-confirm-transfers").getByText("Make them").click();
}

test("the transfers of an entry are made in another tournament, too", async ({
	page,
	control,
	signIn,
}) => {
	const [classic, shootout] = await control.offer(wish);
	const [own, other] = [classic?.teamIds[0], shootout?.teamIds[0]];
	await signIn("marcus@example.com");
	await page.goto(`/edit/${classic?.id}/${own}`);
	await exchange(page);
	await save(page);

	const offer = page.locator("kv-related-teams");
	await expect(offer.locator("kv-row")).toHaveCount(1);
	await expect(offer.locator("kv-row")).toContainText("Shootout");
	// Two transfers, one of them free, leave one at 4 points.
	await expect(offer.locator(".penalty.negative")).toHaveText("4");
	await offer.getByRole("checkbox", { name: "Shootout" }).click();
	await offer.getByText("Change (1)").click();
	await expect(page).toHaveURL(`/dashboard/${classic?.id}/${own}/8`);

	const rounds = await control.records("game/gameweeks");
	const next = (team?: number) =>
		rounds.find((one) => one.fantasyTeamId === team && one.gameweek === 8);
	// The list must match in length, too: a second PATCH would fail here. Transfers are pairs of
	// the player who goes and the one who comes.
	expect(
		await control.requests(
			"PATCH",
			`/game/gameweeks/${next(own)?.id}/update_siblings`,
		),
	).toMatchObject([
		{
			status: 200,
			body: {
				gameweeks: [next(other)?.id],
				transfers: [
					[102, 112],
					[103, 113],
				],
				internal: {},
			},
		},
	]);
	const lineUps = await control.records<{
		id: number;
		$picks: { realPlayerId: number }[];
	}>("game/fantasyPlayerCollections");
	for (const team of [own, other]) {
		const id = next(team)?.fantasyPlayerCollectionId;
		const players = lineUps.find((one) => one.id === id)?.$picks ?? [];
		// The sort compares ids as strings, which is numeric order here, as they all have three
		// digits.
		expect(players.map(({ realPlayerId }) => realPlayerId).sort()).toEqual([
			101, 104, 105, 112, 113,
		]);
	}
});

test("changes whose answers are lost can be sent again, and are made once", async ({
	page,
	control,
	signIn,
	expectFailure,
}) => {
	expectFailure("No answer in time");
	const [classic] = await control.offer(wish);
	const [own] = classic?.teamIds ?? [];
	await signIn("marcus@example.com");
	await page.clock.install();
	// Gives the history a page before the builder, which the way back at the end must reach.
	await page.goto("/about");
	await page.goto(`/edit/${classic?.id}/${own}`);
	await exchange(page);
	/** Sends something whose answer never comes, and waits until the page gives it up. */
	const lose = async (path: string, send: () => Promise<void>) => {
		let isDone = false;
		await page.route(path, async (route) => {
			if (route.request().method() !== "PATCH") return route.fallback();
			// The server gets the request and answers, but the route is never fulfilled, so the
			// page goes on waiting.
			await route.fetch();
			isDone = true;
		});
		await send();
		await expect.poll(() => isDone).toBe(true);
		await page.clock.runFor(31_000);
		const toast = page.locator("kv-notification");
		await expect(toast).toContainText("We have no answer whether");
		await page.unroute(path);
		// Lets the notification run out, or the next loss could find this one's text and pass too
		// early.
		await page.clock.runFor(11_000);
		await expect(toast).toHaveCount(0);
	};
	await lose("**/fantasy_teams/*", () => save(page));
	// They are stored: nobody is asked whether they may cost points by now.
	await page.locator(".finish_step").click();

	const offer = page.locator("kv-related-teams");
	const apply = offer.locator(".apply");
	await offer.getByRole("checkbox", { name: "Shootout" }).click();
	await lose("**/update_siblings", () => apply.click());
	await apply.click();
	await expect(page).toHaveURL(`/dashboard/${classic?.id}/${own}/8`);
	// The entry as it was saved: two players have come for two others, once.
	const transfers = await control.records("game/gameweekTransfers");
	// Two transfers in each of two entries; carrying out either request twice would add two more.
	expect(transfers).toHaveLength(4);

	await page.goBack();
	await expect(page).toHaveURL("/about");
	await page.goForward();
	await expect(page).toHaveURL(`/dashboard/${classic?.id}/${own}/8`);
});
