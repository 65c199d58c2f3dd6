/*
 * Shows the editor that operators use for books of odds, for a match, the exchange, a player's
 * lines and a duel. Everything hangs on one football match: books are made first, then their odds,
 * then bets or exchange offers on those odds, as each step refers to the one before. All of it is
 * made once while the module loads, so examples that show the same book share its state.
 */
import type { Answer } from "../../kvw/source/lib/model";
import { match } from "../../kvw/source/lib/testing/match";
import { RealPlayer } from "../../kvw/source/models";
import {
	Bet,
	BetSlip,
	Book,
	Odds,
	OddsExchange,
} from "../../kvw/source/models/betting";
import duel from "../../kvw/source/molecules/create-duel/create-duel";
import editor from "../../kvw/source/organisms/book/book";
import type { Control } from "../control";

const game = match("football", {
	teams: ["Borussia Nordkirchen", "Atlético Miravalle"],
	gameweek: 12,
});
const [home, away] = game.teams;
const players = ["Odin Fjelmark", "Alexander van den Hoogenband"].map(
	(name, index) => {
		// The group in the pattern keeps the rest of the name after the first space: "Alexander
		// van den Hoogenband" gives "Alexander" and "van den Hoogenband".
		const [firstName, lastName] = name.split(/ (.*)/);
		return RealPlayer.create({ id: 98_900 + index, firstName, lastName });
	},
);
// The kit has no server.
Object.assign(Book, { load: async (): Promise<Partial<Answer>> => ({}) });

let ids = 98_900;

/**
 * Creates a book and one set of odds for each outcome, tied to the book and the match. Terms may
 * turn isExchange on, as they are spread after the default.
 */
function book(terms: object, ...outcomes: object[]): Book {
	const made = Book.create({ id: ids++, isExchange: false, ...terms });
	for (const outcome of outcomes)
		Odds.create({ id: ids++, book: made, realMatch: game, ...outcome });
	return made;
}

const result = [
	{ realTeam: home, odds: 2.1 },
	{ draw: true, odds: 3.3 },
	{ realTeam: away, odds: 3.4 },
];
const prices = book({ game: "match", event: "goals" }, ...result);
for (const [index, odds] of prices.odds.entries()) {
	// The three outcomes get stakes of 20, 50 and 80, at the odds they have now.
	const betSlip = BetSlip.create({ stake: 20 + 30 * index });
	Bet.create({ betSlip, odds, lockedOdds: odds.odds });
}
const exchange = book(
	{ game: "match", event: "goals", isExchange: true },
	...result,
);
// All four offers are on the home win. The last is a lay at 2.4 with 3600 matched and a commission
// of 72, or 2%.
for (const [index, type] of ["back", "lay", "back", "lay"].entries())
	OddsExchange.create({
		oddsId: exchange.odds[0]?.id,
		type,
		odds: 2.1 + index / 10,
		matchedAmount: 1200 * index,
		commission: 24 * index,
	});

/**
 * Each value comes twice, first as over and then as under: 3 makes row 0 and 6 makes row 1.
 */
const lines = book(
	{ game: "range", event: "points" },
	...[3, 3, 6, 6].map((value, index) => ({
		realPlayer: players[0],
		row: value / 3 - 1,
		over: index % 2 === 0,
		value,
		odds: 1.9,
	})),
);
const contest = book(
	{ game: "duel", event: "points" },
	...players.map((realPlayer) => ({ realPlayer, realTeam: home, odds: 1.85 })),
);

const withPlayers = () => {
	// The panel stays in a corner of the example, rather than of the page.
	const box = document.createElement("div");
	// Layout containment makes the box the frame for fixed positions inside it.
	box.style.cssText = "contain: layout; min-height: 280px";
	box.append(duel({ book: contest, match: game }));
	return box;
};

export default {
	title: "Books as operators write them",
	examples: {
		"A match": () => editor({ book: prices, match: game }),
		"Its prices": () => editor({ book: prices, match: game, editMode: true }),
		"On the exchange": () => editor({ book: exchange, match: game }),
		"Lines of a player": () => editor({ book: lines, match: game }),
		"Lines to be changed": () =>
			editor({ book: lines, match: game, editMode: true }),
		"A duel": () => editor({ book: contest, match: game }),
		"A duel in the making": withPlayers,
	},
} satisfies Control;
