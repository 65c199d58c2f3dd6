import { resource } from "../frame/part";
import type { Details } from "./play/script";

export type MatchStatus =
	| "pending"
	| "live"
	| "paused"
	/** Over, but its figures may still change. */
	| "ended"
	| "confirmed"
	| "cancelled";

/** A fixture, race, stage or heat. */
export interface RealMatch {
	id: number;
	seasonId: number;
	/** Home and away; all that take part where there is no opponent. */
	realTeamIds: number[];
	status: MatchStatus;
	startTime: string;
	updatedAt: string;
	/** The season's round. */
	gameweek: number;
	score?: [number, number];
	winningTeamId: number | null;
	period?: number;
	/** When the period's clock started. */
	timerReference: string | null;
	/** Above 0 a part of an event, 0 the event as a whole. */
	bout?: number;
	matchTypeEnum: number;
	details: Details;
}

declare module "../frame/records" {
	interface GameRecords {
		realMatches: RealMatch;
	}
}

export default resource({
	api: "game",
	name: "realMatches",
	keys: { winningTeamId: "realTeams" },
});
