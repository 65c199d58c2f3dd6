/*
 * Fills the game with books to bet on and keeps them alive. Seeding first gives the match KNOWN
 * its books with fixed numbers, then puts bets on two of them, then opens drawn books for the
 * coming football matches. Afterwards the tick opens books for rounds that have come near and,
 * while the world has a speed, shifts one price at a time. The order in the seed matters: the bets
 * look up odds by book number, and the book with the terms of TOTAL is what tells openBooks that a
 * match is already furnished.
 */
import { HOUR, MINUTE, SECOND } from "../frame/clock";
import { part } from "../frame/part";
import type { Row } from "../frame/records";
import type { World } from "../frame/world";
import { roundNow } from "../sports/seasons";
import { cents } from "../wallet/bets";
import {
	bookOn,
	line,
	matchBook,
	type Outcome,
	open,
	playerBook,
	priceOf,
	type Terms,
} from "./bookmaking";
import { takesStakes } from "./odds";
import { squad } from "./sample-forecasts";

type Match = Row<"game", "realMatches">;
type Member = Row<"game", "realTeamMemberships">;

/** The match whose books people and tests know by their numbers. */
export const KNOWN = 501;

/** Every match to come has a book on the number of its goals. */
const TOTAL: Terms = { game: "pivot", event: "goals" };

/** Those of a club who are expected to play, in attack before the others. */
export function attack(world: World, match: Match, side: 0 | 1): Member[] {
	// Players whose status for this match is neither expected nor confirmed. Somebody without a
	// record for the match isn't in this set and so still counts as expected to play.
	const left = new Set(
		world.game.realPlayerMatchStats
			.where("realMatchId", match.id)
			.filter(({ lineup }) => lineup !== "expected" && lineup !== "confirmed")
			.map(({ realPlayerId }) => realPlayerId),
	);
	// For a position not in the list indexOf gives -1, which the unsigned shift turns into
	// 4294967295, so those players sort last instead of first. Players of equal rank keep the
	// order of the squad.
	const rank = ({ position }: Member) =>
		["forward", "midfielder", "defender"].indexOf(position) >>> 0;
	return squad(world, match, match.realTeamIds[side])
		.filter(({ realPlayerId }) => !left.has(realPlayerId))
		.sort((one, other) => rank(one) - rank(other));
}

export const about = ({
	realPlayerId,
	realTeamId,
	position,
}: Pick<Member, "realPlayerId" | "realTeamId" | "position">) => ({
	realPlayerId,
	realTeamId,
	position,
});

/** Two sides without anything between them. */
const against = (one: Outcome, other: Outcome) => () => [one, other];

function furnishKnown(world: World, match: Match): void {
	const [home = 0, away = 0] = match.realTeamIds;
	const [scorer, runner, steady, popular, hero] = attack(world, match, 0);
	const [rival] = attack(world, match, 1);
	// Leaves before the first book is opened, so a squad that is too small gives none of the
	// numbered books rather than some of them.
	if (!scorer || !runner || !steady || !popular || !hero || !rival) return;
	const goals = { event: "goals" } as const;
	const points = { event: "points" } as const;

	open(world, match, { id: 20, game: "match", ...goals }, () => [
		{ realTeamId: home, odds: 2.1 },
		{ draw: true, odds: 3.3 },
		{ realTeamId: away, odds: 3.4 },
	]);
	open(
		world,
		match,
		{ id: 21, game: "duel", ...goals },
		against(
			{ realTeamId: home, value: -1, odds: 3.6 },
			{ realTeamId: away, value: 2, odds: 1.28 },
		),
	);
	// Has the terms of TOTAL, the ones openBooks asks for before it furnishes a match.
	open(world, match, { id: 22, ...TOTAL }, () => line(3, 1.95, 1.85));
	open(world, match, { id: 23, game: "total", ...goals }, () =>
		line(4, 3.1, 1.35),
	);
	open(
		world,
		match,
		{ id: 24, game: "vnil", ...goals },
		against({ realTeamId: home, odds: 3.2 }, { realTeamId: away, odds: 5.5 }),
	);

	const player = (member: Member) => ({
		playerId: member.realPlayerId,
		...about(member),
	});
	const { playerId } = player(scorer);
	open(world, match, { id: 10, game: "pivot", ...goals, playerId }, () =>
		line(1, 1.8, 1.9, about(scorer)),
	);
	open(world, match, { id: 11, game: "pivot", ...goals, playerId }, () =>
		line(2, 4.5, 1.15, about(scorer)),
	);
	// One book holds two lines, at 4 and at 7; row 1 keeps the second pair apart from the first.
	open(
		world,
		match,
		{ id: 12, game: "range", ...points, playerId: runner.realPlayerId },
		() => [
			...line(4, 1.7, 2.05, about(runner)),
			...line(7, 2.9, 1.38, about(runner)).map((one) => ({ ...one, row: 1 })),
		],
	);
	open(
		world,
		match,
		{ id: 13, game: "pivot", ...points, playerId: steady.realPlayerId },
		() => line(5, 1.85, 1.9, about(steady)),
	);
	open(
		world,
		match,
		{ id: 14, game: "pivot", ...points, playerId: popular.realPlayerId },
		() => line(6, 2.2, 1.6, about(popular)),
	);
	open(
		world,
		match,
		{ id: 15, game: "duel", ...points, playerId: hero.realPlayerId },
		against({ ...about(hero), odds: 1.75 }, { ...about(rival), odds: 2 }),
	);
}

