import { resource } from "../frame/part";

export type Role =
	| "guest"
	| "user"
	| "tester"
	| "support"
	| "translator"
	| "author"
	| "affiliate"
	| "manager"
	| "admin";

/** A person's account; its id is the auth id, `uid` in the other APIs. */
export interface Account {
	id: number;
	email: string;
	username: string;
	role: Role;
}

declare module "../frame/records" {
	interface AuthRecords {
		accounts: Account;
	}
}

export default resource({ api: "auth", name: "accounts", path: "users" });
