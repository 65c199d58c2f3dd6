import { resource } from "../frame/part";

/** What stakes go into: a tournament, an exchange order or a bet slip. */
export interface Pool {
	id: number;
	game: "fantasy" | "exchange" | "moxley";
	/** The tournament's, order's or slip's id. */
	uid: number;
}

declare module "../frame/records" {
	interface WalletRecords {
		pools: Pool;
	}
}

export default resource({ api: "wallet", name: "pools" });
