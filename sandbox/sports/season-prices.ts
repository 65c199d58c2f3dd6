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

/** The newest price of each player of a season; before the first one is due, the first. */
export function newestPrices(
	{ game, clock }: World,
	seasonId: number,
): Map<number, SeasonPrice> {
	const newest = new Map<number, SeasonPrice>();
	const now = clock.time();
	for (const price of game.seasonPrices.where("seasonId", seasonId)) {
		const known = newest.get(price.realPlayerId);
		const { createdAt } = price;
		if (!known || (known.createdAt <= createdAt && createdAt <= now)) {
			newest.set(price.realPlayerId, price);
		}
	}
	return newest;
}

export default resource({ api: "game", name: "seasonPrices" });
