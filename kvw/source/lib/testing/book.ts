/*
 * Makes a betting market as linked records: one group, one book on it, and for each outcome an
 * assertion and its price. All take their ids from one counter.
 */
import { Assertion } from "../../models/assertion";
import { AssertionGroup, type Game } from "../../models/assertion-group";
import { Book, Odds } from "../../models/betting";

let ids = 300_000;

/** A book with a price for each outcome, which says what it is about. */
export function book(
	game: Game,
	event: AssertionGroup["event"],
	outcomes: readonly { odds: number; [about: string]: unknown }[],
	fields: object = {},
): Book {
	const group = AssertionGroup.create({ id: ids++, game, event });
	const made = Book.create({
		id: ids++,
		assertionGroupId: group.id,
		isExchange: false,
		disabled: false,
		...fields,
	});
	// The price goes to the odds; whatever else an outcome holds describes its assertion.
	for (const { odds, ...about } of outcomes) {
		const assertion = Assertion.create({
			id: ids++,
			assertionGroupId: group.id,
			...about,
		});
		Odds.create({
			id: ids++,
			odds,
			bookId: made.id,
			assertionId: assertion.id,
		});
	}
	return made;
}
