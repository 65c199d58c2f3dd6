/*
 * Opens markets on a betting exchange, fills them with orders and keeps trade going while the
 * world runs. Seeding starts with one known match whose three books have fixed ids, then opens
 * books for matches about to come and puts random orders on both sides of their odds. Orders go
 * through the exchange's store function, under users drawn from the game and at times in the past.
 * Later each tick that crosses a pause boundary lets one user answer or place an order, and a
 * control does the same on request.
 */
import { DAY, HOUR, SECOND } from "../frame/clock";
import { part } from "../frame/part";
import type { Random } from "../frame/random";
import type { World } from "../frame/world";
import type { RealMatch } from "../sports/real-matches";
import { line, matchBook, open } from "./bookmaking";
import type { Book } from "./books";
import { answer, openMarkets, ordersIn, store } from "./exchange";
import { oddsIn } from "./markets";
import type { Odds } from "./odds";
import { about, attack, KNOWN } from "./sample-books";

/** How many markets the league's exchange has at the start. */
const SIZE = 40;

/** How often somebody places or answers an order while the match day runs. */
const PAUSE = 20 * SECOND;

const POINTS = { event: "points", isExchange: true } as const;

/** Somebody who plays along, but can't sign in. */
const somebody = ({ game }: World, random: Random): number =>
	random.pick(game.users.filter(({ id }) => id > 1000)).id;

/**
 * Side, odds and stake, in that order; offer takes them apart by position.
 */
type Order = ["back" | "lay", number, number];

function offer(
	world: World,
	{ id: oddsId }: Odds,
	random: Random,
	orders: Order[],
): void {
	// The present is read once, so the times of one batch count back from the same moment. Each
	// order gets its own user and lies 1 to 40 whole hours in the past.
	const { clock } = world;
	const now = clock.now();
	for (const [type, odds, stake] of orders) {
		const userId = somebody(world, random);
		clock.at(now - random.whole(1, 40) * HOUR, () =>
			store(world, { oddsId, type, odds, stake, userId }),
		);
	}
}

const rounded = (price: number) => Math.round(price * 100) / 100;

/** Some orders on both sides of what an outcome is worth. */
function trade(world: World, book: Book): void {
	const random = world.random(`orders ${book.id}`);
	for (const [odds] of oddsIn(world, book)) {
		// Only the part of the odds above 1 is scaled, by 6 % a level. For odds of 3 the lay
		// orders stand at 2.88, 2.76, 2.64 and 2.52, the back orders at 3.12, 3.24, 3.36 and 3.48.
		// A draw of 0 levels leaves that side empty.
		const orders: Order[] = [];
		for (let level = random.whole(0, 4); level > 0; level--)
			orders.push([
				"lay",
				rounded(1 + (odds.odds - 1) * (1 - level * 0.06)),
				random.whole(1, 20) * 5,
			]);
		for (let level = random.whole(0, 4); level > 0; level--)
			orders.push([
				"back",
				rounded(1 + (odds.odds - 1) * (1 + level * 0.06)),
				random.whole(1, 20) * 5,
			]);
		offer(world, odds, random, orders);
	}
}

/** A duel of two or three players, which may end in a draw. */
function duel(world: World, match: RealMatch, size: 2 | 3, id?: number): Book {
	const [first, third] = attack(world, match, 0);
	const [second] = attack(world, match, 1);
	// The order matters: the second player comes from the other team, so the first two face each
	// other and a duel of three adds a team-mate of the first. A player who is missing is dropped
	// here.
	const players = [first, second, third].flatMap((one) => one ?? []);
	const playerId = first?.realPlayerId;
	return open(world, match, { id, game: "duel", playerId, ...POINTS }, () => [
		...players
			.slice(0, size)
			.map((one) => ({ ...about(one), odds: size * 1.1 })),
		{ draw: true, odds: 8 },
	]);
}

/** Whether a player stays under two lines or goes over them. */
function overUnder(world: World, match: RealMatch, id?: number): Book {
	// Skips the team's first attacker, whom a duel is listed under, and takes the next one.
	const [, player] = attack(world, match, 0);
	const outcome = player && about(player);
	const playerId = player?.realPlayerId;
	return open(world, match, { id, game: "pivot", playerId, ...POINTS }, () => [
		...line(4, 1.8, 2.1, outcome),
		...line(7, 3, 1.4, outcome).map((one) => ({ ...one, row: 1 })),
	]);
}

