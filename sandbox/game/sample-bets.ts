import { DAY, HOUR } from "../frame/clock";
import type { Row } from "../frame/records";
import type { World } from "../frame/world";
import { betFor, cents, place, refund, settle } from "../wallet/bets";
import { type BetStatus, together } from "./bets";
import { matchBook, open, priceOf } from "./bookmaking";
import type { Book } from "./books";
import { store } from "./exchange";
import { oddsIn } from "./markets";
import { endOf } from "./match-collections";
import { winnerOf } from "./outcomes";
import { about } from "./sample-books";

type Match = Row<"game", "realMatches">;
type Payer = Row<"wallet", "users">;

interface Stake {
	game: "moxley" | "exchange";
	id: number;
	status: BetStatus;
	/** What is paid for it, and what it brings when it is won. */
	amount: number;
	payout: number;
}

/** Pays for a bet, and brings what it has won once its last match is over. */
function pay(
	world: World,
	payer: Payer,
	{ game, id, status, amount, payout }: Stake,
	matches: Match[],
): void {
	place(world, payer, { game, pool: id, uid: id, amount });
	const bet = betFor(world, game, id);
	if (!bet || status === "pending") return;
	const over = matches.filter((match) => match.status === "confirmed");
	const end = Math.max(...over.map((match) => endOf(world, match)));
	world.clock.at(end, () => {
		if (status === "draw") refund(world, bet);
		else settle(world, bet, status === "won" ? payout : 0);
	});
}

/** A duel between two players who got as many points: nobody could bet on that, so the stakes go back. */
function tiedDuel(world: World, match: Match): Book {
	const entries = world.game.realPlayerMatchStats
		.where("realMatchId", match.id)
		.toSorted((one, other) => other.totalPoints - one.totalPoints);
	const rivalOf = (player?: (typeof entries)[number]) =>
		entries.find(
			({ realTeamId, totalPoints }) =>
				totalPoints === player?.totalPoints && realTeamId !== player.realTeamId,
		);
	const best = entries.find(rivalOf);
	const playerId = best?.realPlayerId;
	const terms = { game: "duel", event: "points", playerId } as const;
	return open(world, match, terms, () =>
		[best, rivalOf(best)].flatMap((one) =>
			one ? { ...about(one), odds: priceOf(0.5) } : [],
		),
	);
}

/** A slip on the winners of these matches, placed some hours before the first. */
function slip(world: World, payer: Payer, userId: number, matches: Match[]) {
	const { game } = world;
	const random = world.random(`slip ${userId} ${matches.map(({ id }) => id)}`);
	const isDrawn = matches.every(
		(match) => match.status === "confirmed" && !winnerOf(match),
	);
	const bookOf = isDrawn ? tiedDuel : matchBook;
	const picks = matches.map((match) =>
		random.pick(oddsIn(world, bookOf(world, match))),
	);
	const statuses = picks.map(([, { status }], index): BetStatus => {
		const isOpen = matches[index]?.status !== "confirmed";
		return status ?? (isOpen ? "pending" : "draw");
	});
	const status =
		(["lost", "pending", "won"] as const).find((one) =>
			statuses.includes(one),
		) ?? "draw";
	const $odds = together(picks.map(([{ odds }]) => odds));
	const stake = random.pick([1, 2, 5, 7.5, 10]);
	const createdAt = world.clock.time();
	const maxWin = cents(stake * $odds);
	const { id } = game.betSlips.add({
		userId,
		stake,
		maxWin,
		status,
		createdAt,
		$odds: status === "draw" ? 1 : $odds,
	});
	for (const [index, [{ id: oddsId, odds: lockedOdds }]] of picks.entries()) {
		const status = statuses[index] ?? "pending";
		game.bets.add({ betSlipId: id, oddsId, lockedOdds, status, createdAt });
	}
	const payout = maxWin;
	const bet: Stake = { game: "moxley", id, status, amount: stake, payout };
	pay(world, payer, bet, matches);
}

/** An order of the exchange, for or against an outcome of the match. */
function order(world: World, payer: Payer, userId: number, match: Match) {
	const random = world.random(`order ${userId} ${match.id}`);
	const book = matchBook(world, match, { isExchange: true });
	const [odds, outcome] = random.pick(oddsIn(world, book));
	const type = random.pick(["back", "lay"] as const);
	const isRight = (outcome.status === "won") === (type === "back");
	const status = outcome.status ? (isRight ? "won" : "lost") : "pending";
	const stake = random.pick([2, 4, 5, 10]);
	const terms = { oddsId: odds.id, type, odds: odds.odds, stake, userId };
	const placed = store(world, terms);
	// Somebody has answered all of it.
	const { id, payout, liability: amount } = placed;
	world.game.oddsExchanges.patch(placed, {
		status,
		matchedAmount: stake,
		payout: status === "lost" ? 0 : payout,
	});
	const bet: Stake = { game: "exchange", id, status, amount, payout };
	pay(world, payer, bet, [match]);
}

/**
 * Lets somebody bet on every so many-th match of the football season, up to the coming week unless told
 * otherwise: by turns with the bookmaker and on the exchange.
 */
export function placeBets(
	world: World,
	payer: Payer,
	every: number,
	until = 7 * DAY,
): void {
	const { game, clock } = world;
	const [{ id: userId = 0 } = {}] = game.users.where("uid", payer.uid);
	const now = clock.now();
	const matches = game.realMatches
		.where("seasonId", 7)
		.filter(
			({ status, startTime }) =>
				["confirmed", "pending"].includes(status) &&
				Date.parse(startTime) < now + until,
		)
		.filter((_, index) => index % every === 0);
	for (const [index, match] of matches.entries()) {
		const start = Date.parse(match.startTime);
		clock.at(Math.min(start, now) - 6 * HOUR, () => {
			if (index % 2) order(world, payer, userId, match);
			else
				slip(
					world,
					payer,
					userId,
					matches.slice(index, index + 1 + (index % 3)),
				);
		});
	}
}
