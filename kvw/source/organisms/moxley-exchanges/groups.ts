import type { Book } from "../../models/book";
import type { Translate } from "../../services/texts/translation";

/** The heading under which a book stands. Duels count their draw, too. */
function groupOf({ game, odds }: Book, t: Translate): string {
	if (game === "duel" && odds.length === 3) return t("2_way_duels");
	if (game === "duel" && odds.length === 4) return t("3_way_duels");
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
