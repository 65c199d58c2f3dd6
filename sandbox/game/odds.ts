import { resource } from "../frame/part";
import type { World } from "../frame/world";
import { removeOdds } from "./book-editing";
import { isAhead } from "./outcomes";

/** The price of one outcome of a book. */
export interface Odds {
	id: number;
	bookId: number;
	assertionId: number;
	/** Decimal. */
	odds: number;
	/** In the book, from 0. */
	row: number;
	disable: boolean;
	updatedAt: string;
}

declare module "../frame/records" {
	interface GameRecords {
		odds: Odds;
	}
}

/** Whether people can still bet on an outcome: nobody has switched it off, and nothing has begun. */
export function takesStakes(
	world: World,
	{ bookId, assertionId, disable }: Odds,
): boolean {
	const { assertions, books } = world.game;
	if (disable || books.need(bookId).disabled) return false;
	return isAhead(world, assertions.need(assertionId));
}

export default resource({
	api: "game",
	name: "odds",
	calls: {
		"POST :id/update_state"(call) {
			call.only("admin");
			const { odds } = call.world.game;
			const disable = String(call.body.disable) === "true";
			const { id } = odds.patch(odds.need(call.id), { disable });
			// One record, though under a list's name.
			return { odds: { id, disable } };
		},
		"DELETE :id": removeOdds,
	},
});
