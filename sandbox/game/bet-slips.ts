import type { Call } from "../frame/call";
import { resource } from "../frame/part";
import { refuse } from "../frame/refusal";
import { cents, place } from "../wallet/bets";
import { type Bet, type BetStatus, together } from "./bets";
import { statsIn } from "./books";
import { takesStakes } from "./odds";

/** A ticket of the sportsbook: all its bets must win. */
export interface BetSlip {
	id: number;
	/** Who placed it. */
	userId: number;
	stake: number;
	/** The most that it can pay. */
	maxWin: number;
	status: BetStatus;
	createdAt: string;
	/** The prices of its bets multiplied. One that has given its stake back counts for 1. */
	$odds: number;
	/** Why its operator's system could not be told of it. */
	$failure?: string;
}

declare module "../frame/records" {
	interface GameRecords {
		betSlips: BetSlip;
	}
}

/** What both tables of bets show and sort by. */
interface Placed {
	id: number;
	createdAt: string;
	stake: number;
	status: BetStatus;
	/** That of an order is known. */
	payout?: number;
}

/** One page of somebody's bets, sorted by a column of their table: the newest first unless told otherwise. */
export function pageOfBets<T extends Placed>(
	call: Call,
	bets: readonly T[],
	oddsOf: (bet: T) => number,
): T[] {
	const columns: Record<string, (bet: T) => string | number> = {
		created: (bet) => bet.createdAt,
		betslip: (bet) => bet.id,
		stake: (bet) => bet.stake,
		odds: oddsOf,
		payout: (bet) =>
			bet.payout ?? (bet.status === "lost" ? 0 : bet.stake * oddsOf(bet)),
		status: (bet) => bet.status,
	};
	const name = call.text("order") ?? "created";
	const by = columns[name] ?? ((bet: T) => bet.createdAt);
	const rising = call.text("descending") === "false" ? 1 : -1;
	const sorted = bets.toSorted((a, b) => {
		const [one, other] = [by(a), by(b)];
		if (one === other) return b.id - a.id;
		return one > other ? rising : -rising;
	});
	return call.page(sorted, 15);
}

interface Sent {
	stake?: unknown;
	bets?: Partial<Pick<Bet, "oddsId" | "lockedOdds">>[];
}

/** Places a slip, at the prices that its owner has confirmed: they may have moved since. */
function bet(call: Call): object {
	const { world, body } = call;
	const { game, clock } = world;
	const user = call.signedIn();
	const sent = (body.betSlip ?? {}) as Sent;
	const stake = cents(Number(sent.stake));
	const picks = Array.isArray(sent.bets) ? sent.bets : [];
	const isSound =
		stake > 0 &&
		Number.isFinite(stake) &&
		picks.length > 0 &&
		new Set(picks.map(({ oddsId }) => oddsId)).size === picks.length &&
		picks.every(({ lockedOdds }) => Number(lockedOdds) > 1);
	if (!isSound) refuse("bet_slips.invalid");
	for (const { oddsId } of picks) {
		// It may have been deleted since it was picked.
		const odds = game.odds.get(oddsId);
		const isOffered =
			odds && odds.odds > 1 && !game.books.need(odds.bookId).isExchange;
		if (!isOffered || !takesStakes(world, odds)) refuse("bet_slips.closed");
	}
	const $odds = together(picks.map(({ lockedOdds }) => Number(lockedOdds)));
	const id = game.betSlips.nextId;
	// Who can't pay leaves no slip behind.
	const stakes = { game: "moxley", pool: id, uid: id, amount: stake } as const;
	place(world, call.payer(), stakes);
	const createdAt = clock.time();
	const betSlip = game.betSlips.add({
		id,
		userId: user.id,
		stake,
		maxWin: cents(stake * $odds),
		status: "pending",
		createdAt,
		$odds,
	});
	for (const { oddsId = 0, lockedOdds } of picks)
		game.bets.add({
			betSlipId: id,
			oddsId,
			lockedOdds: Number(lockedOdds),
			status: "pending",
			createdAt,
		});
	return { betSlip };
}

/** A slip with its bets and everything in their books. */
function details(call: Call): object {
	const { game } = call.world;
	const betSlip = game.betSlips.need(call.id);
	if (betSlip.userId !== call.signedIn().id) call.only("admin");
	const bets = game.bets.where("betSlipId", betSlip.id);
	const ids = new Set(bets.map(({ oddsId }) => game.odds.need(oddsId).bookId));
	const books = [...ids].map((id) => game.books.need(id));
	const odds = books.flatMap(({ id }) => game.odds.where("bookId", id));
	const realPlayerMatchStats = statsIn(call.world, books);
	return call.named({ betSlip, bets, odds, books, realPlayerMatchStats }, [
		"users",
	]);
}

export default resource({
	api: "game",
	name: "betSlips",
	show: (slip, _, asker) =>
		asker?.role === "admin" ? { ...slip, failure: slip.$failure } : slip,
	calls: {
		"POST :id/retry": (call) => {
			call.only("admin");
			call.world.game.betSlips.need(call.id).$failure = undefined;
		},
		POST: bet,
		"GET :id": details,
		GET: (call) => {
			const { game } = call.world;
			const own = game.betSlips.where("userId", call.signedIn().id);
			const betSlips = pageOfBets(call, own, (slip) => slip.$odds);
			const bets = betSlips.flatMap(({ id }) =>
				game.bets.where("betSlipId", id),
			);
			return { ...call.named({ betSlips, bets }), total: own.length };
		},
	},
});
