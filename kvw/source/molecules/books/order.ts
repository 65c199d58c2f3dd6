import type { Book, BookType } from "../../models/book";
import type { Odds } from "../../models/odds";
import type { RealMatch } from "../../models/real-match";
import type { RealPlayer } from "../../models/real-player";

/** The kinds of a match's own books, in the order in which they show. */
const types: readonly (BookType | undefined)[] = [
	"match_to_win",
	"team_to_win_against",
	"handicap",
	"over_under_x_amount",
	"total",
];

/** Those that are about no player. Books of no kind come first. */
export const sortMatchBooks = (books: readonly Book[]): Book[] =>
	books
		.filter(({ odds }) => !odds.some(({ realPlayerId }) => realPlayerId))
		.map((book) => ({ book, place: types.indexOf(book.bookType) }))
		.sort((one, other) => one.place - other.place)
		.map(({ book }) => book);

/** How a book shows; nothing when it can't be bet on. */
export type Look = "match" | "cards" | "lines";

export function lookOf(
	{ bookType, odds }: Book,
	match: RealMatch | undefined,
	player: RealPlayer | undefined,
	isMatchBook: boolean,
): Look | undefined {
	const isOpen = !match || match.status === "pending";
	if (isMatchBook && match && isOpen) return bookType && "match";
	const isOthers = ({ realPlayerId }: Odds) =>
		player ? realPlayerId !== player.id : Boolean(realPlayerId);
	if (odds.some(isOthers)) return "cards";
	return isOpen ? "lines" : undefined;
}

/** The home team stands first and the away team last, whatever the order of the list. */
export const bySides = (odds: readonly Odds[]): Odds[] => {
	const side = ({ isAway, isHome }: Odds) => Number(isAway) - Number(isHome);
	return odds.toSorted((one, other) => side(one) - side(other));
};

/** The odds by their lines: whole numbers first, rising, and then the others as they come. */
export function groupByDisplayValue(odds: readonly Odds[]): [string, Odds[]][] {
	const groups: Record<string, Odds[]> = {};
	for (const one of odds) {
		const line = String(one.displayValue);
		groups[line] ??= [];
		groups[line].push(one);
	}
	// An object lists its keys in just this order.
	return Object.entries(groups);
}

/** Whether somebody could only mean one of the two: the same of the same player, in another book. */
export const excludes = (one: Odds, other: Odds): boolean =>
	Boolean(one.realPlayerId) &&
	one.realPlayerId === other.realPlayerId &&
	typeof one.over === typeof other.over &&
	one.book?.event === other.book?.event;
