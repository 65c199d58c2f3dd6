import {
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import notify from "../../../kvw/source/services/overlays/notify";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import rules from "../../../shared/validate/user";
import Page from "../../page";
import { reset } from "../../services/account-requests";
import { refusalKey, refusalText } from "../../services/refusal";
import template from "./template";

/** Sends a mail with a link that sets a new password. */
@Page("/forgot")
@Template(template)
@Translation("forgot-password")
export class ForgotPasswordPage extends ComponentElement {
	declare t: Translate;

	user: { email?: string } = {};
	handler: { sent: boolean; error: string } = { sent: false, error: "" };
	submitDisabled = false;

	/** Why the last mail was not sent. */
	#complaint?: HTMLElement;

	override attached() {
		this.classList.add("full-width");
	}

	/** Each visit begins with the form, the one that "send again" leads to included. */
	override changed() {
		this.handler.sent = false;
	}

	async sendToken(): Promise<void> {
		if (this.submitDisabled) return;
		this.#complaint?.remove();
		const checked = rules.validateEmail(this.user);
		this.handler.error = typeof checked === "string" ? checked : "";
		this.render();
		if (typeof checked === "string") return;
		this.user = checked;
		this.submitDisabled = true;
		try {
			await reset(checked);
			this.user = {};
			this.handler.sent = true;
		} catch (failure) {
			const text = refusalText(this.t, refusalKey(failure));
			this.#complaint = notify(text, { level: "danger", timeout: 5000 });
		}
		this.submitDisabled = false;
		this.render();
	}
}

export default factory(ForgotPasswordPage);
