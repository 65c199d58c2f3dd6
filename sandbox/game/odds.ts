import { resource } from "../frame/part";

/** The price of one outcome of a book. */
export interface Odds {
	id: number;
	bookId: number;
	assertionId: number;
	/** Decimal. */
	odds: number;
	/** In the book, from 0. */
	row: number;
	disable: boolean;
	updatedAt: string;
}

declare module "../frame/records" {
	interface GameRecords {
		odds: Odds;
	}
}

export default resource({ api: "game", name: "odds" });
