/*
 * Tests the odds list in a browser, on two football matches, one pending and one live, each with a
 * book of two outcomes priced at 2. The books and slips are made once for the whole file and
 * answered by a mock server, so the tests share them. The first changes a price and then reads the
 * sums of the live match, the second checks the price history by itself.
 */
import "../../lib/model/testing";
import { beforeAll, expect, test } from "vitest";
import { page } from "vitest/browser";
import book from "../../../../sandbox/texts/en/book.json";
import odds_lists from "../../../../sandbox/texts/en/odds_lists.json";
import { server } from "../../lib/model/testing";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { match as makeMatch } from "../../lib/testing/match";
import { Bet, BetSlip, Book, Odds } from "../../models/betting";
import type { OddsList } from "./odds-list";
import { priceHistory } from "./price-history";
import "./odds-list";

const [coming, running] = ["pending", "live"].map((status) => {
	const match = makeMatch("football", { teams: ["Wexham", "Fjord"], status });
	// The outcomes' ids derive from the book's: book 500001 would have 5000010 and 5000011, so
	// they don't collide between the two books.
	const id = match.id + 500_000;
	const made = Book.create({ id, game: "match", event: "goals" });
	for (const [index, realTeam] of match.teams.entries())
		Odds.create({
			id: id * 10 + index,
			book: made,
			realMatch: match,
			realTeam,
			odds: 2,
			updatedAt: "2027-01-12T12:00:00",
		});
	return made;
});

/** Slips on the first outcome of both books: two of one bet, one of two. */
for (const [day, lockedOdds, size] of [
	[3, 1.8, 1],
	[2, 1.9, 1],
	[4, 1.8, 2],
] as const)
	for (const odds of [coming?.odds[0], running?.odds[0]]) {
		// The second bet of the last slip names no odds, so it belongs to no outcome in these
		// books.
		const betSlip = BetSlip.create({ stake: 10 });
		const createdAt = `2027-01-0${day}T12:00:00`;
		Bet.create({ betSlip, odds, lockedOdds, createdAt });
		if (size > 1) Bet.create({ betSlip, lockedOdds: 3, createdAt });
	}

beforeAll(() => useTexts({ book, odds_lists }));

test("a price can be changed before the match, and is saved by a press of its own", async () => {
	server.reply = ({ method, url }) => {
		if (method === "PATCH") {
			// The model takes the new price as the server would, so that after the reload the
			// typed 2.1 no longer counts as a change and the save button goes.
			if (coming?.odds[0]) coming.odds[0].odds = 2.1;
			return { book: { id: coming?.id } };
		}
		const shown = url.includes("status=running") ? running : coming;
		return { books: [{ id: shown?.id }] };
	};
	const list = await place<OddsList>(
		`<kv-odds-list game="match"></kv-odds-list>`,
	);
	const price = page.getByRole("spinbutton").first();
	const save = page.getByRole("button", { name: "Save" });
	await expect.element(price).toHaveValue(2);
	await price.fill("2.1");
	await expect.element(save).toBeVisible();
	// This is the saved price again, though written differently, so there is nothing to save.
	await price.fill("2.0");
	await expect.element(save).not.toBeInTheDocument();
	await page.getByRole("button", { name: "Price history" }).first().click();
	await expectAccessible(list);

	await price.fill("2.1");
	// Forgets the requests of the first load, so that only those caused by the press are compared.
	server.requests = [];
	await save.click();
	await expect.element(save).not.toBeInTheDocument();
	await frames(4);
	// The latest prices come first: all of the book are sent.
	expect(server.requests.map(({ method }) => method)).toEqual([
		"GET",
		"PATCH",
		"GET",
	]);
	expect(server.requests[1]?.body).toMatchObject({
		book: { odds: [{ odds: 2.1 }, { odds: 2 }] },
	});

	await page.getByRole("button", { name: "Running" }).click();
	await expect.element(price).not.toBeInTheDocument();
	// Two slips of 10, at 1.8 and 1.9: a slip with a second bet isn't about this outcome alone.
	const row = page.getByRole("row", { name: "Wexham" }).first();
	// At 1.8 and 1.9 the average is 1.85. The two stakes make 20, and a win would pay 18 + 19 =
	// 37, which is 17 more than was taken.
	await expect.element(row).toHaveTextContent(/1\.85.*20\.00.*-17\.00/);
	await expect.element(page.getByText("0.00").first()).toBeVisible();
});

// The price 1.8 was bet at on the 3rd and the 4th and counts from the 3rd. The bet at 1.9 was made
// later in the code but dated the 2nd, so the result also depends on the sorting.
test("a price is as old as the first bet at it, and the present one as its last change", () => {
	const [first] = running?.odds ?? [];
	const history = first && priceHistory(first);
	expect(history?.map(({ odds, time }) => [odds, time?.date()])).toEqual([
		[1.9, 2],
		[1.8, 3],
		[2, 12],
	]);
});
