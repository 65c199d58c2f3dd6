import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { SmallTask } from "../../../kvw/source/services/loading/task";
import { isGone } from "../../../kvw/source/services/network/request";
import { loadMoney } from "../../../kvw/source/services/payments/balances";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import { isUserId } from "../../services/no-user";
import template from "./template";

/**
 * Somebody's money, for administrators: what there is, and all that has moved it.
 *
 * @attr {String} id of the user in the auth API
 * @attr {String} tab "financial" or "gaming"
 */
@Page("/admin/user-balance/:id/:tab", { tab: "financial" }, { role: "admin" })
@Template(template)
@Translation("user")
@Attribute("id", String)
@Attribute("tab", String)
export class UserBalancePage extends ComponentElement {
	declare t: Translate;
	declare id: string;
	declare tab: string | undefined;

	/** Whose money it is. The balance below asks for the same, and tells when it can't be had. */
	readonly payer = new SmallTask(
		this,
		(userId: number) => loadMoney({ userId }),
		"user",
	);

	/** His name, once he has loaded: never that of the one before. */
	get username(): string | undefined {
		const user = this.payer.answer?.user;
		return String(user?.uid) === String(this.id) ? user?.name : undefined;
	}

	/** Whether the wallet knows nobody of this id. */
	get isUnknown(): boolean {
		return isGone(this.payer.failure);
	}

	override attached() {
		this.#loadPayer();
	}

	idChange() {
		if (!this.isConnected) return;
		this.payer.clear();
		this.#loadPayer();
	}

	/** Also called at each arrival. */
	override changed() {
		this.tab ??= "financial";
	}

	#loadPayer() {
		if (isUserId(this.id)) this.payer.run(Number(this.id));
	}
}

export default factory(UserBalancePage);
