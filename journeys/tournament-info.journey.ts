/*
 * Checks what the lobby tells about a single tournament: its price, standings and prizes, in the
 * preview on a phone and in the card beside the list on a wide screen. Each test first has
 * `arrange` set up a lobby with one tournament, and then loads the page, so that the figures on
 * screen follow from the numbers in the offer. The test of the standings also reads the recorded
 * requests, to tell an answer from the server from a change made in the page.
 */
import { phone } from "./support/devices";
import { type Control, expect, test } from "./support/journey";

/** A lobby with one tournament, entered by these teams. */
async function arrange(
	control: Control,
	offer: object,
	teams: string[] = [],
	startsIn = 3600,
): Promise<number> {
	// Time to the start is given in seconds: the default of 3600 leaves an hour, long enough for
	// registration to stay open during a test.
	const [one] = await control.offer({ startsIn, offers: [offer], teams });
	return one?.id ?? 0;
}

const names = (count: number) =>
	Array.from({ length: count }, (_, index) => `Team ${index + 1}`);

test.describe("on a phone", () => {
	test.use(phone);

	test("the preview shows what an entry costs until registration closes", async ({
		page,
		control,
	}) => {
		// The clock has to be replaced before the page loads, or the page would set its timers on
		// the real one and runFor couldn't move them.
		await page.clock.install();
		const id = await arrange(control, { buyIn: 5, rake: 0 }, ["Ann"], 40);
		await page.goto("/tournaments");
		const row = page.locator("kv-tournament-list kv-row");
		await row.tap({ position: { x: 60, y: 20 } });

		const preview = page.locator("kv-tournament-preview");
		const button = preview.locator("footer kv-button");
		await expect(preview.locator("kv-tab")).toHaveText([
			"Overview",
			"Fixtures",
			"Teams",
			"Prizes",
			"Rules",
		]);
		// The rake is 0, so the price on the button is the stake of 5 alone.
		await expect(button).toHaveText("Play (₹5.00)");

		// 75 seconds go well past the start at 40. runFor fires the timers on the way, so the
		// button has to change without a reload.
		await page.clock.runFor(75_000);
		await expect(button).toHaveText("View");
		await button.tap();
		await expect(page).toHaveURL(new RegExp(`/dashboard/${id}$`));
	});
});

test.describe("beside the lobby's list", () => {
	test.use({ viewport: { width: 1280, height: 900 } });

	test("the standings are searched, paged and live", async ({
		page,
		control,
	}) => {
		// 3 + 42 = 45 teams fill pages of 20, 20 and 5. "ann" occurs in the first three names,
		// whatever its case, and in none of the numbered ones.
		const teams = ["Ann", "Hannah", "Joanna", ...names(42)];
		const id = await arrange(control, { buyIn: 5 }, teams);
		await page.goto("/tournaments");
		const card = page.locator("kv-tournament-info-preview");
		await card.getByRole("button", { name: "Teams" }).click();

		const heading = card.getByRole("heading", { name: "Teams" });
		// The row of headings has no cells and is left out, so the counts below are counts of
		// teams.
		const rows = card.getByRole("row").filter({ has: page.getByRole("cell") });
		await expect(heading).toHaveText("Teams 45");
		await expect(rows).toHaveCount(20);

		/** The queries of the standings since the last look. */
		const queries = async () => {
			const path = `/game/tournaments/${id}`;
			const requests = await control.requests("GET", path);
			// Clearing the record after reading makes the next call return what was asked since
			// this one.
			await control.forget();
			return requests.map(({ query }) => query);
		};
		// Drops the requests of the first load, so that the search is judged by its own.
		await queries();

		const search = card.getByRole("searchbox");
		await search.pressSequentially("ann");
		await expect(heading).toHaveText("Teams 3/45");
		await expect(rows).toHaveCount(3);
		// Three keys must lead to a single request; one more would land in `others`.
		const [query, ...others] = await queries();
		expect(query).toContain("search=ann");
		expect(others).toEqual([]);

		await search.fill("");
		await expect(rows).toHaveCount(20);
		const pager = card.getByRole("navigation");
		// Pages count from 0. Two steps from page 0 lead to page=2, which holds teams 41 to 45.
		await pager.getByRole("button").nth(2).click();
		await pager.getByRole("button").nth(2).click();
		await expect(rows).toHaveCount(5);
		expect((await queries()).at(-1)).toContain("page=2");

		// The row shows a name but the event needs an id, so the team is looked up among the
		// stored records by its name.
		const last = rows.last();
		const name = await last.getByRole("button").textContent();
		const entries = await control.records<{ id: number; name: string }>(
			"game/fantasyTeams",
		);
		const entry = entries.find((one) => one.name === name);
		const live = { fantasyTeams: [{ id: entry?.id, score: 250 }] };
		await control.event("fantasy:live", live, { room: `fantasy#${id}` });
		// The event carries a score of 250 and the row shows 125, half of it. The empty list of
		// queries after this proves that the figure came with the event and that the standings
		// weren't fetched again.
		await expect(last).toContainText("125");
		expect(await queries()).toEqual([]);

		const chosen = card.locator(".row.active");
		// The letter j is also a shortcut that chooses a row. Inside the search field it must be
		// typed and choose nothing; the same key after the blur must choose one.
		await search.press("j");
		await expect(search).toHaveValue("j");
		await expect(chosen).toHaveCount(0);
		await search.fill("");
		await search.blur();
		await expect(rows).toHaveCount(20);
		await page.keyboard.press("j");
		await expect(chosen).toHaveCount(1);
	});

	test("prizes come out to the cent", async ({ page, control }) => {
		const offer = {
			buyIn: 10,
			guaranteedPrizePoolAmount: 500,
			prizeDistributionType: "normal",
		};
		// Twenty entries at 10 bring in 200 at most, less than the guarantee, so the prizes are
		// shares of 500.
		await arrange(control, offer, names(20));
		await page.goto("/tournaments");
		const card = page.locator("kv-tournament-info-preview");
		await card.getByRole("button", { name: "Prizes" }).click();
		// Rank, share and amount run together in the text: "137.04%₹185.2" is rank 1 with 37.04 %,
		// and 500 × 0.3704 = 185.20. The five shares add up to 100 % and the amounts to exactly
		// 500, so rounding neither loses nor adds a cent.
		await expect(card.locator("kv-prize-distribution kv-row")).toHaveText([
			"137.04%₹185.2",
			"226.67%₹133.35",
			"317.78%₹88.9",
			"410.37%₹51.85",
			"58.14%₹40.7",
		]);
	});

	test("row, facts and prizes speak of one pool, before anybody has entered", async ({
		page,
		control,
	}) => {
		await arrange(control, { buyIn: 5, prizeDistributionType: "normal" });
		await page.goto("/tournaments");
		const inRow = page.locator("kv-tournament-list .prize_short").last();
		const card = page.locator("kv-tournament-info-preview");
		// Without a single entry the pool already stands at ₹10, twice the stake of 5. Row, facts
		// and prizes must agree on that figure.
		await expect(inRow).toHaveText("₹10");
		await expect(card.locator(".prizepool")).toContainText("₹10");
		await card.getByRole("button", { name: "Prizes" }).click();
		await expect(card.locator("kv-prize-distribution kv-row")).toHaveText([
			"1100.00%₹10",
		]);
		// Going back to the facts shows whether opening the prizes has changed the figure in
		// either place.
		await card.getByRole("button", { name: "Overview" }).click();
		await expect(card.locator(".prizepool")).toContainText("₹10");
		await expect(inRow).toHaveText("₹10");
	});
});
