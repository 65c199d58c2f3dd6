import type { StoredGroup } from "../../molecules/edit-fixtures/match-groups";
import { serverNow } from "../../services/network/server-time";
import type { Draft, JackpotPrize } from "./draft";

/** A tournament as it was made, with what stood in the form around it. All of it is plain data. */
export interface StoredForm {
	priceContext: string | undefined;
	tournament: Partial<Draft>;
	customGws: readonly StoredGroup[];
	/** Its id. */
	season: number | undefined;
}

/** Its gameweeks without the matches that have begun since. */
export const stillToCome = (gameweeks: readonly StoredGroup[]): StoredGroup[] =>
	gameweeks.flatMap(({ gameweek, ...group }) => {
		const ahead = Object.entries(group.matches).filter(
			([, { startTime }]) => !(Date.parse(String(startTime)) <= serverNow()),
		);
		if (!ahead.length) return [];
		const playing = new Set(ahead.flatMap(([, one]) => one.realTeamIds ?? []));
		const teams = Object.entries(group.teams).filter(([id]) =>
			playing.has(Number(id)),
		);
		return {
			gameweek,
			matches: Object.fromEntries(ahead),
			teams: Object.fromEntries(teams),
		};
	});

export const teamsIn = (gameweeks: readonly StoredGroup[]): number =>
	new Set(gameweeks.flatMap(({ teams }) => Object.keys(teams))).size;

/** The lines that a jackpot's limits were made of. */
export const jackpotPrizesFrom = ({
	jackpotLimits,
}: Partial<Draft>): JackpotPrize[] =>
	Object.entries(jackpotLimits ?? {}).map(([count, fraction]) => ({
		count: Number(count),
		percentage: Math.round(100 * fraction),
	}));
