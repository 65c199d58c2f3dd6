/*
 * Plays through the odds exchange: answering and outbidding orders, live updates of an open book,
 * a guest's order, the way between leagues and a slowly drawn page. The tests act in the browser,
 * then use control to read what the server was asked, or to add orders and announce them. Counts
 * of requests hold only from the last control.forget on, so its place among the steps matters.
 */
import { expect, test } from "./support/journey";
import { logIn } from "./support/people";
import { slowFrames } from "./support/slowness";

/**
 * The counterBetId is there only when an order answers an existing one. Odds and stake stay
 * unknown because a picked price arrives as a number and a typed one as text.
 */
interface Order {
	bets: { exchange: { odds: unknown; stake: unknown; counterBetId?: number } };
}

test("an order on the exchange is answered at its price, or outbid at another", async ({
	page,
	control,
	signIn,
}) => {
	await signIn("anna@example.com");
	await page.goto("/moxley-details-exchange/7/30");
	const home = page.locator("kv-create-odds-exchange").first();
	const prices = home.locator(".price");
	await expect(prices).toHaveText(["2.1", "2.2", "2.4", "2.6", "2.8", "2.9"]);

	await prices.getByText("2.4").click();
	// The stake sent is 50, so the winnings are 50 × (2.4 − 1) = 70.
	await expect(home.locator("output")).toHaveText("70.00");
	const create = home.getByText("Place order");
	await create.click();
	// Matched in full, both orders have left.
	await expect(prices).toHaveText(["2.1", "2.2", "2.6", "2.8", "2.9"]);
	await expect(page.locator("kv-balance")).toContainText("50");
	// The socket tells of it before its own answer does.
	await expect(create).toHaveCount(0);

	await prices.getByText("2.2").click();
	// Another price than the picked 2.2 makes this an order of its own instead of an answer to
	// that one.
	await home.getByRole("spinbutton", { name: "Back odds" }).fill("2.3");
	await create.click();
	// Whoever bets against it sees the new price first.
	await expect(prices).toHaveText(["2.1", "2.2", "2.3", "2.6", "2.8"]);

	const sent = await control.requests("POST", "/game/odds_exchanges");
	const orders = sent.map(({ body }) => (body as Order).bets.exchange);
	expect(orders).toMatchObject([
		{ odds: 2.4, stake: 50, counterBetId: expect.any(Number) },
		{ odds: "2.30", stake: 20 },
	]);
	// Needs its own check, since toMatchObject overlooks properties that it wasn't told of.
	expect(orders[1]).not.toHaveProperty("counterBetId");
});

test("each order makes an open page ask once, and who comes back misses none", async ({
	page,
	control,
}) => {
	await page.goto("/moxley-exchange/7");
	const prices = page.locator("kv-create-odds-exchange").first();
	const best = prices.locator(".price");
	await expect(best).toHaveText(["2.4", "2.6"]);
	const asked = () => control.requests("GET", "/game/odds_exchanges");
	// The page has asked for the markets, and each book for its orders.
	await expect.poll(asked).toHaveLength(2);

	const orders = await control.records<{ odds: number }>("game/oddsExchanges");
	const outbid = async (odds: number) => {
		// Leaves out the id, so that the copy with other odds is stored as a new order and doesn't
		// collide with the one at 2.4.
		const { id: _, ...terms } = orders.find((one) => one.odds === 2.4) as {
			id?: number;
		};
		await control.send("POST", "records/game/oddsExchanges", {
			...terms,
			odds,
		});
		// Comes after the order is stored, because a page that asks on this event must already
		// find it.
		await control.event("exchange:reload", {});
	};
	// Drops the two requests of the opening, so that the two at the end belong to the two orders
	// below.
	await control.forget();
	for (const odds of [2.45, 2.5]) {
		await outbid(odds);
		// Waiting for each price keeps the two events apart; close together they might be answered
		// by a single request.
		await expect(best).toHaveText([String(odds), "2.6"]);
	}
	expect(await asked()).toHaveLength(2);

	await page.getByRole("link", { name: "About" }).first().click();
	// The book must be gone before the next order is announced, or the open page would simply hear
	// of it.
	await expect(prices).not.toBeAttached();
	await outbid(2.55);
	await page.goBack();
	await expect(best).toHaveText(["2.55", "2.6"]);
	// Each order is still there, behind the best.
	await prices.locator(".name").click();
	// Three prices show on the lower side. With 2.45, 2.5 and 2.55 added, 2.4 and those below it
	// have dropped out of sight.
	await expect(best).toHaveText(["2.45", "2.5", "2.55", "2.6", "2.8", "2.9"]);
});

test("a guest signs in, and finds the order as he wrote it", async ({
	page,
	control,
}) => {
	await page.goto("/moxley-details-exchange/7/30");
	const home = page.locator("kv-create-odds-exchange").first();
	await home.locator(".price").getByText("2.4").click();
	const stake = home.getByRole("spinbutton", { name: "Stake" });
	await stake.fill("12");
	const create = home.getByText("Place order");
	await create.click();
	await expect(page.locator("kv-login")).toContainText(
		"Log in to place your order.",
	);
	await logIn(page);
	await expect(page.locator("kv-balance")).toContainText("100");
	await expect(stake).toHaveValue("12");
	// Logging in doesn't send the order by itself; it takes the second click.
	expect(await control.requests("POST", "/game/odds_exchanges")).toEqual([]);
	await create.click();
	// 100 less the stake of 12 leaves 88.
	await expect(page.locator("kv-balance")).toContainText("88");
});

test("another league leads from a book to the list, and Back to the book", async ({
	page,
}) => {
	await page.goto("/moxley-exchange");
	await expect(page).toHaveURL(/\/moxley-exchange\/7$/);
	await page.locator("kv-create-odds-exchange .name").first().click();
	await expect(page).toHaveURL(/\/moxley-details-exchange\/7\/30$/);
	const title = page.locator("kv-moxley-exchanges .title").first();
	await expect(title).toContainText(" vs ");
	const name = await title.textContent();
	await page.locator("kv-seasons-pane .season:not(.active)").first().click();
	await expect(page).toHaveURL(/\/moxley-exchange\/\d+$/);
	// The pattern above would also accept league 7, so this makes sure that the league has really
	// changed.
	await expect(page).not.toHaveURL(/\/7$/);
	await page.goBack();
	await expect(page).toHaveURL(/\/moxley-details-exchange\/7\/30$/);
	await expect(title).toHaveText(name ?? "");
	await expect(page.locator("kv-seasons-pane .active")).toContainText(
		"Meridian League",
	);
});

test("the leagues also show when answers are there before the page is drawn", async ({
	context,
	page,
}) => {
	// Has to come before the page opens, since it is the first drawing that should be late.
	await slowFrames(context, 300);
	await page.goto("/moxley-exchange");
	await expect(page).toHaveURL(/\/moxley-exchange\/7$/);
	await expect(
		page.locator("kv-moxley-exchanges .title").first(),
	).toBeVisible();
});
