import type { Dayjs } from "dayjs";
import { Base, belongsTo, model, property, time } from "../lib/model";
import type { RealPlayer } from "./real-player";
import type { RealTeam } from "./real-team";
import type { Season } from "./season";
import { salePrice, transferTax } from "./transfer-tax";

/** What a real player costs in tournaments of several rounds. */
@model()
@belongsTo("season")
@belongsTo("realPlayer")
@belongsTo("realTeam")
export class SeasonPrice extends Base {
	declare season: Season | undefined;
	declare realPlayer: RealPlayer | undefined;
	declare realTeam: RealTeam | undefined;

	declare seasonId: number;
	declare realPlayerId: number;
	declare realTeamId: number;
	/** In millions. */
	declare price: number | string;
	/** Whether the player can be picked. */
	declare active: boolean | undefined;
	@property(time) accessor createdAt: Dayjs | undefined;

	/** What the player fetches when sold at this price, bought at the given one. */
	taxedPrice(bought?: number | string): number {
		return salePrice(Number(this.price), Number(bought));
	}

	/** What is kept back when the player is sold at this price, given the price record of the purchase. */
	tax(original: { price?: number | string } = {}): number {
		return transferTax(Number(this.price), Number(original.price));
	}
}

declare global {
	interface GameRecords {
		SeasonPrice: SeasonPrice;
	}
}
