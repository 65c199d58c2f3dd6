/*
 * Declares the record of a pick, tied to its entry, row and assertion by the decorators. It is
 * marked as paid and has no logic of its own.
 */
import { belongsTo, endpoint, model, Resource } from "../lib/model";
import type { Assertion } from "./assertion";
import type { FantasyTeam } from "./fantasy-team";
import type { PickemCollection } from "./pickem-collection";

/** What an entry has picked in a row of a pick'em tournament. */
@model()
@endpoint("pickem_choices", {
	isPaid: true,
	// The tournament's id is what the payment is for.
	purpose: ({ tournamentId }) => tournamentId,
	receipt: false,
})
@belongsTo("fantasyTeam")
@belongsTo("pickemCollection")
@belongsTo("assertion")
export class PickemChoice extends Resource {
	/**
	 * Types only: `declare` emits no field.
	 */
	declare fantasyTeam: FantasyTeam | undefined;
	declare pickemCollection: PickemCollection | undefined;
	declare assertion: Assertion | undefined;
}

declare global {
	interface GameRecords {
		PickemChoice: PickemChoice;
	}
}
