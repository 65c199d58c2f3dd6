/*
 * Seeds the wallet with a payment history that agrees with its balances. Most payments go through
 * begin and advance with the clock set back, so locks, ledger rows and balances arise just as they
 * do for live calls. Bare request rows are added where the money has moved already or none is to
 * move. At the end, whatever part of a balance the ledger doesn't explain is written down as an
 * opening deposit.
 */
import { DAY, HOUR, MINUTE } from "../frame/clock";
import { part } from "../frame/part";
import type { Row } from "../frame/records";
import type { World } from "../frame/world";
import { book, cents } from "./bets";
import { advance, begin, isOpen } from "./payments";
import type { RequestStatus } from "./transaction-requests";

type Payer = Row<"wallet", "users">;
type Payment = [
	provider: string,
	operation: "deposit" | "withdraw",
	amount: number,
	status: RequestStatus,
	comment?: string,
];

const MARCUS = 10;
const ADA = 11;
const ANNA = 12;
const FELIX = 13;

/** His latest ones, by the hours since. What went in has gone out: he still has what he started with. */
const LATEST: [hoursAgo: number, ...Payment][] = [
	[170, "Neteller", "deposit", 40, "declined"],
	[145, "Skrill", "deposit", 35, "declined"],
	[118, "Manual Credit", "deposit", 10, "approved", "For the cancelled match"],
	[100, "Bank Transfer", "withdraw", 60, "approved"],
	[75, "Manual Credit", "deposit", 15, "requested", "For a late result"],
	[50, "Bank Transfer", "withdraw", 30, "processing"],
	[26, "Skrill", "deposit", 25, "canceled"],
	[10, "Credit Card", "deposit", 100, "approved"],
	[5, "Credit Card", "deposit", 50, "pending"],
	[2, "Bank Transfer", "withdraw", 20, "requested"],
];

/** What he did before, four times over. */
const HABITS: Payment[] = [
	["Credit Card", "deposit", 50, "approved"],
	["Skrill", "deposit", 20, "declined"],
	["Neteller", "deposit", 20, "approved"],
	["Bank Transfer", "withdraw", 70, "approved"],
	["Skrill", "deposit", 30, "expired"],
	[
		"Bank Transfer",
		"withdraw",
		45,
		"rejected",
		"The account belongs to somebody else",
	],
	["Credit Card", "deposit", 100, "canceled"],
	["Bank Transfer", "withdraw", 25, "canceled"],
];

const bank = {
	iban: "NO9386011117947",
	swift: "HARBNOKK",
	bankName: "Harbour Bank",
	bankAddress: "1 Quay Street, Oslo",
	accountNumber: "8601 11 17947",
};

/** A payment as it went, with all that it moved. */
function pay(
	world: World,
	payer: Payer,
	hoursAgo: number,
	[provider, operation, amount, status, comment]: Payment,
): void {
	const { clock, wallet } = world;
	const now = clock.now();
	const isWithdrawal = operation === "withdraw";
	const providerId =
		wallet.providers.find(({ name }) => name === provider)?.id ?? null;
	clock.at(now - hoursAgo * HOUR, () => {
		// A payment that is to end starts as "pending", because advance refuses a request that has
		// ended and moves the money only on the step from open to ended.
		const request = begin(world, payer, {
			providerId,
			operation,
			amount,
			status: isOpen({ status }) ? status : "pending",
			comment: comment ?? null,
			...(isWithdrawal && { ...bank, accountHolder: "Marcus Lind" }),
		});
		if (isOpen({ status })) return;
		// This counts from the time set by the outer call: a withdrawal begun 100 hours ago ends
		// 76 hours ago, a deposit two minutes after its start.
		clock.at(clock.now() + (isWithdrawal ? DAY : 2 * MINUTE), () =>
			advance(world, request, status, {
				info: isWithdrawal || comment ? { approverId: ADA } : null,
			}),
		);
	});
}

/** The payments behind the money that people have played with. */
function explain({ wallet }: World): void {
	for (const row of wallet.transactions.all()) {
		const { kind, $userId: userId, amount, createdAt } = row;
		if (kind !== "deposit" && kind !== "withdraw") continue;
		const isWithdrawal = kind === "withdraw";
		// The row is added directly, since begin would lock and book a withdrawal that the ledger
		// already holds. Ids 4 and 1 are the bank transfer and the credit card, whose 1.5 per cent
		// fee is repeated here: 100 gives 1.50.
		wallet.transactionRequests.add({
			userId,
			providerId: isWithdrawal ? 4 : 1,
			operation: kind,
			amount,
			fee: isWithdrawal ? 0 : cents(amount * 0.015),
			type: null,
			status: "approved",
			comment: null,
			createdAt,
			info: null,
		});
	}
}

