import { Base, belongsTo, model } from "../lib/model";
import type { FantasyPlayer } from "./fantasy-player";
import type { Gameweek } from "./gameweek";

/** A bench player who came in by himself for one who did not play. */
@model()
@belongsTo("gameweek")
@belongsTo("inPlayer", "FantasyPlayer")
@belongsTo("outPlayer", "FantasyPlayer")
export class GameweekSubstitution extends Base {
	declare gameweek: Gameweek | undefined;
	declare inPlayer: FantasyPlayer | undefined;
	declare outPlayer: FantasyPlayer | undefined;

	declare gameweekId: number;
	declare inPlayerId: number;
	declare outPlayerId: number;

	/** The sign of the bench place he came from. */
	get slot(): string | undefined {
		const place = this.inPlayer?.benchPosition;
		return place === "sub_goalkeeper" ? "G" : place?.slice(-1);
	}
}

declare global {
	interface GameRecords {
		GameweekSubstitution: GameweekSubstitution;
	}
}
