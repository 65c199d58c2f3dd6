import { resource } from "../frame/part";

/** A player in a team for one season: a row of the pick list. Points are times the sport's factor. */
export interface RealTeamMembership {
	id: number;
	realPlayerId: number;
	realTeamId: number;
	seasonId: number;
	position: string;
	/** Whether he can play in the next round. */
	status: "available" | "injured" | "suspended";
	form: number;
	totalPoints: number;
	sum: number;
	pointsPerGame: number;
	/** Divided by the factor. */
	minutesPerPoint: number;
	/** Share of the entries, 0 to 1. */
	selectedBy: number;
	$minutes: number;
	/** Points in the rounds that he played. */
	$rounds: Record<number, number>;
}

declare module "../frame/records" {
	interface GameRecords {
		realTeamMemberships: RealTeamMembership;
	}
}

export default resource({ api: "game", name: "realTeamMemberships" });
