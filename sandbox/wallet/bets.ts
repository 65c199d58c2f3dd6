import type { Call } from "../frame/call";
import { sortBy } from "../frame/lists";
import { resource } from "../frame/part";
import type { Row } from "../frame/records";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";
import { payerFor, tell } from "./accounts";
import { keepLimit } from "./limits";

/** One stake of a user: an entry, a slip or an exchange order. */
export interface WalletBet {
	id: number;
	poolId: number;
	userId: number;
	/** In a fantasy pool the entry's id. */
	uid: number;
	status: "pending" | "won" | "lost" | "distributed" | "cancelled";
	/** The ticket that paid. */
	ticket: number | null;
	createdAt: string;
	$stake: number;
	$rake: number;
}

declare module "../frame/records" {
	interface WalletRecords {
		bets: WalletBet;
	}
}

type Payer = Row<"wallet", "users">;
type Kind = Row<"wallet", "transactions">["kind"];

export interface Stake {
	game: "fantasy" | "exchange" | "moxley";
	/** Tournament, exchange order or slip. */
	pool: number;
	/** The entry in a tournament, else the same as the pool. */
	uid: number;
	amount: number;
	rake?: number;
	ticket?: number;
}

/** A figure without the trace that binary fractions leave: 0.1 + 0.2 is 0.3. */
export const exact = (figure: number): number => Number(figure.toPrecision(14));

/** An amount that can be paid; halves go upward, as in 1.5 × 2.15, which is 3.23. */
export const cents = (amount: number): number =>
	Math.round(exact(amount * 100)) / 100;

interface Movement {
	kind: Kind;
	/** Below zero it is taken from the user. */
	amount: number;
	betId?: number;
}

/** Moves money on the main account and writes it into the ledger. */
export function book(
	{ wallet, clock }: World,
	payer: Payer,
	{ kind, amount, betId }: Movement,
): void {
	const account = wallet.accounts.need(payer.mainAccountId);
	account.balance = cents(account.balance + amount);
	wallet.transactions.add({
		betId: betId ?? null,
		kind,
		type: amount < 0 ? "debit" : "credit",
		amount: Math.abs(amount),
		operation: kind,
		createdAt: clock.time(),
		$userId: payer.id,
		$balance: account.balance,
	});
}

/** Books a movement, if there is anything to move, and tells the user. */
export function move(world: World, payer: Payer, movement: Movement): void {
	if (movement.amount) book(world, payer, movement);
	tell(world, payer);
}

/** Whether somebody can pay this, which may be a sum of prices. */
export function afford(world: World, payer: Payer, amount: number): boolean {
	const { balance } = world.wallet.accounts.need(payer.mainAccountId);
	return balance >= exact(amount);
}

/** Takes the money for an entry, a slip or an order; refuses without enough of it. */
export function place(world: World, payer: Payer, stake: Stake): WalletBet {
	const { game, pool, uid, amount, rake = 0, ticket = null } = stake;
	const { wallet } = world;
	if (!ticket) {
		const price = amount + rake;
		keepLimit(world, payer, price);
		if (!afford(world, payer, price)) refuse("bet.user.cant_afford");
	}
	const { id: poolId } =
		wallet.pools.where("uid", pool).find((one) => one.game === game) ??
		wallet.pools.add({ game, uid: pool });
	const bet = wallet.bets.add({
		poolId,
		userId: payer.id,
		uid,
		status: "pending",
		ticket,
		createdAt: world.clock.time(),
		$stake: ticket ? 0 : amount,
		$rake: ticket ? 0 : rake,
	});
	if (!ticket) {
		const betId = bet.id;
		if (rake) move(world, payer, { kind: "rake", amount: -rake, betId });
		move(world, payer, { kind: "buyin", amount: -amount, betId });
	}
	return bet;
}

/** The stake behind an entry, a slip or an order. */
export function betFor(
	{ wallet }: World,
	game: Stake["game"],
	uid: number,
): WalletBet | undefined {
	return wallet.bets
		.where("uid", uid)
		.find(({ poolId }) => wallet.pools.get(poolId)?.game === game);
}

/** Gives a stake back, as when a tournament is called off. */
export function refund(world: World, bet: WalletBet): void {
	if (bet.status !== "pending") return;
	const payer = world.wallet.users.need(bet.userId);
	bet.status = "cancelled";
	const betId = bet.id;
	if (bet.$rake) {
		move(world, payer, { kind: "rake_refund", amount: bet.$rake, betId });
	}
	move(world, payer, { kind: "buyin_refund", amount: bet.$stake, betId });
}

/** Ends a stake with what it won. The rest of it, which nobody has answered, goes back. */
export function settle(
	world: World,
	bet: WalletBet,
	payout: number,
	rest = 0,
): void {
	if (bet.status !== "pending") return;
	bet.status = payout ? "distributed" : "lost";
	const payer = world.wallet.users.need(bet.userId);
	const betId = bet.id;
	if (rest) move(world, payer, { kind: "buyin_refund", amount: rest, betId });
	move(world, payer, { kind: "distribute", amount: payout, betId });
}

type Transaction = Row<"wallet", "transactions">;

/** The gaming ledger: what was staked and won. */
function ledger(call: Call): object {
	const { wallet } = call.world;
	const payer = payerFor(call, "user_id");
	// People know a stake and its pool by the ids of their entry and its tournament.
	const bet = (row: Transaction) => wallet.bets.get(row.betId);
	const pool = (row: Transaction) => wallet.pools.get(bet(row)?.poolId);
	const kinds = call.list("types");
	const rows = wallet.transactions
		.where("$userId", payer.id)
		.filter(
			(row) =>
				(!kinds.length || kinds.includes(row.kind)) &&
				fits(call.text("id"), row.id) &&
				fits(call.text("bet"), bet(row)?.uid) &&
				fits(call.text("pool"), pool(row)?.uid) &&
				row.createdAt.startsWith(call.text("date") ?? ""),
		);
	const value: Record<string, (row: Transaction) => string | number> = {
		id: (row) => row.id,
		bet: (row) => bet(row)?.uid ?? 0,
		pool: (row) => pool(row)?.uid ?? 0,
		game: (row) => pool(row)?.game ?? "",
		type: (row) => row.kind,
		// The screen shows an amount in the column that doesn't bear the name of its type.
		debit: (row) => (row.type === "credit" ? row.amount : 0),
		credit: (row) => (row.type === "debit" ? row.amount : 0),
		status: (row) => bet(row)?.status ?? "",
		date: (row) => row.createdAt,
	};
	const by = value[call.text("order") ?? "date"] ?? value.date;
	if (by) sortBy(rows, by);
	if (call.text("descending") !== "false") rows.reverse();
	const transactions = call.page(rows, call.number("limit") ?? 15);
	return call.named({ transactions, total: rows.length, users: [payer] }, [
		"accounts",
	]);
}

const fits = (wanted: string | undefined, value: unknown): boolean =>
	!wanted || wanted === String(value);

export default resource({
	api: "wallet",
	name: "bets",
	calls: { GET: ledger },
});
