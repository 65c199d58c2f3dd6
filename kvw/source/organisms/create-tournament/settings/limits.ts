import { largestBench } from "../../../../../kelvane-rules";
import type { Tournament } from "../../../models/tournament";
import type { UserCreatedType } from "../form";
import type { Limits } from "../number-field";
import { playerCount, type Squad } from "./squad";

/** The figures that people set, in the order of the form. */
export const inputs = [
	"maxFantasyTeams",
	"maxFantasyTeamsPerUser",
	"maxPlayersPerTeam",
	"substitutes",
	"goalkeeperSubstitutes",
	"captains",
	"budget",
	"maxTransfersPerGameweek",
	"maxTransfersTotal",
] as const;

export type Input = (typeof inputs)[number];

export type Figures = Squad & Pick<Tournament, Input>;

export function limitsOf(
	input: Input,
	squad: Squad,
	userCreatedType?: UserCreatedType,
): Limits {
	switch (input) {
		case "maxFantasyTeams":
			if (userCreatedType === "headToHead") return { max: 2 };
			if (userCreatedType === "draftAndGo") return { min: 3, max: 36 };
			return { min: 2, infinite: 0 };
		case "maxFantasyTeamsPerUser":
			return { min: 0, infinite: 0 };
		case "maxPlayersPerTeam":
			return { min: 1, max: playerCount(squad) };
		case "substitutes":
		case "goalkeeperSubstitutes":
			return { min: 0, max: largestBench(squad.gameType)[input] };
		case "captains":
			return { min: 0, max: 2 };
		case "budget":
			return { min: 1 };
		default:
			return { min: -1, infinite: -1 };
	}
}

/** The figure as its field shows it. The record reads back what is unlimited as infinite. */
export function shown(input: Input, figures: Figures): number {
	const value = Number(figures[input]) || 0;
	return value === Number.POSITIVE_INFINITY ? -1 : value;
}

/** Brings every figure within its limits. The bench comes before what depends on it. */
export function settle(
	figures: Figures,
	userCreatedType?: UserCreatedType,
): void {
	const isBench = (input: Input) => input.endsWith("ubstitutes");
	const others = inputs.filter((input) => !isBench(input));
	for (const input of [...inputs.filter(isBench), ...others]) {
		const limits = limitsOf(input, figures, userCreatedType);
		const { infinite, max = Infinity, min = -Infinity } = limits;
		const value = Math.trunc(shown(input, figures));
		figures[input] =
			value === infinite ? value : Math.max(min, Math.min(max, value));
	}
}
