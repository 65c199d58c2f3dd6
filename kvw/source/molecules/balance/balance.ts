import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Account } from "../../models/tillora/account";
import type { User } from "../../models/tillora/user";
import { isMissing } from "../../services/network/request";
import { followMoney, loadMoney } from "../../services/payments/balances";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/icons/icons";
import template from "./template";

/**
 * The signed-in user's money in a bar: what there is to play with, below it what is in play, and the way
 * to pay in. It follows every change.
 *
 * @attr {Account} account the main account: whoever holds it is drawn again when it changes
 */
@Component("kv")
@Template(template)
@Translation("balance")
@Attribute("account", Account)
export class Balance extends ComponentElement {
	declare t: Translate;
	declare account: Account | undefined;

	user: User | undefined;
	/** The money could not be loaded. Who has no account misses nothing. */
	hasFailed = false;

	get depositIcon(): string {
		const suffix = this.kvwConfig.currency === "₹" ? "_inr" : "";
		return `ui--add_deposit${suffix}`;
	}

	get hidePayment(): boolean {
		return Boolean(this.kvwConfig.isDepositCashoutDisabled?.());
	}

	override attached() {
		followMoney(this);
	}

	async reload(parameters: { $reload?: boolean } = {}) {
		try {
			const answer = await this.latest("money", loadMoney(parameters));
			if (!answer) return;
			this.user = answer.user;
			this.hasFailed = false;
		} catch (error) {
			console.warn(error);
			this.hasFailed = !isMissing(error);
		}
		this.render();
	}
}

export default factory(Balance);

declare global {
	interface HTMLElementTagNameMap {
		"kv-balance": Balance;
	}
}
