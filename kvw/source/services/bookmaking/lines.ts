import { Book } from "../../models/book";
import type { BookRow } from "../../models/book-row";
import { Odds } from "../../models/odds";
import type { RealMatch } from "../../models/real-match";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import type { RealTeam } from "../../models/real-team";
import { eventOf, lineOf, priceOf, type } from "./typed";

/** Who sets the prices: the operator, or those who bet against one another. */
export type BookKind = "not_exchange" | "exchange";

export const kindOf = ({ isExchange }: Book): BookKind =>
	isExchange ? "exchange" : "not_exchange";

/** The statistics that players' lines are about. */
export const lineEvents = [
	"points",
	"goals",
	"assists",
	"yellow_card",
	"red_card",
] as const;

/** Whether the book's outcomes lie over and under a line. */
export const hasLines = ({ game }: Book): boolean =>
	game === "pivot" || game === "range";

/** Whether the outcomes are told by their line and side, not by their place in the list. */
export const isByRow = (book: Book): boolean =>
	hasLines(book) && book.bookType !== "over_under_x_amount";

const playerOf = ({ odds }: Book): number | null | undefined =>
	odds.find(({ realPlayerId }) => realPlayerId)?.realPlayerId;

/** Whether these are a player's lines. */
export const isAboutPlayer = (book: Book): boolean => Boolean(playerOf(book));

/** Whether both offer lines of the same player. */
export const isBeside = (one: Book, other: Book): boolean =>
	hasLines(one) &&
	hasLines(other) &&
	isAboutPlayer(one) &&
	playerOf(one) === playerOf(other);

/** The rows that there are: after some were removed or merged their numbers have gaps. */
export const rowsOf = (book: Book): BookRow[] =>
	book.rows.flatMap((row) => row ?? []);

/** Whether the exchange can show the same: who wins a match, a player's lines, or a duel of players. */
export const canBeTraded = (book: Book): boolean =>
	isAboutPlayer(book)
		? hasLines(book) || book.game === "duel"
		: book.game === "match";

/** Two books of a player with the same one offer the same lines. */
export const marketOf = (book: Book): string =>
	`${eventOf(book)} ${Boolean(book.isExchange)}`;

/** A player's team, too: the server names either of the two. */
export const teamOf = ({ realTeam, stats }: Odds): RealTeam | undefined =>
	realTeam ?? stats?.realTeam;

/** Whether somebody has bet on the book, with the operator or with others. */
export const hasBets = ({ odds }: Book): boolean =>
	odds.some(({ bets, oddsExchanges }) => bets.length || oddsExchanges.length);

/** What an outcome is about. */
const subject = ({
	realMatch,
	realPlayer,
	realTeam,
}: Pick<Odds, "realMatch" | "realPlayer" | "realTeam">) => ({
	...(realMatch && { realMatch }),
	...(realPlayer && { realPlayer }),
	...(realTeam && { realTeam }),
});

/** Who wins: a book without prices. */
export function newMatchBook(match: RealMatch): Book {
	const { awayTeam, homeTeam } = match;
	const book = Book.create({
		game: "match",
		event: "goals",
		isExchange: false,
	});
	const shared = { book, realMatch: match };
	Odds.create({ ...shared, realTeam: homeTeam });
	Odds.create({ ...shared, draw: true, odds: 1 });
	Odds.create({ ...shared, realTeam: awayTeam });
	return book;
}

/** A line for a player's points, without prices. */
export function newPlayerBook(entry: RealPlayerMatchStat): Book {
	const book = Book.create({
		game: "pivot",
		event: "points",
		isExchange: false,
	});
	for (const over of [true, false])
		Odds.create({ ...subject(entry), book, over, value: 1 });
	return book;
}

export function addLine(book: Book): void {
	const [first] = book.odds;
	if (!first) return;
	const row = Math.max(...book.odds.map((odds) => odds.row || 0)) + 1;
	for (const over of [true, false]) {
		const odds = Odds.create({ ...subject(first), book, row, over, value: 1 });
		type(odds, { value: 1 });
	}
}

/** Copies the lines of a book behind those of another, and gives the copies. */
export function copyLines(from: Book, to: Book): Odds[] {
	const start = to.rows.length + 1;
	return rowsOf(from).flatMap(({ odds: outcomes }, index) =>
		outcomes.map((odds) =>
			Odds.create({
				...subject(odds),
				book: to,
				row: start + index,
				over: odds.over,
				value: lineOf(odds),
				odds: priceOf(odds),
			}),
		),
	);
}

/** The same market for people who bet against one another. It isn't saved yet. */
export function exchangeCopy(book: Book): Book {
	const { game } = book;
	const copy = Book.create({ game, event: eventOf(book), isExchange: true });
	for (const odds of book.odds)
		Odds.create({
			...subject(odds),
			book: copy,
			row: odds.row || 0,
			over: Boolean(odds.over),
			draw: Boolean(odds.draw),
			value: lineOf(odds),
			odds: priceOf(odds),
		});
	const [first] = book.odds;
	if (game === "duel" && first && !book.odds.some(({ draw }) => draw))
		addDraw(copy, first.realMatch);
	return copy;
}

/** Between players who bet against one another a duel may end in a draw. */
export const addDraw = (duel: Book, realMatch?: RealMatch): Odds =>
	Odds.create({
		...(realMatch && { realMatch }),
		book: duel,
		row: 0,
		odds: 0,
		draw: true,
		over: false,
		value: 0,
	});
