/**
 * The rules of every sport: constant tables, looked up by the names of sport,
 * game type, position and statistic.
 */
export { largestBench } from "./bench";
export type { Formation } from "./formation";
export { formations } from "./formations";
export { type GameType, gameTypes } from "./game-types";
export { ladders } from "./ladders";
export { periodsDuration, playtimes } from "./periods";
export { pickem } from "./pickem";
export type {
	Ladder,
	Ladders,
	PointsTable,
	PositionPoints,
	RuleEntry,
} from "./points";
export { type PositionName, positionArray, positions } from "./positions";
export { type Band, type Comparison, type RangeSet, ranges } from "./ranges";
export { type RuleSet, ruleSets, sportsArray } from "./rule-sets";
export { rules, type StatisticKey } from "./rules";
export { sportPositions } from "./sport-positions";
export {
	crossCountrySports,
	inverseSports,
	nonDuelSports,
	racingSports,
	type SportName,
	sports,
} from "./sports";
