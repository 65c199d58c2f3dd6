import { Base, belongsTo, model } from "../lib/model";
import type { RealPlayer } from "./real-player";
import type { RealTeam } from "./real-team";
import type { Season } from "./season";

/** What a real player costs in tournaments of one round. */
@model()
@belongsTo("realPlayer")
@belongsTo("realTeam")
@belongsTo("season")
export class GameweekPrice extends Base {
	declare realPlayer: RealPlayer | undefined;
	declare realTeam: RealTeam | undefined;
	declare season: Season | undefined;

	declare realPlayerId: number;
	declare realTeamId: number;
	declare seasonId: number;
	/** The season's round. */
	declare gameweek: number;
	/** In millions. */
	declare price: number | string;
	/** Whether the player can be picked. */
	declare active: boolean | undefined;
}

declare global {
	interface GameRecords {
		GameweekPrice: GameweekPrice;
	}
}
