/*
 * Lists which positions each game type fields, for choosing players and for display. Variants with
 * the same positions as their sport reuse its array, so a change to `football` also reaches
 * `five_a_side` and `six_a_side`, but not the flexi types, which have lists without a goalkeeper.
 */
import type { GameType } from "./game-types";
import type { PositionName } from "./positions";

/**
 * Only `default` is certain to exist. A lookup by game type can give undefined, as for `golf`, and
 * the reader then has to fall back to `default`.
 */
type PositionLists = { readonly default: readonly PositionName[] } & {
	readonly [G in GameType]?: readonly PositionName[];
};

/**
 * Each position listed here must also be a key of `min` in the game type's formation, or a player
 * could be picked who has no place.
 */
const lists = {
	football: ["goalkeeper", "defender", "midfielder", "forward"],
	flexi_five: ["defender", "midfielder", "forward"],
	flexi_six: ["defender", "midfielder", "forward"],
	hockey: ["goalkeeper", "defender", "forward"],
	basket: [
		"guard_point",
		"guard_shooting",
		"forward_small",
		"forward_power",
		"center",
	],
	horses: ["elite", "v75", "age3", "age4", "coldblood", "rider", "coach"],
	cycling: ["manager", "captain", "tempo", "youth", "climber", "sprinter"],
	cc_ski: ["men", "women", "manager"],
	cc_ski_men: ["men"],
	cc_ski_women: ["women"],
	cc_ski_mixed: ["men", "women"],
	dota2: ["core", "support"],
	curling: [
		"male_lead",
		"male_second",
		"male_vice_skip",
		"male_skip",
		"female_lead",
		"female_second",
		"female_vice_skip",
		"female_skip",
	],
	curling_men: ["male_lead", "male_second", "male_vice_skip", "male_skip"],
	curling_women: [
		"female_lead",
		"female_second",
		"female_vice_skip",
		"female_skip",
	],
	biathlon: ["men", "women"],
	biathlon_men: ["men"],
	biathlon_women: ["women"],
	cricket: ["goalkeeper", "batman", "bowler", "allrounder"],
	rugby_union: [
		"forward_front",
		"forward_second",
		"forward_back",
		"half_scrum",
		"half_fly",
		"center",
		"back_outside",
	],
	default: ["player"],
} as const satisfies PositionLists;

/**
 * The positions that a game type fields, in the order in which screens show
 * them. Game types without a list have the single position of `default`.
 */
export const sportPositions: PositionLists = {
	...lists,
	five_a_side: lists.football,
	six_a_side: lists.football,
	hockey_eight_a_side: lists.hockey,
	basket_five_a_side: lists.basket,
};
