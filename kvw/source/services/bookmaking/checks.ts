import type { Book } from "../../models/book";
import type { Odds } from "../../models/odds";
import type { RealMatch } from "../../models/real-match";
import { toNumber } from "../../models/rounding";
import emitter from "../emitter";
import { hasLines, isAboutPlayer, marketOf, rowsOf } from "./lines";
import { lineOf, markPrice, priceOf } from "./typed";

/** Why something can't be done to a book, as a key of the namespace "book". */
export type Fault =
	| "live_match_validate"
	| "gameweek_validate"
	| "points_required"
	| "points_validate"
	| "whole_lines"
	| "moved_line"
	| "lost_line"
	| "invalid_odds"
	| "customer_already_placed"
	| "delete_duel_validate"
	| "handicap_validate"
	| "sides_validate"
	| "outcomes_validate"
	| "one_match"
	| "never_seen";

/** Who bets 10 at a price of 1 can win nothing. */
export const isPoor = (odds: Odds): boolean => !(priceOf(odds) > 1);

export const hasPoorPrice = ({ odds }: Book): boolean => odds.some(isPoor);

/** Shows which prices a save is refused for. */
export function markPoorPrices(books: readonly Book[]): void {
	for (const one of books.flatMap(({ odds }) => odds))
		if (isPoor(one)) markPrice(one);
	emitter.emit("books:refused");
}

const linesIn = (books: readonly Book[]) =>
	books.filter(hasLines).flatMap((book) =>
		rowsOf(book).map(({ odds: [first] }) => ({
			book,
			value: first ? lineOf(first) : 0,
		})),
	);

/** Lines are typed as they are stored: who types 7.5 would offer 7. One that is there already stays. */
const hasHalfLine = (book: Book): boolean =>
	hasLines(book) &&
	book.odds.some((odds) => {
		const line = lineOf(odds);
		return !Number.isInteger(line) && line !== Number(odds.value);
	});

/** Whether the books of a player offer a line twice. */
export function hasRepeats(books: readonly Book[]): boolean {
	const offers = linesIn(books).map(
		({ book, value }) => `${marketOf(book)} ${value}`,
	);
	return new Set(offers).size < offers.length;
}

/** Why books about players can't be saved together, if there is a reason. */
export function faultOf(
	books: readonly Book[],
	match: RealMatch | undefined,
	round = match?.gameweek,
	current = match?.season?.currentRound,
): Fault | undefined {
	if (match?.status !== "pending") return "live_match_validate";
	if (Number(round) < Number(current)) return "gameweek_validate";
	if (linesIn(books).some(({ value }) => !(value > 0)))
		return "points_required";
	if (books.some(hasHalfLine)) return "whole_lines";
	if (hasRepeats(books)) return "points_validate";
	const isRefused = books.some(
		(book) => !book.isExchange && hasPoorPrice(book),
	);
	return isRefused ? "invalid_odds" : undefined;
}

/** The match, or the rounds, in which an outcome is decided. */
const placeOf = ({ realMatchId, round, rounds, seasonId }: Odds): string =>
	realMatchId ? `match ${realMatchId}` : `${seasonId} ${rounds ?? round}`;

/** Whom an outcome is about, if anybody. */
const subjectOf = ({ realPlayerId, realTeamId }: Odds): string => {
	if (realPlayerId) return `player ${realPlayerId}`;
	return realTeamId ? `team ${realTeamId}` : "";
};

const areDifferent = (keys: readonly string[]): boolean =>
	new Set(keys).size === keys.length;

/**
 * Two teams with a line each, the one as far below zero as the other above it: then exactly one of them
 * wins. They are stored half a unit higher, so that they add up to 1. Elsewhere nobody reads a handicap.
 */
function hasSoundHandicap(book: Book): boolean {
	const lines = book.odds.flatMap(({ value }) => toNumber(value) ?? []);
	if (book.game === "vnil" || isAboutPlayer(book)) return !lines.length;
	const [one, other, ...others] = lines;
	const isPair = book.odds.length === 2 && !others.length;
	return isPair && Number(one) + Number(other) === 1;
}

/** Whether every line has one price for over and one for under. */
function hasBothSides({ odds }: Book): boolean {
	const lines = odds.map((one) =>
		[placeOf(one), subjectOf(one), Number(one.value)].join(),
	);
	const sides = odds.map(({ over }, index) => `${lines[index]} ${!!over}`);
	return areDifferent(sides) && odds.length === 2 * new Set(lines).size;
}

/** Whether every outcome is another one that can come about. */
function hasOwnSubjects({ odds }: Book): boolean {
	const isNamed = odds.every((one) => one.draw || subjectOf(one));
	const subjects = odds.map((one) =>
		one.draw ? "draw" : `${placeOf(one)} ${subjectOf(one)}`,
	);
	return isNamed && areDifferent(subjects);
}

/** What isn't about players stands among the books of a match, and is read as one on that match alone. */
function isOnOneMatch(book: Book): boolean {
	if (isAboutPlayer(book)) return true;
	const sides = book.odds.filter(({ draw }) => !draw);
	const [match, ...others] = new Set(sides.map((one) => one.realMatchId));
	return Boolean(match) && !others.length;
}

/** Whether a screen has a place for it, as it will be stored: the lines of a match make no range. */
const isSeen = (book: Book): boolean =>
	isAboutPlayer(book)
		? book.game !== "vnil" && book.game !== "manual"
		: Boolean(book.bookType) && !book.isRange;

/** Why a new book of any kind can't be offered, if there is a reason. */
export function faultOfNew(book: Book): Fault | undefined {
	const { event, game, isOverUnder, odds } = book;
	if (hasPoorPrice(book)) return "invalid_odds";
	// The server says what is missing.
	if (!game || !event) return undefined;
	if (isOverUnder && odds.some(({ value }) => !(Number(value) > 0)))
		return "points_required";
	if (game === "duel" && odds.length < 2) return "delete_duel_validate";
	if (!isSeen(book)) return "never_seen";
	if (!isOnOneMatch(book)) return "one_match";
	if (isOverUnder) return hasBothSides(book) ? undefined : "sides_validate";
	if (!hasOwnSubjects(book)) return "outcomes_validate";
	const hasHandicaps = game === "duel" || game === "vnil";
	return hasHandicaps && !hasSoundHandicap(book)
		? "handicap_validate"
		: undefined;
}
