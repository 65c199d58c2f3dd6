import { endpoint, hasMany, model, Resource } from "../lib/model";
import type { Assertion } from "./assertion";
import type { PickemCollection } from "./pickem-collection";

/** The kinds of market. */
const games = [
	"match",
	"manual",
	"duel",
	"pivot",
	"range",
	"total",
	"vnil",
] as const;

/** The statistics that markets are about. */
const events = [
	"points",
	"clean_sheet",
	"penalty",
	"red_card",
	"yellow_card",
	"goals",
	"assists",
	"progress",
] as const;

export type Game = (typeof games)[number];

/** The market that a book, a pick'em row or a question is about. */
@model()
@endpoint("assertion_groups")
@hasMany("assertions")
@hasMany("pickemCollections")
export class AssertionGroup extends Resource {
	static readonly games = games;
	static readonly events = events;

	declare assertions: Assertion[];
	declare pickemCollections: PickemCollection[];

	declare game: Game | undefined;
	declare event: (typeof events)[number] | undefined;
}

declare global {
	interface GameRecords {
		AssertionGroup: AssertionGroup;
	}
}
