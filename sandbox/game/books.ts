import type { Call } from "../frame/call";
import { resource } from "../frame/part";
import type { World } from "../frame/world";
import { forLineUp } from "./line-up-books";

/** One market: what people can bet on. */
export interface Book {
	id: number;
	assertionGroupId: number;
	/** Whether people bet against one another, not against the operator. */
	isExchange: boolean;
	disabled: boolean;
	$seasonId?: number;
	/** Absent when it is about rounds of the season. */
	$matchId?: number;
	/** Whom it is about, if not the match as a whole. */
	$playerId?: number;
}

declare module "../frame/records" {
	interface GameRecords {
		books: Book;
	}
}

/** The books with all that they consist of. Administrators also learn who has bet on them. */
export function inFull(call: Call, books: readonly Book[]) {
	const { game } = call.world;
	const odds = books.flatMap(({ id }) => game.odds.where("bookId", id));
	const answer = {
		books,
		odds,
		assertions: odds.map((one) => game.assertions.need(one.assertionId)),
	};
	if (!call.is("admin")) return call.named(answer);
	const placed = odds.flatMap(({ id }) => game.bets.where("oddsId", id));
	const slips = new Set(placed.map(({ betSlipId }) => betSlipId));
	const stakes = {
		betSlips: [...slips].map((id) => game.betSlips.need(id)),
		// Whole slips: one with several bets says nothing about a single outcome.
		bets: [...slips].flatMap((id) => game.bets.where("betSlipId", id)),
	};
	// Their other bets bring no books along that nobody has asked for.
	return {
		...call.named(answer),
		...call.named(stakes, ["odds", "books"]),
	};
}

type Stage = "upcoming" | "running" | "ended";

const STAGES: Record<string, Stage> = {
	pending: "upcoming",
	live: "running",
	paused: "running",
	ended: "ended",
	confirmed: "ended",
};

/** The books of one kind, by how far their matches are. */
function ofKind(call: Call, kind: string): object {
	const { game } = call.world;
	const stage = call.text("status") ?? "upcoming";
	const books = game.books.filter(
		({ assertionGroupId, $matchId }) =>
			game.assertionGroups.need(assertionGroupId).game === kind &&
			STAGES[game.realMatches.get($matchId)?.status ?? "pending"] === stage,
	);
	const answer = inFull(call, books);
	return { ...answer, realPlayerMatchStats: statsIn(call.world, books) };
}

/** What the players that these books are about do in their matches. */
export function statsIn({ game }: World, books: readonly Book[]) {
	const players = new Set(
		books
			.flatMap(({ id }) => game.odds.where("bookId", id))
			.map((odds) => game.assertions.need(odds.assertionId).realPlayerId),
	);
	const matches = new Set(books.flatMap(({ $matchId }) => $matchId ?? []));
	return [...matches].flatMap((id) =>
		game.realPlayerMatchStats
			.where("realMatchId", id)
			.filter(({ realPlayerId }) => players.has(realPlayerId)),
	);
}

function forMatch(call: Call): object {
	const match = call.number("real_match_id");
	const isExchange = call.text("is_exchange");
	const isWhole = call.is("admin") || call.flag("show_all");
	return inFull(
		call,
		call.world.game.books.where("$matchId", match).filter(
			(book) =>
				(!isExchange || String(book.isExchange) === isExchange) &&
				// Players are not offered what takes no stakes.
				(isWhole || !book.disabled),
		),
	);
}

export default resource({
	api: "game",
	name: "books",
	calls: {
		GET: (call) => {
			if (call.query.fantasy_player_collection_id !== undefined)
				return forLineUp(call);
			const kind = call.text("game");
			return kind ? ofKind(call, kind) : forMatch(call);
		},
	},
});
