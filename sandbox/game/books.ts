import type { Call } from "../frame/call";
import { resource } from "../frame/part";
import type { World } from "../frame/world";
import { removeBook, save } from "./book-editing";
import { ordersIn } from "./exchange";
import { forLineUp } from "./line-up-books";
import { booksOn, contentOf, matchesOf, oddsIn } from "./markets";
import { isAhead } from "./outcomes";

/** One market: what people can bet on. */
export interface Book {
	id: number;
	assertionGroupId: number;
	/** Whether people bet against one another, not against the operator. */
	isExchange: boolean;
	disabled: boolean;
}

declare module "../frame/records" {
	interface GameRecords {
		books: Book;
	}
}

/** The books with all that they consist of. Administrators also learn who has bet on them. */
export function inFull(call: Call, books: readonly Book[]) {
	const { game } = call.world;
	const answer = contentOf(call.world, books);
	if (!call.is("admin")) return call.named(answer);
	const placed = answer.odds.flatMap(({ id }) => game.bets.where("oddsId", id));
	const slips = new Set(placed.map(({ betSlipId }) => betSlipId));
	const stakes = {
		betSlips: [...slips].map((id) => game.betSlips.need(id)),
		// Whole slips: one with several bets says nothing about a single outcome.
		bets: [...slips].flatMap((id) => game.bets.where("betSlipId", id)),
	};
	// Their other bets bring no books along that nobody has asked for.
	return {
		...call.named(answer),
		...call.named(stakes, ["odds", "books", "whiteLabels"]),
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
	const books = game.books.filter((book) => {
		if (game.assertionGroups.need(book.assertionGroupId).game !== kind)
			return false;
		const [match] = matchesOf(call.world, book);
		return STAGES[match?.status ?? "pending"] === stage;
	});
	const answer = inFull(call, books);
	return { ...answer, realPlayerMatchStats: statsIn(call.world, books) };
}

/** What the players that these books are about do in their matches. */
export function statsIn(world: World, books: readonly Book[]) {
	const players = new Set(
		books
			.flatMap((book) => oddsIn(world, book))
			.map(([, { realPlayerId }]) => realPlayerId),
	);
	const matches = new Set(books.flatMap((book) => matchesOf(world, book)));
	return [...matches].flatMap(({ id }) =>
		world.game.realPlayerMatchStats
			.where("realMatchId", id)
			.filter(({ realPlayerId }) => players.has(realPlayerId)),
	);
}

/** Prices that are switched off for a while are shown so. */
const isOpen = (world: World, book: Book): boolean =>
	!book.disabled &&
	oddsIn(world, book).some(([, outcome]) => isAhead(world, outcome));

function forMatch(call: Call): object {
	const { world } = call;
	const { game } = world;
	const match = game.realMatches.need(call.number("real_match_id"));
	const isExchange = call.text("is_exchange");
	const isWhole = call.is("admin") || call.flag("show_all");
	const books = booksOn(world, match).filter(
		(book) =>
			(!isExchange || String(book.isExchange) === isExchange) &&
			// Players are not offered what takes no stakes.
			(isWhole || isOpen(world, book)),
	);
	const answer = inFull(call, books);
	if (!call.flag("show_all")) return answer;
	return { ...answer, oddsExchanges: ordersIn(world, books) };
}

const switched = (disabled: boolean) => (call: Call) => {
	call.only("admin");
	const { books } = call.world.game;
	const { id } = books.patch(books.need(call.id), { disabled });
	return { book: { id, disabled } };
};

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
		POST: (call) => save(call),
		"PATCH :id": (call) => save(call, call.world.game.books.need(call.id)),
		"DELETE :id": removeBook,
		"POST :id/enable": switched(false),
		"POST :id/disable": switched(true),
	},
});
