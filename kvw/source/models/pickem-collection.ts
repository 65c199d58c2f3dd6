import { belongsTo, endpoint, model, Resource } from "../lib/model";
import type { Assertion } from "./assertion";
import type { AssertionGroup } from "./assertion-group";
import type { RealPlayer } from "./real-player";
import type { Tournament } from "./tournament";

/** One row of a pick'em tournament. */
@model()
@endpoint("pickem-collections")
@belongsTo("assertionGroup")
@belongsTo("tournament")
export class PickemCollection extends Resource {
	declare assertionGroup: AssertionGroup | undefined;
	declare tournament: Tournament | undefined;

	declare assertionGroupId: number;

	/** What can be picked. */
	get assertions(): Assertion[] {
		return this.assertionGroup?.assertions ?? [];
	}

	get players(): (RealPlayer | undefined)[] {
		return this.assertions.map(({ realPlayer }) => realPlayer);
	}
}

declare global {
	interface GameRecords {
		PickemCollection: PickemCollection;
	}
	interface AnswerValues {
		/** How often each outcome was picked, by row and outcome; `total` is what those are shares of. */
		pickemAssertionSelected: {
			assertions?: Record<string, Record<string, number>>;
		};
	}
}
