import { resource } from "../frame/part";

/** Something that happened in a match. */
export interface RealMatchEvent {
	id: number;
	realMatchId: number;
	realTeamId?: number;
	realPlayerId?: number;
	mainType: string;
	subType: number;
	minute: number;
	eventTime: string;
	position?: string;
	/** Running count of this kind for the player in the match. */
	n?: number;
	isCycling?: boolean;
}

declare module "../frame/records" {
	interface GameRecords {
		realMatchEvents: RealMatchEvent;
	}
}

export default resource({ api: "game", name: "realMatchEvents" });
