import { belongsTo, endpoint, hasMany, model, Resource } from "../lib/model";
import { signedIn } from "../services/network/login-token";
import type { FantasyTeam } from "./fantasy-team";
import type { FavouritePlayer } from "./favourite-player";
import type { Tournament } from "./tournament";
import { unescaped } from "./unescaped";
import type { WhiteLabel } from "./white-label";

export type Role = "user" | "tester" | "support" | "affiliate" | "admin";

/** A user in the game; the wallet has users of its own. */
@model()
@endpoint("users")
@belongsTo("whiteLabel")
@hasMany("fantasyTeams")
@hasMany("tournaments")
@hasMany("favouritePlayers")
export class User extends Resource {
	declare static all: User[];

	declare whiteLabel: WhiteLabel | undefined;
	declare fantasyTeams: FantasyTeam[];
	/** Those that the user created. */
	declare tournaments: Tournament[];
	declare favouritePlayers: FavouritePlayer[];

	/** The user's id in the auth API, which the login token carries. */
	declare uid: number | string;
	/** May hold percent escapes: show `displayName`. */
	declare name: string | undefined;
	declare firstName: string | null | undefined;
	declare lastName: string | null | undefined;
	declare role: Role;
	declare isSuperAdmin: boolean | undefined;
	declare whiteLabelId: number | undefined;
	/** Whether push notices are wanted. */
	declare subscribed: boolean | undefined;
	/** No chat messages until then. */
	declare mutedUntil: string | null | undefined;

	/** Who is signed in, once `User.load("@me")` has answered. */
	static get current(): User | undefined {
		const login = signedIn();
		if (!login) return undefined;
		const id = String(login.id);
		const user = User.all.find(({ uid }) => String(uid) === id);
		// The role of the token is the one that the servers go by.
		if (user) user.role = login.role as Role;
		return user;
	}

	get displayName(): string {
		return unescaped(this.name);
	}

	get fullName(): string {
		return `${this.firstName ?? ""} ${this.lastName ?? ""}`;
	}

	get isAdmin(): boolean {
		return this.role === "admin";
	}

	get isAffiliate(): boolean {
		return this.role === "affiliate";
	}

	get isAtLeastTester(): boolean {
		return this.role === "tester" || this.isAdmin;
	}
}

declare global {
	interface GameRecords {
		User: User;
	}
}