/** Bets of people who play along on two of these books: neither can be deleted. */
function betOnKnown({ game, clock }: World): void {
	const crowd = game.users.filter(({ id }) => id > 1000);
	// The first outcome of a book gets stakes of 5, 20 and 12.5, the second 20 and 12.5, the third
	// 12.5 alone. Book 20 with its three outcomes thus takes six bets.
	for (const bookId of [14, 20])
		for (const [place, odds] of game.odds.where("bookId", bookId).entries())
			for (const stake of [5, 20, 12.5].slice(place)) {
				// Takes the next person off the list, so nobody bets twice; once the list is used
				// up the bets go to user 0.
				const [{ id: userId = 0 } = {}] = crowd.splice(0, 1);
				// The stake also spreads the bets in time: 12.5 was placed twelve and a half hours
				// ago.
				const createdAt = clock.time(-stake * HOUR);
				const price = odds.odds;
				const { id: betSlipId } = game.betSlips.add({
					userId,
					stake,
					maxWin: cents(stake * price),
					status: "pending",
					createdAt,
					$odds: price,
				});
				game.bets.add({
					betSlipId,
					oddsId: odds.id,
					lockedOdds: price,
					status: "pending",
					createdAt,
				});
			}
}

/** What a match to come is offered with. */
function furnish(world: World, match: Match): void {
	const random = world.random(`books ${match.id}`);
	const goals = { event: "goals" } as const;
	matchBook(world, match);
	// The chances of the two sides add up to one: 0.45 for the first leaves 0.55 for the second.
	const many = random.whole(40, 60) / 100;
	open(world, match, TOTAL, () => line(3, priceOf(many), priceOf(1 - many)));
	for (const side of [0, 1] as const) {
		// The first in attack gets a line on his goals and the second a book from playerBook; a
		// side with fewer than two such players gets neither.
		const [scorer, other] = attack(world, match, side);
		if (!scorer || !other) continue;
		const playerId = scorer.realPlayerId;
		const chance = random.whole(25, 50) / 100;
		open(world, match, { game: "pivot", ...goals, playerId }, () =>
			line(1, priceOf(chance), priceOf(1 - chance), about(scorer)),
		);
		playerBook(world, match, other);
	}
}

/** Football's matches to come, in this round and the next one. */
function ahead(world: World): Match[] {
	const { game } = world;
	const football = game.leagues.filter(
		({ gameType }) => gameType === "football",
	);
	const leagues = new Set(football.map(({ id }) => id));
	return game.seasons
		.filter(({ leagueId }) => leagues.has(leagueId))
		.flatMap((season) => {
			const now = roundNow(world, season);
			// The check for two teams matters because furnish reads the squads of side 0 and side
			// 1.
			return game.realMatches
				.where("seasonId", season.id)
				.filter(
					({ status, gameweek, realTeamIds }) =>
						status === "pending" &&
						(gameweek === now || gameweek === now + 1) &&
						realTeamIds.length === 2,
				);
		});
}

function openBooks(world: World): void {
	for (const match of ahead(world)) {
		// Once is enough: later the same match may have other players in attack.
		if (!bookOn(world, match, TOTAL)) furnish(world, match);
	}
}

/** How often a price moves while the match day runs. */
const PAUSE = 15 * SECOND;

/** Moves a price by a few hundredths. */
function movePrice(world: World, now: number): void {
	const { game, clock } = world;
	const random = world.random(`price ${now}`);
	const open = game.books
		.where("isExchange", false)
		.flatMap((book) => game.odds.where("bookId", book.id))
		.filter((odds) => odds.odds > 1 && takesStakes(world, odds));
	if (!open.length) return;
	const odds = random.pick(open);
	// Scales just the part above 1, so a price can't fall to 1 or below: 2.1 times 1.03 gives 1 +
	// 1.1 × 1.03, stored as 2.13. The lowest price stored is 1.05.
	const price = 1 + (odds.odds - 1) * random.pick([0.94, 0.97, 1.03, 1.06]);
	game.odds.patch(odds, {
		odds: Math.max(1.05, Math.round(price * 100) / 100),
		updatedAt: clock.time(),
	});
}

export default part({
	after: ["auth/accounts", "sports/match-day"],
	seed(world) {
		furnishKnown(world, world.game.realMatches.need(KNOWN));
		betOnKnown(world);
		openBooks(world);
	},
	/** Each minute, and after a jump of the clock, rounds may have moved on. */
	tick(world, { now, elapsed }) {
		// Compares the number of the minute before and after this step. A step of one second over
		// a full minute opens books, and so does a jump of hours, but just once.
		if (Math.floor(now / MINUTE) > Math.floor((now - elapsed) / MINUTE))
			openBooks(world);
		// With a speed of 0 books are still opened above, while prices stand still.
		if (!world.speed) return;
		if (Math.floor(now / PAUSE) > Math.floor((now - elapsed) / PAUSE))
			movePrice(world, now);
	},
});
