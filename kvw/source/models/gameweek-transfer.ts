import { Base, belongsTo, model } from "../lib/model";
import type { Gameweek } from "./gameweek";
import type { SeasonPrice } from "./season-price";

/** A transfer that was made: one player left, another one came. */
@model()
@belongsTo("gameweek")
@belongsTo("boughtPrice", "SeasonPrice")
@belongsTo("soldPrice", "SeasonPrice")
@belongsTo("originalPrice", "SeasonPrice")
export class GameweekTransfer extends Base {
	declare gameweek: Gameweek | undefined;
	/** Of the player who came. */
	declare boughtPrice: SeasonPrice | undefined;
	/** Of the player who left: when he was sold, and when the team had bought him. */
	declare soldPrice: SeasonPrice | undefined;
	declare originalPrice: SeasonPrice | undefined;

	declare gameweekId: number;
	declare createdAt: string;
	/** "penalized" when it cost points; any other is free. */
	declare transferType: string;
}

declare global {
	interface GameRecords {
		GameweekTransfer: GameweekTransfer;
	}
}
