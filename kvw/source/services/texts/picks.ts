import type { Book } from "../../models/book";
import type { Odds } from "../../models/odds";
import type { Translate } from "./translation";

/** The side and the line that somebody bets on, "Over 2.5 goals": a book may have several. */
export const lineText = (t: Translate, { displayValue, event, over }: Odds) =>
	t(over ? "over" : "under", {
		value: displayValue,
		event: t(event ?? ""),
	});

/** A handicap is one in goals, unless it says what else is counted. */
export const handicapText = (
	t: Translate,
	{ event = "goals" }: Book,
): string =>
	event === "goals" ? t("handicap") : `${t("handicap")}: ${t(event)}`;

/** A team, and what it has to do. Old duels have no handicap: there it has to win, in the text of `win`. */
export function teamTexts(
	t: Translate,
	{ book, displayValue }: Odds,
	name: string,
	win = "match_to_win",
): string[] {
	const { bookType } = book ?? {};
	if (book && bookType === "handicap" && displayValue !== undefined)
		return [`${name} (${displayValue})`, handicapText(t, book)];
	return [name, t(bookType === "team_to_win_against" ? bookType : win)];
}
