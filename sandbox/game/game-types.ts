import {
	type GameType,
	gameTypes,
	inverseSports,
	type SportName,
} from "../../kelvane-rules";

/** The sport that a game type belongs to. */
export function sportOf(gameType: string): SportName {
	const id = gameTypes[gameType as GameType] ?? 0;
	return inverseSports[Math.floor(id / 10) * 10] ?? "football";
}

/** Stored scores are whole numbers: points times this. */
const FACTORS: Partial<Record<SportName, number>> = {
	hockey: 10,
	basket: 4,
	rugby_union: 4,
	cricket: 2,
	cc_ski: 2,
};

export const factorOf = (sport: SportName): number => FACTORS[sport] ?? 1;

const MILD: SportName[] = ["cc_ski", "curling", "biathlon", "ski_jump"];

/** What a captain's points are multiplied by. */
export const captainBonus = (sport: SportName): number =>
	MILD.includes(sport) ? 1.5 : 2;
