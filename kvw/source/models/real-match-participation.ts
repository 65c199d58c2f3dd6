/*
 * Ties one player, one match and one team together as a record without data of its own.
 */
import { Base, belongsTo, model } from "../lib/model";
import type { RealMatch } from "./real-match";
import type { RealPlayer } from "./real-player";
import type { RealTeam } from "./real-team";

/** Says that a real player takes part in a match. */
@model()
@belongsTo("realPlayer")
@belongsTo("realMatch")
@belongsTo("realTeam")
export class RealMatchParticipation extends Base {
	/**
	 * `declare` gives only a type and emits no field.
	 */
	declare realPlayer: RealPlayer | undefined;
	declare realMatch: RealMatch | undefined;
	declare realTeam: RealTeam | undefined;
}

declare global {
	interface GameRecords {
		RealMatchParticipation: RealMatchParticipation;
	}
}
