import { resource } from "../frame/part";
import type { World } from "../frame/world";
import { type Assertion, membersIn } from "./assertions";
import { isCounted } from "./shares";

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

export default resource({ api: "game", name: "pickemCollections" });
