import type { Call } from "../frame/call";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";
import type { AssertionGroup } from "./assertion-groups";
import type { Assertion } from "./assertions";
import type { Book } from "./books";
import { contentOf } from "./markets";
import type { Odds } from "./odds";

const GAMES: readonly unknown[] = [
	"match",
	"duel",
	"pivot",
	"range",
	"total",
	"vnil",
] satisfies AssertionGroup["game"][];

const EVENTS: readonly unknown[] = [
	"points",
	"clean_sheet",
	"penalty",
	"red_card",
	"yellow_card",
	"goals",
	"assists",
	"progress",
] satisfies AssertionGroup["event"][];

/** One outcome with its price. A new one has an id below 0. */
type SentOdds = Partial<Omit<Assertion, "id"> & Pick<Odds, "id" | "row">> & {
	odds?: number | string;
};

interface SentBook extends Partial<Pick<AssertionGroup, "game" | "event">> {
	isExchange?: boolean;
	odds?: SentOdds[];
}

/** Whether anybody has a bet or an order on one of these. */
const hasStakes = ({ game }: World, odds: readonly Odds[]): boolean =>
	odds.some(
		({ id }) =>
			game.bets.where("oddsId", id).length > 0 ||
			game.oddsExchanges.where("oddsId", id).length > 0,
	);

const priceOf = ({ odds }: SentOdds): number => Number(odds || 0);

/**
 * The line, or a team's handicap. Forms send 0 where there is none, but a handicap may be 0. Players meet
 * without one: nobody would read it.
 */
function lineOf(
	{ value, realPlayerId }: SentOdds,
	kind?: string,
): number | undefined {
	if (value == null) return undefined;
	if (kind === "duel") return realPlayerId ? undefined : Number(value);
	return Number(value) || undefined;
}

/** Where an outcome is decided: in a match, or in rounds of a season. */
export function placeOf({ game }: World, sent: SentOdds): Partial<Assertion> {
	const { realMatchId, seasonId, rounds, round } = sent;
	if (realMatchId)
		return { realMatchId: game.realMatches.need(realMatchId).id };
	if (!seasonId) return {};
	const { id } = game.seasons.need(seasonId);
	return rounds?.length ? { seasonId: id, rounds } : { seasonId: id, round };
}

/** Whom an outcome is about, with the team and the position of a player. */
export function subjectOf(
	{ game }: World,
	{ realPlayerId, realTeamId }: SentOdds,
	{ realMatchId, seasonId }: Partial<Assertion>,
): Partial<Assertion> {
	if (!realPlayerId) return realTeamId ? { realTeamId } : {};
	const season = seasonId ?? game.realMatches.get(realMatchId)?.seasonId;
	const member = game.realTeamMemberships
		.where("realPlayerId", realPlayerId)
		.find((one) => one.seasonId === season);
	return {
		realPlayerId,
		realTeamId: member?.realTeamId,
		position: member?.position,
	};
}

/** Refuses a book that can't be stored, before anything of it is. */
function check({ game }: World, sent: SentBook, known?: Book): SentOdds[] {
	const { odds: list = [], game: kind, event } = sent;
	const isSound =
		GAMES.includes(kind) &&
		EVENTS.includes(event) &&
		Array.isArray(list) &&
		list.length > 0 &&
		list.every((one) => {
			const price = priceOf(one);
			// Half a unit below it no result can lie.
			const isLine = Number.isInteger(Number(one.value ?? 0));
			return price >= 0 && Number.isFinite(price) && isLine;
		});
	if (!isSound) refuse("book.invalid");
	for (const { id = 0 } of list)
		if (id > 0 && game.odds.need(id).bookId !== known?.id)
			refuse("book.invalid");
	return list;
}

/** The stored outcomes that become others: the book is about another event from now on, or their line has moved. */
function movedBy(
	{ game }: World,
	book: Book,
	{ event, game: kind }: SentBook,
	list: readonly SentOdds[],
): Odds[] {
	const group = game.assertionGroups.need(book.assertionGroupId);
	if (event !== group.event) return [...game.odds.where("bookId", book.id)];
	return list.flatMap((sent) => {
		const odds = game.odds.get(sent.id);
		if (!odds || sent.draw) return [];
		const { value } = game.assertions.need(odds.assertionId);
		return lineOf(sent, kind) === (value ?? undefined) ? [] : odds;
	});
}

