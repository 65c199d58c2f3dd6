import { resource } from "../frame/part";
import type { World } from "../frame/world";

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

/** The newest price of each player of a season. */
export function newestPrices(
	{ game }: World,
	seasonId: number,
): Map<number, SeasonPrice> {
	const newest = new Map<number, SeasonPrice>();
	for (const price of game.seasonPrices.where("seasonId", seasonId)) {
		const known = newest.get(price.realPlayerId);
		if (!known || known.createdAt <= price.createdAt) {
			newest.set(price.realPlayerId, price);
		}
	}
	return newest;
}

export default resource({ api: "game", name: "seasonPrices" });
