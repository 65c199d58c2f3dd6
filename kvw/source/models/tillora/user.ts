import { belongsTo, endpoint, model, Resource } from "../../lib/model";
import { config } from "../../services/config";
import { signedIn } from "../../services/network/login-token";
import type { Role } from "../user";
import type { Account } from "./account";
import type { Campaign } from "./campaign";

/** A user as the wallet knows him. */
@model()
// Without a wallet this class must not take the place of the game's users.
@endpoint("users", { root: config.paymentUrl || "null" })
@belongsTo("campaign")
@belongsTo("mainAccount", "Account")
@belongsTo("bonusAccount", "Account")
@belongsTo("pendingWithdrawalsAccount", "Account")
export class User extends Resource<WalletRecords> {
	/** Tells the class from that of the game's users. */
	static readonly isTillora = true;
	declare static all: User[];

	/** The campaign that brought the user. */
	declare campaign: Campaign | undefined;
	declare mainAccount: Account | undefined;
	declare bonusAccount: Account | undefined;
	declare pendingWithdrawalsAccount: Account | undefined;

	/** The user's id in the auth API. */
	declare uid: number | string;
	declare name: string;
	declare role: Role;
	/** How far the check of the identity has come. */
	declare status: string;
	declare reason: string | null | undefined;
	/** Money in running games. */
	declare inPlay: number;
	declare withdrawalsInfo: { dailyLimitReached?: boolean } | undefined;

	/** The limit that the user has set. */
	declare selfProtectionType: "bets" | "loss" | null | undefined;
	declare selfProtectionLimit: number | null | undefined;
	/** In days; 0 is for ever. */
	declare selfProtectionDuration: number | null | undefined;
	declare selfProtectionStart: string | null | undefined;

	/** Who is signed in, once the wallet has answered with the user. */
	static get current(): User | undefined {
		const login = signedIn();
		if (!login) return undefined;
		const id = String(login.id);
		return User.all.find(({ uid }) => String(uid) === id);
	}

	get isAffiliate(): boolean {
		return this.role === "affiliate";
	}

	get isAdmin(): boolean {
		return this.role === "admin";
	}
}

declare global {
	interface WalletRecords {
		User: User;
	}
}
