import { resource } from "../frame/part";

/** What a player costs in tournaments of several rounds; the newest price counts. */
export interface SeasonPrice {
	id: number;
	realPlayerId: number;
	realTeamId: number;
	seasonId: number;
	/** Millions. */
	price: number;
	active: boolean;
	createdAt: string;
}

declare module "../frame/records" {
	interface GameRecords {
		seasonPrices: SeasonPrice;
	}
}

export default resource({ api: "game", name: "seasonPrices" });
