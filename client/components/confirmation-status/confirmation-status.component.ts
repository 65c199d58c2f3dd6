import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { segment } from "../../../kvw/source/services/network/request";
import notify from "../../../kvw/source/services/overlays/notify";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import {
	awaitConfirmation,
	type ConfirmedUser,
	confirmationOf,
	sendConfirmation,
} from "../../services/confirmation.service";
import { refusalKey, refusalText } from "../../services/refusal";
import urlRouter from "../../services/url-router";
import template from "./template";

const ACCOUNT_CHANGED = ["already_confirmed", "not_found"];

/**
 * Tells who has just registered, or hasn't confirmed an e-mail address yet, what to do, and sends
 * the mail again. The page loads afresh when the address is confirmed in another tab.
 *
 * @attr {String} email
 * @attr {String} status "pending", "registered" or "not_found"
 * @attr {Boolean} image shows a picture beside the text
 */
@Component("kv")
@Template(template)
@Translation("confirm_email")
@Attribute("email", String)
@Attribute("status", String)
@Attribute("image", Boolean)
export class ConfirmationStatus extends ComponentElement {
	declare t: Translate;
	declare email: string | undefined;
	declare status: string | undefined;
	declare image: boolean;

	user: Partial<ConfirmedUser> = {};
	isSending = false;

	override created() {
		awaitConfirmation();
	}

	override attached() {
		this.#load();
	}

	emailChange() {
		this.user = {};
		if (this.status === "not_found") this.status = "pending";
		this.#load();
	}

	async #load(): Promise<void> {
		const { email } = this;
		if (!email || !this.isConnected) return;
		const load = confirmationOf(email).then((user) => ({ user }));
		// The texts say what to do without the account's data too.
		const answer = await this.latest("account", load).catch(console.warn);
		if (!answer || !this.isConnected) return;
		const { user } = answer;
		if (user?.confirmedAt)
			urlRouter.replace(`/signup/confirm/${segment(email)}`);
		if (user) this.user = user;
		else this.status = "not_found";
		this.render();
	}

	async sendConfirmationEmail(): Promise<void> {
		if (this.isSending) return;
		this.isSending = true;
		this.render();
		try {
			await sendConfirmation(this.email ?? "");
			notify("Confirmation email sent!", { level: "success", timeout: 3000 });
		} catch (error) {
			const key = refusalKey(error);
			// The account isn't what it was when this came on screen.
			if (ACCOUNT_CHANGED.includes(key)) await this.#load();
			else
				notify(refusalText(this.t, key), {
					level: "danger",
					timeout: 5000,
					about: error,
				});
		}
		this.isSending = false;
		this.render();
	}
}

export default factory(ConfirmationStatus);

declare global {
	interface HTMLElementTagNameMap {
		"kv-confirmation-status": ConfirmationStatus;
	}
}
