/*
 * Shows lists of payments, game movements and tickets, for a player and for administrators, along
 * with an empty list and a failed one. The records are made once at import and shared by the
 * examples. The examples go through shown, which assigns the data straight to a new list.
 */
import { Provider, TransactionRequest } from "../../kvw/source/models/tillora";
import { TournamentTicket } from "../../kvw/source/models/tournament-ticket";
import { User } from "../../kvw/source/models/user";
import tickets from "../../kvw/source/organisms/tickets/tickets";
import transactionsAdminFinancial from "../../kvw/source/organisms/transactions-admin-financial/transactions-admin-financial";
import transactionsFinancial from "../../kvw/source/organisms/transactions-financial/transactions-financial";
import transactionsGaming from "../../kvw/source/organisms/transactions-gaming/transactions-gaming";
import dates from "../../kvw/source/services/texts/dates";
import type { Control } from "../control";

/**
 * There is one payment per word, and the position of the word decides its provider, operation,
 * amount and day.
 */
const STATUSES =
	"requested pending processing approved rejected canceled declined expired";

const [card, bank] = Provider.create([
	{ id: 9101, name: "Credit Card" },
	{ id: 9104, name: "Bank Transfer" },
]);

/**
 * Index 1, pending, is a withdrawal by bank of 12.5 * 7 = 87.5; index 4, rejected, is a deposit by
 * card of 12.5 * 2401 = 30012.5. At index 5 the exponent starts again from 0. The dates go back
 * one day per payment from 30 May, as month 4 is May.
 */
const payments = STATUSES.split(" ").map((status, index) =>
	TransactionRequest.create({
		id: 96_100 + index,
		status,
		providerId: (index % 2 ? bank : card)?.id,
		operation: index % 2 ? "withdraw" : "deposit",
		amount: 12.5 * 7 ** (index % 5),
		fee: 1.5,
		comment: status === "rejected" && "The account belongs to somebody else",
		createdAt: new Date(2026, 4, 30 - index, 18, 45).toISOString(),
	}),
);

// Plain objects: without a wallet its records don't find each other.
const movements = (
	[
		["buyin_refund", 2, "fantasy", "cancelled"],
		["distribute", 1250.5, "exchange", "distributed"],
		["buyin", -10, "fantasy", "pending"],
		["buyin", -7.5, "moxley", "lost"],
		["deposit", 50],
	] as const
).map(([kind, amount, game, status], index) => ({
	id: 96_100 + index,
	kind,
	amount: Math.abs(amount),
	type: amount < 0 ? "debit" : "credit",
	createdAt: dates(new Date(2026, 4, 30 - index, 18, 45)),
	bet: game && { uid: 8900 + index, status, pool: { game, uid: 1041 } },
}));

const [player, admin] = User.create([
	{ id: 9105, uid: 9105, name: "anna", role: "user" },
	{ id: 9106, uid: 9106, name: "ada", role: "admin" },
]);

/**
 * The ticket of 10 belongs to tournament 1041, the one of 5 to none. Both refer to the two users
 * above, who must exist first.
 */
const given = TournamentTicket.create(
	[10, 5].map((buyIn, index) => ({
		id: 96_100 + index,
		buyIn,
		tournamentId: index ? null : 1041,
		userId: player?.id,
		approverId: admin?.id,
		comment: "Welcome",
		createdAt: "2026-05-30T18:45:00Z",
		updatedAt: "2026-05-30T18:45:00Z",
	})),
);

/** The kit has no server to ask for these. */
const shown = <E extends HTMLElement>(list: E, properties: object): E => {
	// The empty functions hide the element's own attached and changed. The given properties are
	// assigned last and win, which is how "Not loaded" turns the state into failed.
	const fields = { attached() {}, changed() {}, listing: { state: "loaded" } };
	list.style.width = "100%";
	return Object.assign(list, fields, properties);
};

export default {
	title: "Histories of money",
	examples: {
		"Deposits and withdrawals": () =>
			shown(transactionsFinancial(), {
				transactionRequests: payments,
				total: 40,
			}),
		"Deposits and withdrawals, for administrators": () =>
			shown(transactionsAdminFinancial(), {
				transactionRequests: payments,
				total: 40,
				offer: {},
			}),
		"Movements of games": () =>
			shown(transactionsGaming(), { transactions: movements, user: player }),
		"Movements, for administrators": () =>
			shown(transactionsGaming(), { transactions: movements, user: admin }),
		Tickets: () => shown(tickets(), { tournamentTickets: given, user: player }),
		"Tickets, for administrators": () =>
			shown(tickets(), { tournamentTickets: given, user: admin }),
		"Nothing yet": () =>
			shown(transactionsFinancial(), { transactionRequests: [] }),
		"Not loaded": () =>
			shown(transactionsFinancial(), { listing: { state: "failed" } }),
	},
} satisfies Control;
