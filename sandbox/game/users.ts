import type { Role } from "../auth/accounts";
import { resource } from "../frame/part";

/** A player as the games know him. */
export interface User {
	id: number;
	/** The auth id. */
	uid: number;
	name: string;
	role: Role;
	whiteLabelId: number;
}

declare module "../frame/records" {
	interface GameRecords {
		users: User;
	}
}

export default resource({ api: "game", name: "users" });
