import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { config } from "../../../kvw/source/services/config";
import crossTab from "../../../kvw/source/services/cross-tab";
import { adopt } from "../../../kvw/source/services/network/login-token";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import { current, logout, startAfresh } from "../../services/auth.service";
import {
	type ConfirmedUser,
	confirm,
	confirmationOf,
} from "../../services/confirmation.service";
import { refusalKey } from "../../services/refusal";
import template from "./template";

/**
 * Where the link of a confirmation mail leads. It confirms the address, signs the user in and loads
 * the page afresh; the other tabs follow.
 *
 * @attr {String} email
 * @attr {String} token
 */
@Page("/signup/confirm/:email/:token")
@Template(template)
@Translation("confirm_email")
@Attribute("email", String)
@Attribute("token", String)
export class ConfirmEmailVerify extends ComponentElement {
	declare t: Translate;
	declare email: string | undefined;
	declare token: string | undefined;

	user: Partial<ConfirmedUser> = {};
	/** "confirmed", "already_confirmed", "invalid", "not_found" or the key of another failure. */
	status = "";

	/** The link that is on screen; a link works only once, so it must not be sent twice. */
	#link?: string;

	get hidePayment(): boolean {
		return config.isDepositCashoutDisabled();
	}

	override attached() {
		this.#open();
	}

	override detached() {
		this.#link = undefined;
	}

	emailChange() {
		this.#open();
	}

	tokenChange() {
		this.#open();
	}

	#open() {
		const link = `${this.email} ${this.token}`;
		if (!this.isConnected || link === this.#link) return;
		this.#link = link;
		this.confirm();
	}

	async confirm(): Promise<void> {
		const { email = "", token } = this;
		const link = this.#link;
		const user = current();
		this.status = "";
		this.user = {};
		this.render();
		// A link may write the address in other letters than its owner did.
		if (user?.email.toLowerCase() === email.toLowerCase()) {
			this.#show("confirmed", user);
			return;
		}
		const isPresent = () => link === this.#link;
		try {
			const answer = await confirm(email, token);
			if (answer.token && !current()) this.#enter(answer.token);
			// A link must not move somebody who is signed in to another account.
			else if (answer.token) await this.#showConfirmed(email, isPresent);
			else if (isPresent()) this.#show("invalid");
		} catch (error) {
			const status = refusalKey(error);
			if (status === "already_confirmed")
				await this.#showConfirmed(email, isPresent);
			else if (isPresent()) this.#show(status);
		}
	}

	/** Leads to the log-in, which somebody else who is signed in would never see. */
	logIn() {
		if (current()) logout("/auth/login");
		else config.navigate("/auth/login");
	}

	async #showConfirmed(email: string, isPresent: () => boolean) {
		crossTab("emailConfirmed", Math.random());
		if (!isPresent()) return;
		this.#show("already_confirmed");
		const user = await confirmationOf(email).catch(() => undefined);
		if (isPresent()) this.#show("already_confirmed", user);
	}

	#show(status: string, user: object = {}) {
		this.status = status;
		this.user = user;
		this.render();
	}

	#enter(token: string) {
		adopt({ token });
		crossTab("emailConfirmed", Math.random());
		crossTab("login", Math.random());
		startAfresh();
	}
}

export default factory(ConfirmEmailVerify);
