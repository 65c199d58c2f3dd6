/**
 * The rules of every sport: constant tables, looked up by the names of sport,
 * game type, position and statistic.
 */
export { type GameType, gameTypes } from "./game-types";
export { type PositionName, positionArray, positions } from "./positions";
export { type RuleSet, ruleSets, sportsArray } from "./rule-sets";
export { sportPositions } from "./sport-positions";
export {
	crossCountrySports,
	inverseSports,
	nonDuelSports,
	racingSports,
	type SportName,
	sports,
} from "./sports";
