import { resource } from "../frame/part";

/** A team's row in the season's table. Points are times the sport's factor. */
export interface SeasonParticipation {
	id: number;
	seasonId: number;
	realTeamId: number;
	homeMatchesCount: number;
	awayMatchesCount: number;
	homePoints: number;
	homeAgainst: number;
	awayPoints: number;
	awayAgainst: number;
}

declare module "../frame/records" {
	interface GameRecords {
		seasonParticipations: SeasonParticipation;
	}
}

export default resource({ api: "game", name: "seasonParticipations" });
