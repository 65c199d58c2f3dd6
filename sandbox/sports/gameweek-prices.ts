import { resource } from "../frame/part";

/** What a player costs in tournaments of one round. */
export interface GameweekPrice {
	id: number;
	realPlayerId: number;
	realTeamId: number;
	seasonId: number;
	/** The season's round. */
	gameweek: number;
	/** Millions. */
	price: number;
	active: boolean;
}

declare module "../frame/records" {
	interface GameRecords {
		gameweekPrices: GameweekPrice;
	}
}

export default resource({ api: "game", name: "gameweekPrices" });
