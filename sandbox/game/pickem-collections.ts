import { resource } from "../frame/part";
import type { Row } from "../frame/records";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";
import type { AssertionGroup } from "./assertion-groups";
import { type Assertion, membersIn } from "./assertions";
import { subjectOf } from "./book-editing";
import { isCounted } from "./shares";
import type { Tournament } from "./tournaments";

/** One row of a pick'em tournament: the assertions of its group are what can be picked. */
export interface PickemCollection {
	id: number;
	tournamentId: number;
	assertionGroupId: number;
}

declare module "../frame/records" {
	interface GameRecords {
		pickemCollections: PickemCollection;
	}
}

/** What can be picked in a row, from left to right. */
export const outcomesOf = (
	{ game }: World,
	{ assertionGroupId }: PickemCollection,
): readonly Assertion[] =>
	game.assertions.where("assertionGroupId", assertionGroupId);

/** How often each outcome of a row was picked. */
function picksIn({ game }: World, { id }: PickemCollection) {
	const counts: Record<string, number> = { total: 0 };
	for (const { assertionId } of game.pickemChoices.where(
		"pickemCollectionId",
		id,
	)) {
		counts[assertionId] = (counts[assertionId] ?? 0) + 1;
		counts.total = (counts.total ?? 0) + 1;
	}
	return counts;
}

/** A tournament's rows with all that can be picked, and what others have. */
export function rowsIn(world: World, tournamentId: number): object {
	const { game } = world;
	const rows = game.pickemCollections.where("tournamentId", tournamentId);
	const assertions = rows.flatMap((row) => outcomesOf(world, row));
	const counts = rows
		.filter(isCounted)
		.map((row) => [row.id, picksIn(world, row)]);
	return {
		pickemCollections: rows,
		assertions,
		realTeamMemberships: membersIn(game, assertions),
		pickemAssertionSelected: { assertions: Object.fromEntries(counts) },
	};
}

/** A row as a form sends it. */
export interface SentRow {
	rowIndex?: number;
	game?: AssertionGroup["game"];
	event?: AssertionGroup["event"];
	pickemPlayers?: Pick<
		Assertion,
		"realPlayerId" | "realMatchId" | "rowIndex" | "draw"
	>[];
}

/**
 * Refuses rows that nobody could pick from, or whose players don't play in these matches, and a jackpot
 * for more right rows than there are.
 */
export function checkRows(
	world: World,
	matches: readonly Row<"game", "realMatches">[],
	{ details, prizeDistributionType }: Partial<Tournament>,
	sent: readonly SentRow[] = [],
): void {
	const plays = (one: Partial<Assertion>) => {
		const match = matches.find(({ id }) => id === one.realMatchId);
		const { realTeamId = 0 } = subjectOf(world, one, one);
		return match?.realTeamIds.includes(realTeamId);
	};
	const isSound = ({ pickemPlayers = [] }: SentRow) =>
		pickemPlayers.length > 1 &&
		pickemPlayers.every((one) => one.draw || plays(one));
	if (!sent.length || !sent.every(isSound)) refuse("tournament.invalid_rows");
	const { length: rows } = sent;
	const wanted = Object.keys(details?.jackpotLimits ?? {}).map(Number);
	if (prizeDistributionType === "jackpot" && Math.max(...wanted) > rows)
		refuse("tournament.jackpot_too_high", { details: { rows } });
}

export function keepRows(
	world: World,
	tournamentId: number,
	sent: readonly SentRow[] = [],
): void {
	const { game } = world;
	const place = ({ rowIndex = 0 }: { rowIndex?: number }) => rowIndex;
	const inOrder = <T extends { rowIndex?: number }>(rows: readonly T[]) =>
		[...rows].sort((one, other) => place(one) - place(other));
	for (const { game: kind, event, pickemPlayers = [] } of inOrder(sent)) {
		const { id: assertionGroupId } = game.assertionGroups.add({
			game: kind === "match" ? kind : "duel",
			event: event ?? "points",
		});
		game.pickemCollections.add({ tournamentId, assertionGroupId });
		for (const one of inOrder(pickemPlayers)) {
			const { rowIndex, draw, realPlayerId, realMatchId } = one;
			const match = game.realMatches.get(realMatchId);
			game.assertions.add({
				assertionGroupId,
				rowIndex,
				...(draw
					? { draw }
					: {
							realPlayerId,
							realMatchId,
							seasonId: match?.seasonId,
							position: subjectOf(world, one, one).position,
						}),
			});
		}
	}
}

export default resource({ api: "game", name: "pickemCollections" });
