/*
 * Sets up a betting exchange around one football match: `fixture` makes the match, `exchangeBook`
 * makes a book with its outcomes, and `order` puts back and lay orders on one of them. The book is
 * returned without its odds, which point to it by `bookId`.
 */
import { AssertionGroup } from "../../models/assertion-group";
import { Book, Odds, OddsExchange } from "../../models/betting";
import { RealMatch } from "../../models/real-match";
import { RealPlayer } from "../../models/real-player";
import { RealTeam } from "../../models/real-team";
import type { Season } from "../../models/season";
import { tournament } from "./tournament";

let ids = 700_000;

export type Orders = readonly [
	type: "back" | "lay",
	odds: number,
	stake: number,
][];

/** Puts orders on an outcome. */
export const order = (odds: Odds, orders: Orders): OddsExchange[] =>
	orders.map(([type, price, stake]) =>
		OddsExchange.create({
			id: ids++,
			oddsId: odds.id,
			type,
			odds: price,
			stake,
			status: "pending",
		}),
	);

/** A football season with a match to come. */
export function fixture(): { season: Season; match: RealMatch } {
	// The counter in the name gives each call a league name of its own.
	const { seasons = [] } = tournament(
		{},
		{ sport: "football", leagues: [`Northern League ${ids++}`] },
	);
	const season = seasons[0] as Season;
	const realTeamIds = ["Pinara", "Northfield"].map(
		(name) => RealTeam.create({ id: ids++, name }).id,
	);
	const match = RealMatch.create({
		id: ids++,
		seasonId: season.id,
		gameweek: 12,
		realTeamIds,
		status: "pending",
		startTime: "2027-03-07T18:30:00.000Z",
	});
	return { season, match };
}

const person = (firstName: string, lastName: string) =>
	RealPlayer.create({ id: ids++, firstName, lastName });

/** A book of the exchange on the match. */
export function exchangeBook(
	match: RealMatch,
	game: "match" | "duel" | "pivot" = "match",
): Book {
	const event = game === "match" ? "goals" : "points";
	const group = AssertionGroup.create({ id: ids++, game, event });
	const book = Book.create({
		id: ids++,
		assertionGroupId: group.id,
		isExchange: true,
	});
	// The given fields come last, so a pivot's row replaces the zero.
	const add = (fields: object) =>
		Odds.create({
			id: ids++,
			bookId: book.id,
			realMatchId: match.id,
			row: 0,
			...fields,
		});
	const [home, away] = match.realTeamIds ?? [];
	if (game === "pivot") {
		const realPlayerId = person("Lena", "Ek").id;
		// Gives two rows of two outcomes: over and not over 2 in row 0, over and not over 3 in row
		// 1. All four are about one player of the home team, and no draw is added.
		for (const [row, value] of [2, 3].entries())
			for (const over of [true, false])
				add({ realPlayerId, realTeamId: home, value, over, row });
		return book;
	}
	const isDuel = game === "duel";
	// In a match the outcome is the team alone; in a duel a new player joins it. Spreading false
	// adds nothing.
	add({
		realTeamId: home,
		...(isDuel && { realPlayerId: person("Jonas", "Lind").id }),
	});
	add({
		realTeamId: away,
		...(isDuel && { realPlayerId: person("Mateo", "Ré").id }),
	});
	add({ draw: true });
	return book;
}
