import { resource } from "../frame/part";

/** A transfer that an entry made for a round. */
export interface GameweekTransfer {
	id: number;
	gameweekId: number;
	/** Of the player who came. */
	boughtPriceId: number;
	/** Of the player who left: when he was sold, and when the team had bought him. */
	soldPriceId: number;
	originalPriceId: number;
	createdAt: string;
	transferType: "free" | "penalized";
}

declare module "../frame/records" {
	interface GameRecords {
		gameweekTransfers: GameweekTransfer;
	}
}

export default resource({
	api: "game",
	name: "gameweekTransfers",
	keys: {
		boughtPriceId: "seasonPrices",
		soldPriceId: "seasonPrices",
		originalPriceId: "seasonPrices",
	},
});
