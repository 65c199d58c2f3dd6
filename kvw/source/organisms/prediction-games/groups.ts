import { type Standing, standings } from "../../services/forecasts/standings";
import type { ForecastMatch } from "./matches";

/** A group with the table that its forecast scores make. It is never changed, but replaced. */
export interface Group {
	readonly name: string;
	readonly matches: readonly ForecastMatch[];
	readonly teamsByRank: readonly Standing[];
	/** The first two of the table. */
	readonly groupWinners: readonly Standing[];
	/** Every match has a forecast. */
	readonly completed: boolean;
}

function groupOf(name: string, matches: readonly ForecastMatch[]): Group {
	const teamsByRank = standings(matches);
	return {
		name,
		matches,
		teamsByRank,
		groupWinners: teamsByRank.slice(0, 2),
		completed: matches.every(({ isPredicted }) => isPredicted),
	};
}

/** The groups of the matches, by their names. */
export function groupsOf(matches: readonly ForecastMatch[]): Group[] {
	const names = new Set(matches.map(({ groupStage }) => groupStage));
	return [...names]
		.filter((name) => name !== undefined)
		.sort((a, b) => a.localeCompare(b))
		.map((name) =>
			groupOf(
				name,
				matches.filter(({ groupStage }) => groupStage === name),
			),
		);
}

/** The groups after one match has got another score: the others stay as they are. */
export const withScoreOf = (
	match: ForecastMatch,
	groups: readonly Group[],
): Group[] =>
	groups.map((group) =>
		group.name === match.groupStage
			? groupOf(group.name, group.matches)
			: group,
	);