/** The match whose markets people and tests know by their numbers. */
function openKnown(world: World, match: RealMatch): void {
	const [home = 0, away = 0] = match.realTeamIds;
	const terms = { id: 30, game: "match", event: "goals" } as const;
	const book = open(world, match, { ...terms, isExchange: true }, () => [
		{ realTeamId: home, odds: 2.5 },
		{ draw: true, odds: 3.4 },
		{ realTeamId: away, odds: 3 },
	]);
	const random = world.random("known orders");
	const [first, draw, last] = oddsIn(world, book).map(([odds]) => odds);
	// Without three outcomes the duel and the over/under book, numbers 31 and 32, aren't opened
	// either.
	if (!first || !draw || !last) return;
	// Every lay lies below the opening odds of 2.5 and every back above them, which leaves a gap
	// from 2.4 to 2.6.
	offer(world, first, random, [
		["lay", 2.1, 10],
		["lay", 2.2, 20],
		["lay", 2.4, 50],
		["back", 2.6, 30],
		["back", 2.8, 25],
		["back", 2.9, 40],
		["back", 3.2, 15],
	]);
	offer(world, draw, random, [["lay", 3.2, 20]]);
	offer(world, last, random, [["back", 3.1, 35]]);
	trade(world, duel(world, match, 2, 31));

	trade(world, overUnder(world, match, 32));
}

function openMarket(world: World): void {
	const { game, clock } = world;
	const known = game.realMatches.need(KNOWN);
	openKnown(world, known);
	// The known match is left out because openKnown has already opened its books. There is no
	// lower limit on the start: the pending status alone keeps out what has begun.
	const coming = (seasonId: number) =>
		game.realMatches
			.where("seasonId", seasonId)
			.filter(
				({ id, status, startTime, realTeamIds }) =>
					id !== KNOWN &&
					status === "pending" &&
					realTeamIds.length === 2 &&
					Date.parse(startTime) < clock.now() + 7 * DAY,
			);
	const matches = coming(known.seasonId);
	const books = matches.map((match) =>
		matchBook(world, match, { isExchange: true }),
	);
	const more = [
		(match: RealMatch) => duel(world, match, 2),
		(match: RealMatch) => duel(world, match, 3),
		(match: RealMatch) => overUnder(world, match),
	];
	// Goes through the three kinds in turn: matches 0, 3 and 6 get a duel of two, 1 and 4 a duel
	// of three, 2 and 5 an over/under. The limit is 37 because the three books of the known match
	// count towards SIZE but aren't in this list. The books of season 1 below come on top.
	for (const [index, match] of matches.entries()) {
		if (books.length >= SIZE - 3) break;
		const add = more[index % more.length];
		if (add) books.push(add(match));
	}
	for (const match of coming(1).slice(0, 2))
		books.push(
			matchBook(world, match, { isExchange: true }),
			...more.map((add) => add(match)),
		);
	for (const book of books) trade(world, book);
}

/** Somebody answers a part of an order, or places one of his own. */
function act(world: World, now: number): void {
	const random = world.random(`exchange ${now}`);
	const books = [...openMarkets(world).values()].flat();
	if (!books.length) return;
	const book = random.pick(books);
	const userId = somebody(world, random);
	const orders = ordersIn(world, [book]);
	// With no orders to answer, a new one is always placed.
	if (orders.length && random.chance(0.5)) {
		answer(world, random.pick(orders), userId, random.whole(1, 4) * 5);
		return;
	}
	const [{ id: oddsId, odds: price }] = random.pick(oddsIn(world, book));
	const type = random.pick(["back", "lay"] as const);
	// Moves the price by 2 to 20 % of its part above 1: at odds of 3 and a step of 0.1, a back
	// asks for 3.2 and a lay offers 2.8.
	const step = random.whole(2, 20) / 100;
	const odds = rounded(
		1 + (price - 1) * (type === "back" ? 1 + step : 1 - step),
	);
	const stake = random.whole(1, 10) * 5;
	store(world, { oddsId, type, odds, stake, userId });
	world.toAll("exchange:reload");
}

export default part({
	after: ["game/sample-books", "auth/accounts"],
	seed: openMarket,
	tick(world, { now, elapsed }) {
		if (!world.speed) return;
		// Acts when a multiple of PAUSE lies between the last tick and this one. At 61 s after a
		// tick of 2 s, 3 is more than 2, so somebody acts. A tick that jumps over several
		// multiples still acts once.
		if (Math.floor(now / PAUSE) > Math.floor((now - elapsed) / PAUSE))
			act(world, now);
	},
	controls: {
		/** Somebody else answers an order, all of it unless told how much. */
		"POST orders"(world, { id, amount }) {
			const order = world.game.oddsExchanges.need(Number(id));
			const userId = somebody(world, world.random("answer"));
			answer(world, order, userId, amount ? Number(amount) : undefined);
			return order;
		},
	},
});
