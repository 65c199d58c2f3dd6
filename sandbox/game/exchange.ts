import type { Call } from "../frame/call";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";
import { afford, cents, place } from "../wallet/bets";
import { keepLimit } from "../wallet/limits";
import type { Book } from "./books";
import { matchesOf } from "./markets";
import { takesStakes } from "./odds";
import type { OddsExchange } from "./odds-exchanges";

/** What is left for others to answer. */
const openStake = ({ status, stake, matchedAmount }: OddsExchange): number =>
	status === "pending" ? cents(stake - matchedAmount) : 0;

/** What somebody loses who is wrong: against an outcome that is what the other one wins. */
export const riskOf = ({
	type,
	odds,
	stake,
}: Pick<OddsExchange, "type" | "odds" | "stake">): number =>
	type === "back" ? stake : cents(stake * (odds - 1));

/** The open orders on these books. */
export const ordersIn = ({ game }: World, books: readonly Book[]) =>
	books
		.flatMap(({ id }) => game.odds.where("bookId", id))
		.flatMap(({ id }) => game.oddsExchanges.where("oddsId", id))
		.filter((order) => openStake(order) > 0);

/** The markets of each season's exchange that take orders. */
export function openMarkets(world: World): Map<number, Book[]> {
	const { books, odds } = world.game;
	const markets = new Map<number, Book[]>();
	for (const book of books.where("isExchange", true)) {
		const [match] = matchesOf(world, book);
		const isOpen = odds
			.where("bookId", book.id)
			.some((one) => takesStakes(world, one));
		if (!match || !isOpen) continue;
		const those = markets.get(match.seasonId);
		if (those) those.push(book);
		else markets.set(match.seasonId, [book]);
	}
	return markets;
}

type Terms = Pick<OddsExchange, "oddsId" | "type" | "odds" | "stake"> & {
	counterBetId?: number;
	userId: number;
};

/** Writes an order down and, if it answers another one, matches the two as far as they go. */
export function store(
	{ game, clock }: World,
	{ userId, ...terms }: Terms,
	id = game.oddsExchanges.nextId,
): OddsExchange {
	const order = game.oddsExchanges.add({
		id,
		...terms,
		status: "pending",
		matchedAmount: 0,
		commission: 0,
		payout: cents(terms.stake * terms.odds),
		liability: riskOf(terms),
		createdAt: clock.time(),
		$userId: userId,
	});
	const other = game.oddsExchanges.get(terms.counterBetId);
	if (!other) return order;
	const amount = Math.min(openStake(order), openStake(other));
	for (const one of [order, other])
		one.matchedAmount = cents(one.matchedAmount + amount);
	return order;
}

/** Lets somebody of the crowd answer an order, or a part of it. */
export function answer(
	world: World,
	order: OddsExchange,
	userId: number,
	amount = openStake(order),
): void {
	const stake = Math.min(amount, openStake(order));
	if (!(stake > 0)) refuse("closed");
	const { id: counterBetId, oddsId, odds } = order;
	const type = order.type === "back" ? "lay" : "back";
	store(world, { oddsId, odds, type, stake, counterBetId, userId });
	world.toAll("exchange:reload");
}

interface Sent {
	exchange?: Partial<Record<keyof OddsExchange, unknown>>;
}

/** Places an order. Its refusals are texts of the form that sends it. */
export function order(call: Call): object {
	const { world, body } = call;
	const { game } = world;
	const user = call.signedIn();
	const payer = call.payer();
	const { exchange: sent = {} } = (body.bets ?? {}) as Sent;
	const [odds, stake] = [Number(sent.odds), cents(Number(sent.stake))];
	const { type } = sent;
	const isSound =
		odds > 1 && Number.isFinite(odds) && stake > 0 && Number.isFinite(stake);
	if (!isSound || (type !== "back" && type !== "lay")) return refuse("invalid");

	// It may have been deleted since the form was opened.
	const outcome = game.odds.get(Number(sent.oddsId));
	const isTraded = outcome && game.books.need(outcome.bookId).isExchange;
	if (!isTraded || !takesStakes(world, outcome)) return refuse("closed");
	const counterBetId = Number(sent.counterBetId) || undefined;
	const other = game.oddsExchanges.get(counterBetId);
	const isAnswer =
		other?.oddsId === outcome.id &&
		other.type !== type &&
		other.odds === odds &&
		openStake(other) > 0;
	if (counterBetId && !isAnswer) refuse("closed");

	const terms = {
		oddsId: outcome.id,
		type,
		odds,
		stake,
		counterBetId,
	} as const;
	const amount = riskOf(terms);
	keepLimit(world, payer, amount);
	if (!afford(world, payer, amount)) refuse("not_enough_money");
	const id = game.oddsExchanges.nextId;
	place(world, payer, { game: "exchange", pool: id, uid: id, amount });
	const placed = store(world, { ...terms, userId: user.id }, id);
	world.toAll("exchange:reload");
	// What is matched in full has left the market.
	return {
		oddsExchanges: [placed, ...(other ? [other] : [])].filter(openStake),
	};
}
