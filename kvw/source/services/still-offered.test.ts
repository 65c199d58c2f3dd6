/*
 * Puts both loaders through one case: an outcome known before the request but absent from the
 * answer leaves its book, while one that arrives in the meantime stays.
 */
import "../lib/model/testing";
import { expect, test, vi } from "vitest";
import { server } from "../lib/model/testing";
import { RealMatch } from "../models";
import { Bet, Book, Odds } from "../models/betting";
import { loadBooks } from "./bookmaking/load";
import { loadOffer } from "./tournaments/match-books";

vi.mock("../molecules/books/books", () => ({}));

test.each([
	["operators", loadBooks],
	["players", loadOffer],
])("%s see no outcome that others have deleted", async (who, load) => {
	// Separate id ranges keep the two runs from sharing records.
	const id = who === "players" ? 100 : 200;
	const match = RealMatch.create({ id });
	const book = Book.create({ id, game: "range", event: "points" });
	const line = (odds: number, row: number) =>
		Odds.create({ id: odds, book, row, over: true, realMatch: match });
	const [gone, left] = [line(id + 1, 0), line(id + 2, 1)];
	const bet = Bet.create({ odds: gone });
	let late: Odds | undefined;
	server.reply = () => {
		// The services don't know it yet when they are asked.
		late = line(id + 3, 2);
		// The book changes its event while the request is under way: the removed outcome must keep
		// "points", while the remaining one follows to "goals".
		book.event = "goals";
		return { books: [{ id }], odds: [{ id: left.id, bookId: id }] };
	};
	await load(match);
	// The answer names neither gone nor late, but only gone was there before the request.
	expect(book.odds).toEqual([left, late]);
	// A slip tells what was picked all the same.
	expect([bet.odds?.book, bet.odds?.event, left.event]).toEqual([
		book,
		"points",
		"goals",
	]);
});
