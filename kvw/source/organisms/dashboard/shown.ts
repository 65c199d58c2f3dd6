import type { Answer } from "../../lib/model";
import type { FantasyTeam } from "../../models/fantasy-team";
import type { Gameweek } from "../../models/gameweek";
import type { GameweekTransfer } from "../../models/gameweek-transfer";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import type { Tournament } from "../../models/tournament";
import type { WildcardActivation } from "../../models/wildcard-activation";
import type { Choice } from "./choice";
import type { Ending } from "./entry-load";

/** What is on the screen. Where the user has no entry that is the tournament alone. */
export interface Shown {
	tournament?: Tournament | undefined;
	team?: FantasyTeam | undefined;
	/** The entry's round; missing while its line-up is hidden. */
	gameweek?: Gameweek | undefined;
	round?: number | undefined;
	gameweekTransfers: readonly GameweekTransfer[];
	transferTotal?: number | undefined;
	wildcardActivations: readonly WildcardActivation[];
	realPlayerMatchStats: readonly RealPlayerMatchStat[];
	/** The invitation to the tournament. */
	token?: string | undefined;
}

export const nothing: Shown = {
	gameweekTransfers: [],
	wildcardActivations: [],
	realPlayerMatchStats: [],
};

/** What the answer for an entry brings. */
export function shownBy(answer: Answer): Shown {
	const { fantasyTeam, gameweek, tournament } = answer;
	return {
		tournament,
		team: fantasyTeam,
		gameweek,
		round: gameweek?.gameweek,
		gameweekTransfers: answer.gameweekTransfers ?? [],
		transferTotal: answer.transferTotal,
		wildcardActivations: answer.wildcardActivations ?? [],
		realPlayerMatchStats: answer.realPlayerMatchStats ?? [],
		token: answer.token,
	};
}

/** What shows once a load is over. Where it brought nothing, that is mostly what was there before. */
export function shownAfter(
	ending: Ending,
	choice: Choice,
	before: Shown,
	{ isNamed }: { isNamed: boolean },
): Shown {
	if (ending.state === "without entry" || ending.state === "refused") {
		const { tournament } = ending;
		const { round = tournament.currentGameweek, team } = choice;
		const isOther = !team || team !== before.team;
		// The field says why somebody else's team can't be seen yet.
		return isOther ? { ...nothing, tournament, team, round } : before;
	}
	if (ending.state === "without line-up") {
		const { tournament } = ending;
		const { round = tournament.currentGameweek, team } = choice;
		return { ...nothing, tournament, team, round };
	}
	// Under its own address nothing may show but the entry itself, or that it failed.
	if (ending.state !== "failed" || !isNamed) return before;
	const { round, team, tournament } = choice;
	// It has come itself, and only what stands around it has not.
	if (before.gameweek && before.team === team) return before;
	return { ...nothing, round, team, tournament };
}
