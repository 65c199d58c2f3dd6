import type { Call } from "../frame/call";
import { resource } from "../frame/part";
import type { Row } from "../frame/records";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";

/** Money of one kind. Each user has three of them. */
export interface MoneyAccount {
	id: number;
	balance: number;
}

declare module "../frame/records" {
	interface WalletRecords {
		accounts: MoneyAccount;
	}
}

type Payer = Row<"wallet", "users">;

/** What people see of their money: the wallet user and the three accounts, the main one first. */
export function balances({ wallet }: World, payer: Payer) {
	const { mainAccountId, bonusAccountId, pendingWithdrawalsAccountId } = payer;
	return {
		user: payer,
		accounts: [mainAccountId, bonusAccountId, pendingWithdrawalsAccountId].map(
			(id) => wallet.accounts.need(id),
		),
	};
}

/** Whose money a call is about: one's own, or that of the user named there, for administrators. */
export function payerFor(call: Call, name: "user_id" | "userId"): Payer {
	const own = call.payer();
	const uid = Number(call.text(name) ?? own.uid);
	if (uid !== own.uid) call.only("admin");
	const [payer] = call.world.wallet.users.where("uid", uid);
	return payer ?? refuse("user.not_found", {}, 404);
}

/** Tells somebody at once what has become of his money. */
export function tell(world: World, payer: Payer): void {
	const news = world.shown("wallet", balances(world, payer));
	world.toUser(payer.uid, "accounts:my", news);
}

export default resource({
	api: "wallet",
	name: "accounts",
	calls: {
		"GET my": (call) =>
			balances(
				call.world,
				payerFor(call, call.text("user_id") ? "user_id" : "userId"),
			),
	},
});
