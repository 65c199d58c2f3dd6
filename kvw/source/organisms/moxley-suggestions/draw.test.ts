/*
 * Checks `draw` with fixed random numbers, so that each slip can be foretold. `book` and `price`
 * make the records of an offer, `line` is the entry that it is measured against, and `drawn`
 * returns the odds of the bets in the order in which they were drawn. The first random number
 * decides how many bets are wanted, and those after it pick places in the sorted offer.
 */
import "../../lib/model/testing";
import { expect, test } from "vitest";
import {
	Assertion,
	AssertionGroup,
	RealMatch,
	RealPlayer,
	RealTeam,
} from "../../models";
import { Book, Odds } from "../../models/betting";
import { draw, type Offer } from "./draw";

/**
 * One counter for records of all kinds, so that no id is used twice.
 */
let ids = 1;

const team = (name: string) => RealTeam.create({ id: ids++, uid: name, name });
const [own, benched, other] = [team("own"), team("benched"), team("other")];
const striker = RealPlayer.create({ id: ids++ });
const substitute = RealPlayer.create({ id: ids++ });
/**
 * One of its two teams is in `line`, which is enough for a draw in this match to fit. The foreign
 * match below has none.
 */
const match = RealMatch.create({
	id: ids++,
	realTeamIds: [other.id, benched.id],
});
const foreign = RealMatch.create({ id: ids++, realTeamIds: [other.id] });

const book = (game = "match", event = "goals") =>
	Book.create({
		id: ids++,
		assertionGroupId: AssertionGroup.create({ id: ids++, game, event }).id,
	});

/**
 * The default book is made anew with each call, so two prices stand on different books unless `in`
 * gives them the same one.
 */
const price = (about: object, { odds = 2, in: within = book() } = {}) =>
	Odds.create({
		id: ids++,
		odds,
		bookId: within.id,
		assertionId: Assertion.create({ id: ids++, ...about }).id,
	});

/**
 * The substitute is missing among the players, yet the benched team counts, as teams are those of
 * all players.
 */
const line = { realPlayers: [striker], realTeams: [own, benched] };

/** What is drawn when the random numbers are these; the last one stays. */
function drawn(offer: Offer, ...numbers: number[]) {
	// Uses up the numbers until one is left: 0.99 and 0 give 0.99 once, for the count, and then 0
	// for each pick.
	const random = () => (numbers.length > 1 ? numbers.shift() : numbers[0]) ?? 0;
	return draw({ ...line, ...offer }, 20, random).bets.map(({ odds }) => odds);
}

const pivot = () => ({ in: book("pivot", "points") });

test.each([
	["a player on the field", { realPlayerId: striker.id }, {}, true],
	["a player on the bench", { realPlayerId: substitute.id }, {}, false],
	["his team", { realTeamId: benched.id }, {}, true],
	["another team", { realTeamId: other.id }, {}, false],
	["a draw in his team's match", { realMatchId: match.id }, {}, true],
	["a draw in another match", { realMatchId: foreign.id }, {}, false],
	["a price of 1", { realPlayerId: striker.id }, { odds: 1 }, false],
	["a player's over", { realPlayerId: striker.id, over: true }, pivot(), true],
	["a player's under", { realPlayerId: striker.id }, pivot(), false],
	["a team's under", { realTeamId: own.id }, pivot(), true],
])("%s is suggested: %o %o %s", (_, about, terms, isSuggested) => {
	const odds = price(about, terms);
	// A 0 picks the first place, so the single price is drawn if it has passed the filter, and the
	// slip is empty if not.
	expect(drawn({ odds: [odds] }, 0)).toEqual(isSuggested ? [odds] : []);
});

test("players come before teams, what scores low first, and a team's under last", () => {
	const points = () => book("duel", "points");
	const under = price({ realTeamId: own.id }, pivot());
	const club = price({ realTeamId: own.id }, { in: points() });
	const late = price({ realPlayerId: striker.id }, { in: points() });
	const early = price({ realPlayerId: striker.id }, { in: book() });
	const scores = {
		realPlayer: { [striker.id]: { points: 900, goals: 3 } },
		realTeam: { [own.id]: { points: 1 } },
	};
	// Their scores are infinite, 1 × 1000, 900 and 3, as the goals count for `early`. Sorted from
	// the lowest, that is the reverse of this list. The 0.99 asks for four bets, and each 0 takes
	// the first that is left.
	const odds = [under, club, late, early];
	expect(drawn({ odds, scores }, 0.99, 0)).toEqual([early, late, club, under]);
});

// The count is 2 + floor(3 × number): 0 gives 2, 0.34 gives 2 + 1 and 0.99 gives 2 + 2.
test.each([
	[0, 2],
	[0.34, 3],
	[0.99, 4],
])(
	"a first number of %d makes %i bets, each on another book",
	(first, count) => {
		// Six books with two prices each. A second price of a book already on the slip is dropped,
		// and drawing goes on.
		const odds = Array.from({ length: 6 }, () => {
			const shared = { in: book() };
			return [
				price({ realTeamId: own.id }, shared),
				price({ realTeamId: benched.id }, shared),
			];
		}).flat();
		for (const next of [0, 0.5, 0.999]) {
			const bets = drawn({ odds }, first, next);
			expect(bets).toHaveLength(count);
			expect(new Set(bets.map((one) => one?.book)).size).toBe(count);
		}
		// Both prices are of one book, so the offer runs out after a single bet, whatever count
		// was wanted.
		expect(drawn({ odds: odds.slice(0, 2) }, first, 0.5)).toHaveLength(1);
	},
);

test("the first of nine is drawn as often as one in three", () => {
	// Equal scores keep their order. The place is floor((number × 3)²), 3 being the root of 9:
	// 0.333 gives 0.998 and so place 0, 0.334 gives 1.004 and place 1, 0.9999 gives 8.998 and
	// place 8.
	const odds = Array.from({ length: 9 }, () => price({ realTeamId: own.id }));
	expect(drawn({ odds }, 0, 0.333)[0]).toBe(odds[0]);
	expect(drawn({ odds }, 0, 0.334)[0]).toBe(odds[1]);
	expect(drawn({ odds }, 0, 0.9999)[0]).toBe(odds[8]);
});
