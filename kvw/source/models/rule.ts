import { endpoint, model, Resource } from "../lib/model";

/** A scoring rule of the server: each field but the id is an event, with its points by position. */
@model()
@endpoint("rules")
export class Rule extends Resource {
	declare $events?: { event: string; positions: string[] }[];

	/** The events at the first read; they stay as they are then. */
	get events(): { event: string; positions: string[] }[] {
		this.$events ??= Object.entries(this)
			.filter(([name]) => name !== "id")
			.map(([event, points]) => ({
				event,
				positions: Object.keys(points as object),
			}));
		return this.$events;
	}
}

declare global {
	interface GameRecords {
		Rule: Rule;
	}
}