/** Whoever has picked one of these has read something else: under their old ids nothing is offered any more. */
function renew(world: World, outcomes: readonly Odds[]): void {
	const { game } = world;
	for (const odds of outcomes) {
		const assertion = game.assertions.need(odds.assertionId);
		drop(world, [odds]);
		const { id } = game.assertions.add({ ...assertion, id: undefined });
		game.odds.add({ ...odds, id: undefined, assertionId: id });
	}
}

/** Stores a book with its outcomes. Those that it has already and that are not sent stay as they are. */
export function save(call: Call, known?: Book): object {
	call.only("admin");
	const { world } = call;
	const { game, clock } = world;
	const sent = (call.body.book ?? {}) as SentBook;
	const list = check(world, sent, known);
	const moved = known ? movedBy(world, known, sent, list) : [];
	// Whoever has bet keeps what he has bet on: only the prices may change.
	if (hasStakes(world, moved)) refuse("book.has_bets");
	// A draw comes without a word about its match: it is that of the others.
	const before = known ? contentOf(world, [known]).assertions : [];
	const common = [...list, ...before]
		.map((one) => placeOf(world, one as SentOdds))
		.find((place) => Object.keys(place).length);
	if (!common) return refuse("book.invalid");

	const kind = {
		game: sent.game as AssertionGroup["game"],
		event: sent.event as AssertionGroup["event"],
	};
	const group = known
		? game.assertionGroups.patch(
				game.assertionGroups.need(known.assertionGroupId),
				kind,
			)
		: game.assertionGroups.add(kind);
	const isExchange = sent.isExchange ?? known?.isExchange ?? false;
	const book = known
		? game.books.patch(known, { isExchange })
		: game.books.add({
				assertionGroupId: group.id,
				isExchange,
				disabled: false,
			});
	for (const one of list) {
		const odds = game.odds.get(one.id);
		const price = priceOf(one);
		const { row = 0, over, draw } = one;
		const value = lineOf(one, kind.game);
		if (odds) {
			if (!draw)
				game.assertions.patch(game.assertions.need(odds.assertionId), {
					value,
				});
			const updatedAt = price === odds.odds ? odds.updatedAt : clock.time();
			game.odds.patch(odds, { odds: price, row, updatedAt });
			continue;
		}
		const own = placeOf(world, one);
		const place = Object.keys(own).length ? own : common;
		const { id: assertionId } = game.assertions.add({
			assertionGroupId: group.id,
			...place,
			...subjectOf(world, one, place),
			...(value !== undefined && { value }),
			...(typeof over === "boolean" && { over }),
			...(draw && { draw }),
		});
		game.odds.add({
			bookId: book.id,
			assertionId,
			odds: price,
			row,
			disable: false,
			updatedAt: clock.time(),
		});
	}
	renew(world, moved);
	const { odds, assertions } = contentOf(world, [book]);
	return { book, odds, assertions, assertionGroups: [group] };
}

function drop({ game }: World, odds: readonly Odds[]): void {
	for (const one of [...odds]) {
		game.odds.remove(one);
		game.assertions.remove(game.assertions.need(one.assertionId));
	}
}

export function removeBook(call: Call): void {
	call.only("admin");
	const { world } = call;
	const { game } = world;
	const book = game.books.need(call.id);
	const odds = game.odds.where("bookId", book.id);
	if (hasStakes(world, odds)) refuse("book.has_bets");
	drop(world, odds);
	game.books.remove(book);
	game.assertionGroups.remove(game.assertionGroups.need(book.assertionGroupId));
}

/** Deletes a price. Over and under belong together: with a bet on one of them, both stay. */
export function removeOdds(call: Call): void {
	call.only("admin");
	const { world } = call;
	const { game } = world;
	const odds = game.odds.need(call.id);
	const isSided = ({ assertionId }: Odds) =>
		typeof game.assertions.need(assertionId).over === "boolean";
	const line = game.odds
		.where("bookId", odds.bookId)
		.filter(({ row }) => row === odds.row)
		.filter((one) => one === odds || (isSided(odds) && isSided(one)));
	if (hasStakes(world, line)) refuse("book.has_bets");
	drop(world, [odds]);
}
