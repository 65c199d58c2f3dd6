import type { Row } from "../frame/records";
import type { World } from "../frame/world";
import type { AssertionGroup } from "./assertion-groups";
import type { Assertion } from "./assertions";
import { decide } from "./book-results";
import type { Book } from "./books";
import { OVER } from "./form";
import { booksOn, oddsIn } from "./markets";

type Match = Row<"game", "realMatches">;
type Member = Row<"game", "realTeamMemberships">;

/** What is left of a fair price. */
const SHARE = 0.94;

export const priceOf = (chance: number): number =>
	Math.round((SHARE / chance) * 100) / 100;

export type Outcome = Pick<
	Assertion,
	"realTeamId" | "realPlayerId" | "position" | "value" | "over" | "draw"
> & { odds: number; row?: number };

export interface Terms extends Omit<AssertionGroup, "id"> {
	isExchange?: boolean;
	/** Whom it is about first, if not the match as a whole. */
	playerId?: number;
	/** A number that people know it by. */
	id?: number;
}

/** The match's book of this kind. */
export const bookOn = (
	world: World,
	match: Match,
	{ game: kind, event, isExchange = false, playerId }: Terms,
): Book | undefined =>
	booksOn(world, match).find((one) => {
		const { game } = world;
		const group = game.assertionGroups.need(one.assertionGroupId);
		const [first] = oddsIn(world, one);
		return (
			group.game === kind &&
			group.event === event &&
			one.isExchange === isExchange &&
			first?.[1].realPlayerId === playerId
		);
	});

/** Opens a book on a match, unless it has one like it. Those with numbers are opened in any case. */
export function open(
	world: World,
	match: Match,
	terms: Terms,
	outcomes: () => Outcome[],
): Book {
	const { game, clock } = world;
	const { game: kind, event, isExchange = false, id } = terms;
	const known = id ? undefined : bookOn(world, match, terms);
	if (known) return known;
	// Each has a group of its own: with another line it becomes another game.
	const group = game.assertionGroups.add({ game: kind, event });
	const book = game.books.add({
		id,
		assertionGroupId: group.id,
		isExchange,
		disabled: false,
	});
	for (const { odds, row = 0, ...outcome } of outcomes()) {
		const assertion = game.assertions.add({
			assertionGroupId: group.id,
			realMatchId: match.id,
			...outcome,
		});
		game.odds.add({
			bookId: book.id,
			assertionId: assertion.id,
			odds,
			row,
			disable: false,
			updatedAt: clock.time(),
		});
	}
	if (OVER.includes(match.status)) decide(world, book);
	return book;
}

/** Who wins a match of two teams. */
export function matchBook(
	world: World,
	match: Match,
	{ isExchange }: Pick<Terms, "isExchange"> = {},
): Book {
	const terms = { game: "match", event: "goals", isExchange } as const;
	return open(world, match, terms, () => {
		const home = world.random(`odds ${match.id}`).normal(0.5, 0.12);
		const chance = Math.min(0.8, Math.max(0.2, home));
		const drawn = 0.24;
		const sides = match.realTeamIds.map((realTeamId, index) => ({
			realTeamId,
			odds: priceOf((index ? 1 - chance : chance) * (1 - drawn)),
		}));
		return [...sides, { draw: true, odds: priceOf(drawn) }];
	});
}

/** Both sides of a line. */
export const line = (
	value: number,
	over: number,
	under: number,
	more: Partial<Outcome> = {},
): Outcome[] => [
	{ ...more, value, over: true, odds: over },
	{ ...more, value, over: false, odds: under },
];

/** Whether a player reaches what he usually does. */
export function playerBook(
	world: World,
	match: Match,
	{ realPlayerId, realTeamId, position, pointsPerGame }: Member,
): Book {
	const playerId = realPlayerId;
	const terms = { game: "pivot", event: "points", playerId } as const;
	return open(world, match, terms, () => {
		const random = world.random(`odds ${match.id} ${realPlayerId}`);
		const chance = random.whole(35, 65) / 100;
		const [over, under] = [priceOf(chance), priceOf(1 - chance)];
		const player = { realPlayerId, realTeamId, position };
		return line(Math.max(1, pointsPerGame), over, under, player);
	});
}
