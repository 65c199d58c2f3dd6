/*
 * Edits betting lines as an administrator and compares what the page shows with what the services
 * were sent and have stored. The first test adds a line to an existing book, has the same value
 * refused, and then tries to delete a line on which a bet has just been placed. The second loses
 * the answer to a new duel, changes a price and saves again, which must leave one book with the
 * later price.
 */
import { expect, test } from "./support/journey";

test("a second line joins the first, and stays where somebody has bet on it meanwhile", async ({
	control,
	expectFailure,
	page,
	signIn,
	stage,
}) => {
	await signIn("ada@example.com");
	await page.goto("/moxley/7/12/501");
	const player = page.locator(".entry", { hasText: "Miles Garrashaw" });
	// Fills in both prices with 1.9, so only the line differs between calls; a `clickCount` of 2
	// makes the save a double click.
	const add = async (line: string, clickCount = 1) => {
		await player.getByText("Add a book").click();
		for (const [name, value] of [
			["Points", line],
			["Over", "1.9"],
			["Under", "1.9"],
		] as const)
			await player
				.getByRole("spinbutton", { name: new RegExp(`^${name}: `) })
				.fill(value);
		await player.getByText("Save", { exact: true }).click({ clickCount });
	};
	const toast = page.locator("kv-notification");
	const changes = () => control.requests("PATCH", "/game/books/13");

	await player.locator(".books-count").click();
	await add("8", 2);
	// It joins the book in sight before that is stored.
	await expect(player.getByText("Save", { exact: true })).toHaveCount(0);
	await expect(player).toContainText("Points 7.5");
	await expect(toast).toHaveCount(0);
	// The double click may send one PATCH only; whatever came after the first lands in `others`.
	const [sent, ...others] = await changes();
	expect(others).toEqual([]);
	const { book } = Object(sent?.body) as {
		book: { game: string; odds: { row: number; odds: number }[] };
	};
	expect(book.game).toBe("range");
	// The book is sent whole: the line it had, 1.85 and 1.9 in row 0, goes along with the two
	// prices of the new one in row 2.
	expect(book.odds.map(({ odds, row }) => [row, odds])).toEqual([
		[0, 1.85],
		[0, 1.9],
		[2, 1.9],
		[2, 1.9],
	]);

	// The book has an 8 by now, so the page itself refuses the second: still one PATCH, and no
	// POST for another book.
	await add("8");
	await expect(player.locator(".fault")).toHaveText(
		"Two lines have the same value.",
	);
	expect(await changes()).toHaveLength(1);
	expect(await control.requests("POST", "/game/books")).toEqual([]);
	await player.getByText("Cancel").click();

	await player.getByText("Edit").click();
	const { token } = await control.signIn("anna@example.com");
	// The bet goes straight to the services while the editor is already open. It has to be
	// accepted, or the deletion below would have nothing to stop it.
	const placed = await page.request.post(`${stage.services}/game/bet_slips`, {
		headers: { Authorization: `Bearer kelvane ${token}` },
		data: {
			betSlip: { id: -1, stake: 5, bets: [{ oddsId: 1020, lockedOdds: 1.85 }] },
			uuid: crypto.randomUUID(),
		},
	});
	expect(placed.ok()).toBe(true);
	expectFailure(/^DELETE \/game\/odds\/102[01] 4/);
	expectFailure(/^error: Failed to load resource/);
	await player.locator("kv-book .fields").first().getByLabel("Delete").click();
	await expect(toast.last()).toHaveText(/Somebody has bet on this/);
	// After a reload the prices come from the services, so all four being there shows that the
	// refused deletion took nothing with it.
	await page.reload();
	await player.locator(".books-count").click();
	await expect(player.locator("kv-book .outcome")).toContainText([
		"1.85",
		"1.90",
		"1.90",
		"1.90",
	]);
});

test("a duel whose answer was lost is published once, at the prices that were typed last", async ({
	control,
	expectFailure,
	page,
	signIn,
}) => {
	expectFailure("POST /game/books");
	const books = () => control.records("game/books");
	// There are books already, so the test counts from here.
	const before = (await books()).length;
	await signIn("ada@example.com");
	await page.goto("/moxley/7/12/501");
	for (const index of [0, 1])
		await page.locator(".entry .player").nth(index).click();
	const duel = page.locator("kv-create-duel");
	const prices = duel.getByRole("spinbutton");
	await expect(prices).toHaveCount(2);
	await prices.first().fill("2.2");
	await prices.last().fill("1.7");
	const save = duel.getByText("Save", { exact: true });
	// With `times: 0` the answers go on being lost until the rule is taken back below.
	const lost = { method: "POST", path: "/game/books", lose: true, times: 0 };
	await control.next(lost);
	await save.click();
	await expect(page.locator("kv-notification")).toHaveCount(1);

	await control.send("DELETE", "next");
	await prices.last().fill("1.6");
	await save.click();
	await expect(save).toHaveCount(0);
	const stored = await books();
	// The lost attempt and the repeated one make one book between them.
	expect(stored).toHaveLength(before + 1);
	const published = async () => {
		const odds = await control.records("game/odds");
		const own = odds.filter(({ bookId }) => bookId === stored.at(-1)?.id);
		return own.map((one) => one.odds);
	};
	// Asked repeatedly, as the prices may be stored a little after the book. The 1.7 of the first
	// attempt has to give way to 1.6.
	await expect.poll(published).toEqual([2.2, 1.6]);
});
