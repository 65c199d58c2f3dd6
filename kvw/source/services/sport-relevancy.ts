import { nonDuelSports, sportsArray } from "../../../kelvane-rules";

/** Which parts of a match's display apply to a sport. */
export interface SportRelevancy {
	/** The match line names the opponent instead of the event. */
	readonly hasOpponent: boolean;
	/** Home or away stands beside the opponent. */
	readonly hasSide: boolean;
	readonly hasMinutesPlayed: boolean;
	/** Stage number and name stand in place of opponent and start time. */
	readonly hasStages: boolean;
	readonly hasMultiplierDisplay: boolean;
	/** The end date stands in place of gameweek and start time. */
	readonly hasEndTime: boolean;
	readonly hasStageFinishes: boolean;
	readonly hasPeriods: boolean;
	readonly hasLiveEvents: boolean;
	readonly hasScoreboard: boolean;
}

/** The flags of a sport; none without a sport. */
export function sportRelevancy(sport?: string | null): Partial<SportRelevancy> {
	if (!sport) return {};
	const isOneOf = (sports: readonly string[]) => sports.includes(sport);
	const isSport = isOneOf(sportsArray);
	const isCycling = isOneOf(["cycling", "cycling_vm"]);
	return {
		hasOpponent: !isOneOf(nonDuelSports),
		hasSide: isSport && sport !== "golf",
		hasMinutesPlayed: isOneOf(["football", "hockey", "basket"]),
		hasStages: isCycling,
		hasMultiplierDisplay: isCycling,
		hasEndTime: isCycling,
		hasStageFinishes: sport === "cycling",
		hasPeriods: sport === "horses",
		hasLiveEvents: isSport && !isOneOf(["basket", "cricket", "curling"]),
		hasScoreboard: sport === "curling",
	};
}
