import { belongsTo, endpoint, model, Resource } from "../lib/model";
import type { RealPlayer } from "./real-player";
import type { RealTeam } from "./real-team";
import type { RealTeamMembership } from "./real-team-membership";
import type { Season } from "./season";

/** A real player's statistics in a tournament. */
@model()
@endpoint("tournament_player_stats")
@belongsTo("realPlayer")
@belongsTo("realTeam")
export class TournamentPlayerStat extends Resource {
	declare realPlayer: RealPlayer | undefined;
	declare realTeam: RealTeam | undefined;

	/** The player's membership in this team during one of the seasons. */
	realTeamMembership(
		seasons: readonly Season[],
	): RealTeamMembership | undefined {
		return this.realPlayer?.realTeamMemberships.find(
			({ realTeam, season }) =>
				realTeam === this.realTeam && season && seasons.includes(season),
		);
	}
}

declare global {
	interface GameRecords {
		TournamentPlayerStat: TournamentPlayerStat;
	}
}
