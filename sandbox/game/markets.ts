import type { Row } from "../frame/records";
import type { World } from "../frame/world";
import type { Assertion } from "./assertions";
import type { Book } from "./books";
import type { Odds } from "./odds";
import { matchesFor } from "./outcomes";

type Match = Row<"game", "realMatches">;

/** An odds with what it is about. */
export const oddsIn = ({ game }: World, book: Book): [Odds, Assertion][] =>
	game.odds
		.where("bookId", book.id)
		.map((odds) => [odds, game.assertions.need(odds.assertionId)]);

/** The matches that decide a book: players of several may meet in a duel. */
export const matchesOf = (world: World, book: Book): Match[] => [
	...new Set(
		oddsIn(world, book).flatMap(([, outcome]) => matchesFor(world, outcome)),
	),
];

/** All books that a match has a part in, those on its round or its whole season included. */
export function booksOn({ game }: World, match: Match): Book[] {
	const { id, seasonId, gameweek } = match;
	const onRounds = game.assertions
		.where("seasonId", seasonId)
		.filter(
			({ realMatchId, round, rounds }) =>
				!realMatchId && (rounds ?? [round ?? gameweek]).includes(gameweek),
		);
	const groups = new Set(
		[...game.assertions.where("realMatchId", id), ...onRounds].map(
			({ assertionGroupId }) => assertionGroupId,
		),
	);
	// Questions and pick'em rows have groups of their own, without a book.
	return [...groups].flatMap((group) => [
		...game.books.where("assertionGroupId", group),
	]);
}

/** What an answer holds about these books, line by line: one that has moved was stored anew. */
export function contentOf({ game }: World, books: readonly Book[]) {
	const odds = books.flatMap(({ id }) =>
		game.odds.where("bookId", id).toSorted((a, b) => a.row - b.row),
	);
	const assertions = odds.map((one) => game.assertions.need(one.assertionId));
	return { books, odds, assertions };
}
