import type { Role } from "../auth/accounts";
import { resource } from "../frame/part";
import { cents } from "./bets";
import { removeLimit, setLimit } from "./limits";

/** How far the check of somebody's identity has come. */
export type VerificationStatus =
	| "unknown"
	| "pending"
	| "in_process"
	| "incorrect"
	| "corrected"
	| "verified"
	| "suspended";

/** A player as the wallet knows him. */
export interface Payer {
	id: number;
	/** The auth id. */
	uid: number;
	name: string;
	role: Role;
	status: VerificationStatus;
	reason: string | null;
	/** Money in running games: worked out from the stakes. */
	inPlay: number;
	mainAccountId: number;
	bonusAccountId: number;
	pendingWithdrawalsAccountId: number;
	withdrawalsInfo?: { dailyLimitReached: boolean };
	selfProtectionType?: "bets" | "loss" | null;
	selfProtectionLimit?: number | null;
	/** Days; 0 = excluded for ever. */
	selfProtectionDuration?: number | null;
	/** Absent = no limit. */
	selfProtectionStart?: string | null;
	/** Since when stakes count, if the limit was changed while it ran. */
	$limitSince?: string;
	campaignId?: number | null;
	/** Who decided on the identity, and when. */
	$verifierId?: number;
	$verifiedAt?: string;
	/** When its check last moved on. */
	$checkedAt?: string;
}

declare module "../frame/records" {
	interface WalletRecords {
		users: Payer;
	}
}

export default resource({
	api: "wallet",
	name: "users",
	keys: {
		mainAccountId: "accounts",
		bonusAccountId: "accounts",
		pendingWithdrawalsAccountId: "accounts",
	},
	after: ["auth/accounts"],
	seed({ wallet }) {
		const anna = wallet.users.need(12);
		wallet.accounts.need(anna.bonusAccountId).balance = 7;
		wallet.accounts.need(anna.pendingWithdrawalsAccountId).balance = 3;
	},
	show: (payer, { wallet }) => ({
		...payer,
		withdrawalsInfo: payer.withdrawalsInfo ?? { dailyLimitReached: false },
		inPlay: cents(
			wallet.bets
				.where("userId", payer.id)
				.filter((bet) => bet.status === "pending")
				.reduce((sum, bet) => sum + bet.$stake, 0),
		),
	}),
	calls: {
		"PATCH :id": (call) => {
			const { users } = call.world.wallet;
			const user = users.need(call.id);
			if (user !== call.payer()) call.only("admin");
			const fields = (call.body.user ?? {}) as Partial<Payer>;
			setLimit(call.world, user, fields, { mayLoosen: call.is("admin") });
			return { user };
		},
		"DELETE :id/account_limits": (call) => {
			call.only("admin");
			removeLimit(call.world, call.world.wallet.users.need(call.id));
		},
	},
});
