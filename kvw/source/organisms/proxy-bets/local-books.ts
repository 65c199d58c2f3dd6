import { Assertion } from "../../models/assertion";
import { AssertionGroup } from "../../models/assertion-group";
import { Book, Odds, type ProxyBook } from "../../models/betting";
import type { RealMatch } from "../../models/real-match";

/** The partner's ids, told from ours: a later load finds the same records again. */
const idOf = ({ uid }: { uid: string }) => `hollix|${uid}`;

/** Turns what a partner offers on a match into books of ours. He knows teams by their names alone. */
export function localBooks(
	feed: readonly ProxyBook[],
	match: RealMatch,
): Book[] {
	const teamOf = (name: string | undefined) =>
		name
			? match.teams.find(({ storedName }) => storedName === name)
			: undefined;
	const own = feed.filter(({ proxyOdds: [first] }) => teamOf(first?.teamName));
	return own.map((offer) => {
		const { event, game, proxyOdds } = offer;
		const id = idOf(offer);
		const assertionGroup = AssertionGroup.create({ id, game, event });
		const book = Book.create({ id, assertionGroup });
		for (const price of proxyOdds) {
			const { draw, odds, over, row, teamName, value } = price;
			const assertion = Assertion.create({
				id: idOf(price),
				assertionGroup,
				realMatch: match,
				realTeam: teamOf(teamName),
				value,
				over,
				draw,
			});
			Odds.create({ id: idOf(price), book, assertion, odds, row: row || 0 });
		}
		return book;
	});
}
