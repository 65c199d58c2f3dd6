import { sports } from "./sports";

/**
 * Every game type with its id: first the variants, then the sports themselves.
 * A variant's id is its sport's id plus 1 to 9, so an id rounded down to a
 * multiple of ten names the sport.
 */
export const gameTypes = {
	five_a_side: 1,
	six_a_side: 2,
	flexi_five: 3,
	flexi_six: 4,
	hockey_eight_a_side: 21,
	basket_five_a_side: 31,
	cc_ski_men: 91,
	cc_ski_women: 92,
	cc_ski_mixed: 93,
	curling_men: 101,
	curling_women: 102,
	biathlon_men: 111,
	biathlon_women: 112,
	...sports,
} as const;

export type GameType = keyof typeof gameTypes;
