import { Base, belongsTo, getFrom, model } from "../lib/model";
import { positionKey } from "../services/sport-rules";
import type { RealPlayer } from "./real-player";
import type { RealTeam } from "./real-team";
import type { Season } from "./season";

/** One of the best players of a round. */
@model()
@belongsTo("realPlayer")
@belongsTo("realTeam")
@belongsTo("season")
@getFrom("realPlayer", ["name", "fullName"])
export class DreamTeamPlayer extends Base {
	declare realPlayer: RealPlayer | undefined;
	declare realTeam: RealTeam | undefined;
	declare season: Season | undefined;
	declare readonly name: string | undefined;
	declare readonly fullName: string | undefined;

	declare realPlayerId: number;
	declare realTeamId: number;
	declare position: string;
	/** The place in a list of them; some answers have none. */
	declare positionIndex: number | null | undefined;
	/** The points in the round. */
	declare form: number;
	/** In millions. */
	declare price: number;

	positionKey(namespace = "short"): string {
		return positionKey(this.season?.sport, this.position, namespace);
	}
}

declare global {
	interface GameRecords {
		DreamTeamPlayer: DreamTeamPlayer;
	}
}
