import type { Book } from "../../models/book";
import type { Translate } from "../../services/texts/translation";

/** Duels between two or three players. The draw counts, too. */
const duels: Record<number, string> = { 3: "2_way_duels", 4: "3_way_duels" };

/** The key of the text above a duel. */
export const duelKey = ({ game, odds }: Book): string | undefined =>
	game === "duel" ? duels[odds.length] : undefined;

/** The heading under which a book stands. */
function groupOf(book: Book, t: Translate): string {
	const { game } = book;
	const key = duelKey(book);
	if (key) return t(key);
	return game === "range" ? "pivot" : (game ?? "");
}

const MATCH = "match";

/** The books by their headings: matches first, then by name. Each book learns its own. */
export function grouped(
	books: readonly Book[],
	t: Translate,
): [name: string, books: Book[]][] {
	const groups = new Map<string, Book[]>();
	for (const book of books) {
		const name = groupOf(book, t);
		book.bookGroup = name;
		groups.set(name, [...(groups.get(name) ?? []), book]);
	}
	return [...groups].sort(([one], [other]) => {
		if (one === MATCH || other === MATCH) return one === MATCH ? -1 : 1;
		return one < other ? -1 : 1;
	});
}
