import { ComponentElement } from "../../../kvw/source/lib/component";
import { Account } from "../../../kvw/source/models/tillora/account";
import type { Tournament } from "../../../kvw/source/models/tournament";
import "../../../kvw/source/organisms/create-tournament/create-tournament";
import type { CreateTournament } from "../../../kvw/source/organisms/create-tournament/create-tournament";
import emitter from "../../../kvw/source/services/emitter";
import { failureKey } from "../../../kvw/source/services/network/failure";
import { prompt } from "../../../kvw/source/services/overlays/modal";
import { notifyFailure } from "../../../kvw/source/services/overlays/notify";
import { withCurrency } from "../../../kvw/source/services/texts/money";
import type { Translate } from "../../../kvw/source/services/texts/translation";
import { current, stayAsGuest, subscribe } from "../../services/auth.service";
import { ensureUser } from "../../services/login.service";
import urlRouter from "../../services/url-router";
import type { Kind } from "./kinds";

export interface Saved {
	tournament: Tournament;
	/** The invitation to a private one. */
	token?: string | undefined;
}

interface Refused {
	err: unknown;
	/** What it would have cost. */
	total: number;
	/** The currency. */
	financial: string | undefined;
}

/**
 * A page around the form of a new tournament: it signs guests in, and offers a deposit to whoever lacks
 * the money.
 */
export abstract class CreationPage extends ComponentElement {
	declare t: Translate;

	/** What its form makes. */
	abstract readonly kind: Kind;

	get user() {
		return current();
	}

	get form() {
		return this.shadowRoot?.querySelector("kv-create-tournament");
	}

	override attached() {
		window.scrollTo(0, 0);
		this.whileAttached(subscribe(() => this.render()));
		this.whileAttached(stayAsGuest(() => this.render()));
	}

	/** Goes to a tournament that has been made. */
	protected leadOn(address: string) {
		this.form?.close();
		urlRouter.replace(address);
	}

	async loginAndSubmit({ component }: { component: CreateTournament }) {
		if (!(await ensureUser())) return;
		component.preventSubmit = false;
		component.submit();
	}

	/** Where the user can pay money in, if he can. */
	async #payableAccount(): Promise<Account | undefined> {
		if (this.kvwConfig.isDepositCashoutDisabled()) return undefined;
		try {
			const { accounts } = await Account.load("my", { $reload: true });
			return accounts?.[0];
		} catch (error) {
			console.warn("No deposit is offered:", error);
			return undefined;
		}
	}

	/** The form speaks of all other failures. */
	async offerDeposit({ err, financial = "", total }: Refused) {
		if (failureKey(err) !== "user.cant_afford") return;
		const account = await this.#payableAccount();
		if (!this.isConnected) return;
		if (!account) {
			await notifyFailure({ message: "bet.user.cant_afford" });
			return;
		}
		const balance = Number(account.balance) || 0;
		const missing = Math.abs(total - balance).toFixed(2);
		const value = withCurrency(this.t, missing, financial);
		try {
			await prompt(this.t("cant_afford", { value }), {
				type: "custom",
				submitBtnName: this.t("submit"),
				cancelBtnName: this.t("cancel"),
			});
			emitter.emit("financial:deposit");
		} catch {
			// Not now.
		}
	}
}