/** Movements that few people ever see. Together they leave the balance as it was. */
function bookRarities(world: World, payer: Payer): void {
	const { clock, wallet } = world;
	// Without such a bet, betId stays undefined below and the movements are booked all the same.
	const bet = wallet.bets
		.where("userId", payer.id)
		.find(
			({ poolId, status }) =>
				status === "distributed" &&
				wallet.pools.get(poolId)?.game === "fantasy",
		);
	clock.at(clock.now() - 3 * DAY, () => {
		const betId = bet?.id;
		book(world, payer, { kind: "bonus_payback", amount: 10, betId });
		book(world, payer, { kind: "bonus_payback_refund", amount: -5, betId });
		book(world, payer, { kind: "distribute_refund", amount: -3, betId });
		book(world, payer, { kind: "guaranteed_prize_pool", amount: -2, betId });
	});
}

/** Books what people had before their first movement: with it each ledger adds up to its balance. */
function bringForward({ auth, wallet }: World): void {
	for (const { id, uid, mainAccountId } of wallet.users) {
		const rows = wallet.transactions.where("$userId", id);
		// Amounts count by the row's type, credits up and the rest down. With a balance of 100,
		// credits of 150 and debits of 80, 70 has moved and 30 is brought forward.
		const moved = rows.reduce(
			(sum, { type, amount }) => sum + (type === "credit" ? amount : -amount),
			0,
		);
		const amount = cents(wallet.accounts.need(mainAccountId).balance - moved);
		if (!amount) continue;
		// The opening row must not be later than any other, so it takes the earliest of the
		// account's creation and the user's movements. Sorting as text relies on all times having
		// the same ISO form.
		const [createdAt = ""] = [
			auth.accounts.need(uid).createdAt,
			...rows.map((row) => row.createdAt),
		].sort();
		wallet.transactions.add({
			betId: null,
			kind: "deposit",
			type: "credit",
			amount,
			operation: "deposit",
			createdAt,
			$userId: id,
			$balance: amount,
		});
	}
}

export default part({
	after: [
		"game/sample-entries",
		"wallet/bonus-codes",
		"wallet/providers",
		"wallet/users",
	],
	seed(world) {
		const { wallet, clock } = world;
		const { transactionRequests: requests, users } = wallet;
		// This has to come before the payments below: they book deposits and withdrawals too, and
		// each would get a second request.
		explain(world);

		const marcus = users.need(MARCUS);
		// A round leaves the balance as it was: 50 and 20 are approved going in, 70 going out.
		const before = [HABITS, HABITS, HABITS, HABITS].flat();
		for (const [index, payment] of before.entries()) {
			// The oldest comes first: 32 payments, 66 hours apart, run from 2312 to 266 hours ago.
			// All are over before the latest ones begin at 170, and the gap leaves a withdrawal
			// its day to end.
			pay(world, marcus, 200 + (before.length - index) * 66, payment);
		}
		// A ticket moves no money, so it skips begin and advance, which would book it as a
		// deposit.
		requests.add({
			userId: MARCUS,
			providerId: null,
			operation: "deposit",
			amount: 5,
			fee: 0,
			type: "TournamentTicket",
			status: "approved",
			comment: null,
			createdAt: clock.time(-190 * HOUR),
			info: { approverId: ADA },
		});
		for (const [hoursAgo, ...payment] of LATEST) {
			pay(world, marcus, hoursAgo, payment);
		}
		bookRarities(world, marcus);

		// The money that Anna has locked.
		requests.add({
			userId: ANNA,
			providerId: 4,
			operation: "withdraw",
			amount: 3,
			fee: 0,
			type: null,
			status: "requested",
			comment: null,
			createdAt: clock.time(-DAY),
			info: null,
			...bank,
			accountHolder: "Anna Holm",
		});

		// What those have paid in last month whom a campaign has brought.
		const month = new Date(clock.now());
		// Setting the day together with the month avoids an overflow: from 31 March, the month
		// alone would give 31 February and land in March again. In January this leads to December
		// of the year before.
		month.setUTCMonth(month.getUTCMonth() - 1, 5);
		const hoursAgo = (clock.now() - month.getTime()) / HOUR;
		const brought = users.filter(
			({ id, campaignId }) => id > 1000 && campaignId != null,
		);
		// Each payer pays 10 more and a day later than the one before: 20 on the 5th, 30 on the
		// 6th.
		for (const [index, payer] of brought.entries()) {
			const amount = 20 + index * 10;
			const payment: Payment = ["Credit Card", "deposit", amount, "approved"];
			pay(world, payer, hoursAgo - index * 24, payment);
		}

		const felix = users.need(FELIX);
		book(world, felix, { kind: "affiliate_share", amount: 12.5 });
		// This stays last, because a movement booked afterwards would be missing from the sums
		// that the opening amounts rest on.
		bringForward(world);
	},
});
