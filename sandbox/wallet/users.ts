import type { Role } from "../auth/accounts";
import { resource } from "../frame/part";

/** A player as the wallet knows him. */
export interface Payer {
	id: number;
	/** The auth id. */
	uid: number;
	name: string;
	role: Role;
}

declare module "../frame/records" {
	interface WalletRecords {
		users: Payer;
	}
}

export default resource({ api: "wallet", name: "users" });
