import { belongsTo, endpoint, model, Resource } from "../lib/model";
import type { FantasyTeam } from "./fantasy-team";
import type { RealMatch } from "./real-match";
import type { RealTeam } from "./real-team";
import type { Tournament } from "./tournament";

/** One thing that an entry of a prediction tournament foretells. */
@model()
@endpoint("predictions", {
	isPaid: true,
	purpose: ({ tournamentId }) => tournamentId,
	receipt: "fantasyTeam",
})
@belongsTo("fantasyTeam")
@belongsTo("tournament")
@belongsTo("realMatch")
@belongsTo("realTeam")
export class Prediction extends Resource {
	declare fantasyTeam: FantasyTeam | undefined;
	declare tournament: Tournament | undefined;
	declare realMatch: RealMatch | undefined;
	declare realTeam: RealTeam | undefined;

	/** How a match ends, a team's place in its group, or a round that it reaches. */
	declare type: "outcome" | "table" | "qualification";
	declare realMatchId: number | null | undefined;
	/** The team meant; none for a draw. */
	declare realTeamId: number | null | undefined;
	/** The goals of the home and the away team. */
	declare score: readonly number[] | null | undefined;
	declare rank: number | null | undefined;
	declare round: number | null | undefined;
	/** What it has brought. */
	declare points: number | null | undefined;

	/** How many of the two numbers of goals are right. */
	get pointsByResult(): number {
		const { score, realMatch } = this;
		if (!score || !realMatch?.score || !realMatch.isStarted) return 0;
		return [0, 1].filter((side) => score[side] === realMatch.score?.[side])
			.length;
	}

	/** 1 for the right winner, or for a draw as foretold. */
	get pointsByWinner(): number {
		const { realMatch } = this;
		if (!realMatch?.score) return 0;
		const { homeGoals = 0, awayGoals = 0, homeTeam, awayTeam } = realMatch;
		const winner = homeGoals > awayGoals ? homeTeam : awayTeam;
		const byGoals = homeGoals === awayGoals ? undefined : winner?.id;
		const id = realMatch.winningTeamId ?? byGoals;
		return id === (this.realTeamId ?? undefined) ? 1 : 0;
	}

	/** The id of the team that goes on: the declared winner, else the second, unless the first has more goals. */
	get realWinner(): number | undefined {
		const { realMatch } = this;
		if (realMatch?.winningTeamId) return realMatch.winningTeamId;
		const [home = 0, away = 0] = realMatch?.score ?? [];
		return realMatch?.realTeamIds?.[home > away ? 0 : 1];
	}
}

declare global {
	interface GameRecords {
		Prediction: Prediction;
	}
}
