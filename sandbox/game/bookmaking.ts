import type { Row } from "../frame/records";
import type { World } from "../frame/world";
import type { AssertionGroup } from "./assertion-groups";
import type { Assertion } from "./assertions";
import type { Book } from "./books";
import type { Odds } from "./odds";

type Match = Row<"game", "realMatches">;
type Member = Row<"game", "realTeamMemberships">;

/** What is left of a fair price. */
const SHARE = 0.94;

const priceOf = (chance: number): number =>
	Math.round((SHARE / chance) * 100) / 100;

const isOver = ({ status }: Match): boolean =>
	status === "ended" || status === "confirmed";

/** The team that has won; none after a draw. */
export function winnerOf({ realTeamIds, score, winningTeamId }: Match) {
	const [home = 0, away = 0] = score ?? [];
	return winningTeamId || home === away
		? winningTeamId
		: realTeamIds[home > away ? 0 : 1];
}

type Outcome = Pick<
	Assertion,
	"realTeamId" | "realPlayerId" | "position" | "value" | "over" | "draw"
> & { chance: number; status?: Assertion["status"] };

interface Terms extends Omit<AssertionGroup, "id"> {
	isExchange?: boolean;
}

/** Opens a book on a match. It is made when somebody first needs it. */
function open(
	{ game, clock }: World,
	match: Match,
	{ game: kind, event, isExchange = false }: Terms,
	outcomes: () => Outcome[],
	playerId?: number,
): Book {
	const group =
		game.assertionGroups.find(
			(one) => one.game === kind && one.event === event,
		) ?? game.assertionGroups.add({ game: kind, event });
	const known = game.books
		.where("$matchId", match.id)
		.find(
			(one) =>
				one.assertionGroupId === group.id &&
				one.isExchange === isExchange &&
				one.$playerId === playerId,
		);
	if (known) return known;
	const book = game.books.add({
		assertionGroupId: group.id,
		isExchange,
		disabled: false,
		$matchId: match.id,
		$playerId: playerId,
	});
	for (const { chance, ...outcome } of outcomes()) {
		const assertion = game.assertions.add({
			assertionGroupId: group.id,
			realMatchId: match.id,
			...outcome,
		});
		game.odds.add({
			bookId: book.id,
			assertionId: assertion.id,
			odds: priceOf(chance),
			row: 0,
			disable: false,
			updatedAt: clock.time(),
		});
	}
	return book;
}

/** Who wins a match of two teams. In a duel nobody bets on the draw, which gives the stakes back. */
export function matchBook(
	world: World,
	match: Match,
	{ game = "match", isExchange }: Partial<Terms> = {},
): Book {
	const terms = { game, event: "goals", isExchange } as const;
	return open(world, match, terms, () => {
		const winner = winnerOf(match);
		const home = world.random(`odds ${match.id}`).normal(0.5, 0.12);
		const chance = Math.min(0.8, Math.max(0.2, home));
		const drawn = game === "match" ? 0.24 : 0;
		const status = (isRight: boolean): Outcome["status"] => {
			if (!isOver(match) || (!winner && !drawn)) return undefined;
			return isRight ? "won" : "lost";
		};
		const sides = match.realTeamIds.map((realTeamId, index) => ({
			realTeamId,
			chance: (index ? 1 - chance : chance) * (1 - drawn),
			status: status(winner === realTeamId),
		}));
		return drawn
			? [...sides, { draw: true, chance: drawn, status: status(!winner) }]
			: sides;
	});
}

/** Whether a player reaches what he usually does. */
export function playerBook(
	world: World,
	match: Match,
	{ realPlayerId, position, pointsPerGame }: Member,
): Book {
	const terms = { game: "pivot", event: "points" } as const;
	const sides = (): Outcome[] => {
		const value = Math.max(1, pointsPerGame);
		const random = world.random(`odds ${match.id} ${realPlayerId}`);
		const chance = random.whole(35, 65) / 100;
		const { totalPoints = 0 } =
			world.game.realPlayerMatchStats
				.where("realMatchId", match.id)
				.find((stat) => stat.realPlayerId === realPlayerId) ?? {};
		return [true, false].map((over) => ({
			realPlayerId,
			position,
			value,
			over,
			chance: over ? chance : 1 - chance,
			...(isOver(match) && {
				status: totalPoints >= value === over ? "won" : "lost",
			}),
		}));
	};
	return open(world, match, terms, sides, realPlayerId);
}

/** An odds with what it is about. */
export const oddsIn = ({ game }: World, book: Book): [Odds, Assertion][] =>
	game.odds
		.where("bookId", book.id)
		.map((odds) => [odds, game.assertions.need(odds.assertionId)]);
