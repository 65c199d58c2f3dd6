import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { Account } from "../../../kvw/source/models/tillora/account";
import type { User } from "../../../kvw/source/models/tillora/user";
import "../../../kvw/source/models/tillora/user";
import { Task } from "../../../kvw/source/services/loading/task";
import { isGone } from "../../../kvw/source/services/network/request";
import { keepPlace } from "../../../kvw/source/services/overlays/focus";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import { profile } from "../../services/account-requests";
import { changeAccount } from "../../services/change-account";
import { isUserId } from "../../services/no-user";
import template from "./template";

/** What the auth API tells administrators of an account. */
export interface AccountDetails {
	readonly id: number;
	username: string;
	role: string;
	firstName?: string | null;
	lastName?: string | null;
	campaignId?: number | null;
	dateOfBirth?: string | null;
	address?: string | null;
	postCode?: string | null;
	city?: string | null;
	countryName?: string | null;
	createdAt?: string | null;
	lastSeen?: string | null;
	currentSignInAt?: string | null;
	currentSignInIp?: string | null;
	lastSignInAt?: string | null;
	lastSignInIp?: string | null;
}

export type Movements = "financial" | "gaming";

const isId = (one: unknown, other: unknown) => String(one) === String(other);

/**
 * All that administrators can know and do about one account.
 *
 * @attr {String} id of the user in the auth API
 * @attr {String} tab
 */
@Page("/admin/user/:id/:tab", { tab: "details" }, { role: "admin" })
@Template(template)
@Translation("user")
@Attribute("id", String)
@Attribute("tab", String)
export class UserPage extends ComponentElement {
	declare t: Translate;
	declare id: string;
	declare tab: string | undefined;

	readonly roles = [
		"admin",
		"user",
		"affiliate",
		"guest",
		"tester",
		"support",
		"author",
	] as const;

	/** Which of his movements of money are listed. */
	movements: Movements = "financial";
	readonly account = new Task(
		this,
		async (id: string) => {
			const { user } = await profile(id);
			return { user: user as AccountDetails };
		},
		"user",
	);
	readonly wallet = new Task(
		this,
		(id: string) => Account.load("my", { user_id: id, $reload: true }),
		"user",
	);
	isGranting = false;

	/** Whom the latest loads are about. */
	#asked?: string | undefined;

	/** Whom the address names, once he has loaded: never the one before. */
	get user(): AccountDetails | undefined {
		const user = this.account.answer?.user;
		return user && isId(user.id, this.id) ? user : undefined;
	}

	/** The same in the wallet. */
	get payer(): User | undefined {
		const payer = this.wallet.answer?.user;
		return payer && isId(payer.uid, this.id) ? payer : undefined;
	}

	/** Whether the address names nobody. Trying again doesn't help then. */
	get isUnknown(): boolean {
		return !isUserId(this.id) || isGone(this.account.failure);
	}

	override attached() {
		this.#follow();
		// The next visit loads him again.
		this.whileAttached(() => {
			this.#asked = undefined;
		});
	}

	/** Also called at each arrival. */
	override changed() {
		this.tab ??= "details";
		this.#follow();
	}

	/** Loads whom the address names, unless he is on his way or there. */
	#follow() {
		const { id } = this;
		if (id === this.#asked) return;
		this.#asked = id;
		this.account.clear();
		this.wallet.clear();
		if (!id) return;
		this.account.run(id);
		this.wallet.run(id);
	}

	show(movements: Movements) {
		this.movements = movements;
		this.render();
	}

	/** Gives the user another role. The record has it once the server has agreed. */
	async grant(role: string): Promise<void> {
		const { user } = this;
		if (!user || this.isGranting) return;
		const drawInPlace = keepPlace(this);
		this.isGranting = true;
		this.render();
		Object.assign(user, await changeAccount(user.id, { role }));
		this.isGranting = false;
		drawInPlace();
	}
}

export default factory(UserPage);
