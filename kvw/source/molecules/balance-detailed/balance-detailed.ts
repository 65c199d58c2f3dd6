import { Attribute, Component, factory, Template } from "../../lib/component";
import { Looks } from "../../look/looks";
import { Account } from "../../models/tillora/account";
import type { User } from "../../models/tillora/user";
import { Task } from "../../services/loading/task";
import { signedIn } from "../../services/network/login-token";
import { followMoney, loadMoney } from "../../services/payments/balances";
import { type Translate, Translation } from "../../services/texts/translation";
import template from "./template";

/**
 * All of somebody's money: what there is to play with, what is in play, as a bonus and on its way out,
 * and the sum, which leaves the bonus out. It follows every change.
 *
 * Looks: `cashier-view` (large, for the head of a page), `grid-view` (for a narrow panel).
 *
 * @attr {Number} user-id the auth id of somebody else, for administrators
 * @attr {Account} account the main account: whoever holds it is drawn again when it changes
 */
@Component("kv")
@Template(template)
@Translation("balance-detailed")
@Attribute("user-id", Number)
@Attribute("account", Account)
export class BalanceDetailed extends Looks(["cashier-view", "grid-view"]) {
	declare t: Translate;
	declare userId: number | undefined;
	declare account: Account | undefined;

	user: User | undefined;
	readonly loading = new Task(this, loadMoney, "user");

	/** The money on the way out counts until it has left. */
	get total(): number {
		const { inPlay, mainAccount, pendingWithdrawalsAccount } = this.user ?? {};
		return [
			inPlay,
			mainAccount?.balance,
			pendingWithdrawalsAccount?.balance,
		].reduce<number>((sum, amount) => sum + Number(amount ?? 0), 0);
	}

	override attached() {
		followMoney(this);
	}

	userIdChange() {
		this.reload();
	}

	async reload(parameters: { $reload?: boolean } = {}) {
		const { userId } = this;
		// Nobody sees the money of the one before.
		const owner = userId ?? signedIn()?.id;
		if (String(this.user?.uid) !== String(owner)) this.user = undefined;
		const whose = userId === undefined ? {} : { userId };
		const answer = await this.loading.run({ ...parameters, ...whose });
		if (answer) this.user = answer.user;
	}
}

export default factory(BalanceDetailed);

declare global {
	interface HTMLElementTagNameMap {
		"kv-balance-detailed": BalanceDetailed;
	}
}
