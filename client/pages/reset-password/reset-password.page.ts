import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { notifyFailure } from "../../../kvw/source/services/overlays/notify";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import rules from "../../../shared/validate/user";
import Page from "../../page";
import { testResetToken } from "../../services/account-requests";
import { isReasoned, refusalKey } from "../../services/refusal";
import { saveNewPassword } from "../../services/registration";
import urlRouter from "../../services/url-router";
import template from "./template";

const PAUSE = 3000;
const SHORTEST = 8;

/** How it stands with one link; another link has a new one. */
interface Handler {
	/** Whether the link is good, once the server has said so. */
	isToken?: boolean;
	/** Why the server couldn't be asked. */
	failure?: string;
	success: boolean;
	/** What is wrong with the new password. */
	error?: string;
}

/**
 * Where the link of a mail about a forgotten password leads: sets a new one and goes on to the
 * log-in.
 *
 * @attr {String} token
 */
@Page("/reset/:token")
@Template(template)
@Translation("reset-password")
@Attribute("token", String)
export class ResetPasswordPage extends ComponentElement {
	declare t: Translate;
	declare token: string | undefined;

	password = "";
	passwordConfirmation = "";
	handler: Handler = { success: false };
	isSaving = false;

	get canNotSubmit(): boolean {
		const { handler, isSaving, password, passwordConfirmation } = this;
		return (
			isSaving ||
			Boolean(handler.error) ||
			password.length < SHORTEST ||
			password !== passwordConfirmation
		);
	}

	override attached() {
		this.classList.add("full-width");
		this.whileAttached(() => this.#clear());
		this.testToken();
	}

	tokenChange() {
		if (this.isConnected) this.testToken();
	}

	#clear() {
		this.password = "";
		this.passwordConfirmation = "";
		this.handler = { success: false };
		this.render();
	}

	async testToken(): Promise<void> {
		this.#clear();
		const { handler, token } = this;
		try {
			handler.isToken = Boolean(token && (await testResetToken(token)));
		} catch (error) {
			if (isReasoned(error)) handler.isToken = false;
			else handler.failure = refusalKey(error);
		}
		this.render();
	}

	validatePassword(): boolean {
		return this.#show(rules.validatePassword(this));
	}

	validatePasswordConfirmation(): boolean {
		const isSame = this.password === this.passwordConfirmation;
		return this.#show(isSame || "password.no_match");
	}

	#show(result: unknown): boolean {
		this.handler.error = typeof result === "string" ? result : undefined;
		this.render();
		return !this.handler.error;
	}

	/** Compares the two while the second is typed, once it is long enough to be the first. */
	checkIfValid() {
		const { length } = this.passwordConfirmation;
		if (length >= (this.password.length || SHORTEST))
			this.validatePasswordConfirmation();
	}

	async savePassword(): Promise<void> {
		const { handler, password, token: resetToken = "" } = this;
		if (this.isSaving || handler.success) return;
		if (!this.validatePasswordConfirmation() || !this.validatePassword())
			return;
		this.isSaving = true;
		try {
			await saveNewPassword({ password, resetToken });
			handler.success = true;
			setTimeout(() => {
				// Whoever has gone on to another page or link stays there.
				if (handler === this.handler) urlRouter.replace("/auth/login");
			}, PAUSE);
		} catch (error) {
			if (isReasoned(error)) handler.error = refusalKey(error);
			else notifyFailure(error);
		}
		this.isSaving = false;
		this.render();
	}
}

export default factory(ResetPasswordPage);
