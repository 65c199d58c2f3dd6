/*
 * Shows the ledger of books with one duel to come and one under way. Each duel is built from the
 * match down to a bet on either side, and the list then fetches its books through a replaced load
 * that picks them by status.
 */
import type { Answer } from "../../kvw/source/lib/model";
import { match } from "../../kvw/source/lib/testing/match";
import { RealPlayer } from "../../kvw/source/models";
import { Bet, BetSlip, Book, Odds } from "../../kvw/source/models/betting";
import oddsList from "../../kvw/source/organisms/odds-list/odds-list";
import type { Control } from "../control";

let ids = 98_400;

function duel(status: string, result?: number): Book {
	const realMatch = match("football", {
		teams: ["Borussia Nordkirchen", "Atlético Miravalle"],
		gameweek: 12,
		status,
	});
	const book = Book.create({ id: ids++, game: "duel", event: "points" });
	for (const [index, realTeam] of realMatch.teams.entries()) {
		const lastName = ["Fjelmark", "van den Hoogenband"][index];
		const realPlayer = RealPlayer.create({ id: ids++, lastName });
		// A result is set only if one was passed, so 0 would count as a result. With 4, the sides
		// get 4 and 5.
		const odds = Odds.create({
			id: ids++,
			book,
			realMatch,
			realTeam,
			realPlayer,
			odds: [1.85, 1.95][index],
			updatedAt: "2027-01-15T10:00:00",
			...(result !== undefined && { result: result + index }),
		});
		// The stakes are 1200 and 100. The locked odds of 1.9 lie between the present 1.85 and
		// 1.95, so one side has fallen and the other risen.
		const betSlip = BetSlip.create({ id: ids++, stake: 1200 - 1100 * index });
		const bet = { betSlip, odds, createdAt: "2027-01-14T18:30:00" };
		Bet.create({ id: ids++, ...bet, lockedOdds: 1.9 });
	}
	return book;
}

const upcoming = [duel("pending")];
const running = [duel("live", 4)];

const open = (tab: string) => () => {
	const list = oddsList({ tab });
	// The kit has no server.
	Object.assign(Book, {
		// Replaced each time an example opens, which also puts aside any load set on Book before.
		load: async ({ status }: { status: string }): Promise<Partial<Answer>> => ({
			books: status === "upcoming" ? upcoming : running,
		}),
	});
	// Only the first side of each duel is added to the history.
	for (const { odds } of [...upcoming, ...running])
		if (odds[0]) list.history.add(odds[0].id);
	return list;
};

export default {
	title: "Books as a ledger",
	examples: { "To come": open("upcoming"), "Under way": open("running") },
} satisfies Control;
