import { Modal } from "../../../kvw/source/atoms/modal/modal";
import { withModule } from "../../../kvw/source/atoms/module-loader/module-loader";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { e } from "../../../kvw/source/lib/e";
import { PAYMENTS } from "../../../kvw/source/lib/model/intentions";
import { upperFirst } from "../../../kvw/source/lib/util";
import emitter from "../../../kvw/source/services/emitter";
import { modal } from "../../../kvw/source/services/overlays/modal";
import notify from "../../../kvw/source/services/overlays/notify";
import { isPhone } from "../../../kvw/source/services/page/phone-shell";
import { localStore } from "../../../kvw/source/services/page/storage";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import rules from "../../../shared/validate/user";
import * as accounts from "../../services/account-requests";
import * as auth from "../../services/auth.service";
import { endCampaign } from "../../services/campaign";
import { awaitConfirmation } from "../../services/confirmation.service";
import { readOn } from "../../services/enter-page";
import type { Network } from "../../services/native-sign-in";
import { refusalKey, refusalText } from "../../services/refusal";
import { register } from "../../services/registration";
import { getSecureStorageValue } from "../../services/secure-storage";
import {
	awaitOutcome,
	chooseUsername,
	signInAt,
} from "../../services/social.service";
import template from "./template";

/** The editors' page of terms. */
const TERMS = "terms-conditions";

/** A registration as it is being typed. */
export interface Registration {
	email?: string;
	username?: string;
	password?: string;
	confirmPassword?: string;
}

export type Field = keyof Registration;

/** What the confirmation's status says at first. */
type ConfirmationStatus = "pending" | "registered";

/**
 * The way in: log-in, registration, the wait for the e-mail's confirmation, and the user name that a
 * social sign-up lacks. Stands in a dialog, which it closes, or in a page.
 *
 * The property `password`, the log-in form's first password, is no attribute: nobody shall find it
 * in the page's markup.
 *
 * @attr {String} state "login", "register_account", "email-confirm" or "set-username"
 * @attr {String} hint why a log-in is needed, above the form: a text, or the key of one, which follows the language
 * @attr {String} email
 * @attr {Boolean} header shows a cross that closes the dialog
 * @attr {Number} otp 1 asks for a one-time password too
 * @fires tabChanged {tab}: "login" or "register"
 * @fires stateChanged {email, state, confirmationStatus} when an address waits for its confirmation
 * @fires registered:user {user} after a log-in
 */
@Component("kv", { encapsulation: "none" })
@Template(template)
@Translation("login")
@Attribute("state", String)
@Attribute("hint", String)
@Attribute("email", String)
@Attribute("header", Boolean)
@Attribute("otp", Number)
export class Login extends ComponentElement {
	declare t: Translate;
	declare state: string | undefined;
	declare hint: string | undefined;
	declare email: string | undefined;
	declare header: boolean;
	declare otp: number | undefined;
	declare fires: {
		tabChanged: { tab: "login" | "register" };
		stateChanged: {
			email: string | undefined;
			state: string;
			confirmationStatus: ConfirmationStatus;
		};
		"registered:user": { user: object };
	};

	password = "";
	otpCode = "";
	user: Registration = {};
	/** The browser has filled the log-in in, and keeps it to itself until the first press. */
	isFilled = false;
	acceptTerms = false;
	acceptTerritory = false;
	confirmationStatus: ConfirmationStatus = "pending";

	/** The key of the message on screen. */
	error = "";
	/** A request runs that the visitor has asked for. */
	submitting = false;

	get currentTab(): "login" | "register" {
		const { state = "" } = this;
		return state.includes("register") || state === "email-confirm"
			? "register"
			: "login";
	}

	/** The message on screen in words. */
	get message(): string {
		return this.error && refusalText(this.t, this.error);
	}

	override attached() {
		this.error = "";
		this.submitting = false;
		const { parentElement: dialog } = this;
		if (dialog instanceof Modal) {
			dialog.label = this.t("login");
			dialog.render();
		}
		this.whileAttached(
			awaitOutcome({
				greet: () => this.#enter("set-username"),
				close: () => this.#close(),
			}),
		);
		if (isPhone()) this.#rememberEmail();
	}

	async #rememberEmail() {
		const email = await getSecureStorageValue("login").catch(() => "");
		if (!this.email) this.email = email;
	}

	#enter(state: string) {
		this.state = state;
		this.error = "";
		this.render();
	}

	setTab(state: "login" | "register_account") {
		this.#enter(state);
		this.emit("tabChanged", { tab: this.currentTab });
	}

	#close() {
		const { parentElement: dialog } = this;
		if (dialog instanceof Modal && dialog.isOpen) dialog.close();
	}

	#complain(failure: unknown) {
		notify(this.message, { level: "danger", timeout: 5000, about: failure });
	}

	/** Runs one request at a time. Nothing comes back from a refused one, once `refused` has told why. */
	async #ask<T>(
		request: () => Promise<T>,
		refused: (failure: unknown) => void,
	): Promise<T | undefined> {
		if (this.submitting) return undefined;
		this.submitting = true;
		this.error = "";
		this.render();
		try {
			return await request();
		} catch (failure) {
			refused(failure);
			return undefined;
		} finally {
			this.submitting = false;
			this.render();
		}
	}

	/** Whether a released key was Enter, in the last field that a log-in needs. */
	hasSubmitted({ key, target }: KeyboardEvent, otp = this.otp): boolean {
		const last = otp ? "otp" : "password";
		return key === "Enter" && (target as HTMLInputElement).name === last;
	}

	async login(email = "", password = "", otp = ""): Promise<void> {
		if (!(email && password) && !otp) return;
		// Authenticator apps show the code in two groups.
		const code = otp.replace(/\s/g, "") || undefined;
		const fields = { email: email.trim(), password, otp: code };
		const user = await this.#ask(
			() => auth.login("local", fields),
			(failure) => this.#refuseLogin(failure),
		);
		if (!user) return;
		emitter.emit("user:login", { user });
		this.emit("registered:user", { user });
		this.#close();
	}

	#refuseLogin(failure: unknown) {
		const key = refusalKey(failure);
		if (key.includes("user.not_confirmed"))
			this.#expectConfirmation(
				"pending",
				(failure as { email?: string }).email ?? this.email,
			);
		// Whoever pays again, once he is back, must not pay twice.
		if (key === "account_locked") localStore.clear({ except: PAYMENTS });
		this.error = key.replace("user.", "");
	}

	#expectConfirmation(status: ConfirmationStatus, email?: string) {
		this.email = email;
		this.state = "email-confirm";
		this.confirmationStatus = status;
		const { state, confirmationStatus } = this;
		this.emit("stateChanged", { email, state, confirmationStatus });
		// The form was longer, and had the focus.
		this.render(() => readOn(this.querySelector("kv-confirmation-status")));
	}

	toggleAcceptTerms() {
		this.acceptTerms = !this.acceptTerms;
		this.#accept("error.terms_of_use");
	}

	toggleAcceptTerritory() {
		this.acceptTerritory = !this.acceptTerritory;
		this.#accept("error.territory");
	}

	#accept(missing: string) {
		if (this.error === missing) this.error = "";
		this.render();
	}

	/** The phone app has no second window: there the terms lie above the form, which keeps what is typed. */
	showTerms(event: Event) {
		if (!isPhone()) return;
		event.preventDefault();
		const { lang: locale } = this.kvwConfig;
		const text = e("kv-cms-page", { slug: TERMS, locale, class: "in-dialog" });
		const load = () => import("../cms-page/cms-page.component");
		const header = this.t("@header.routes.terms");
		modal(withModule(text, load), { header });
	}

	#check(field: Field, value: string) {
		const rule = `validate${upperFirst(field) as Capitalize<Field>}` as const;
		return rules[rule]({ ...this.user, [field]: value });
	}

	/** Whether a field is right, also while the message is about another one. */
	isCorrect(field: Field): boolean {
		const value = this.user[field];
		return Boolean(value && typeof this.#check(field, value) === "object");
	}

	/** Tells what is wrong with one field; an empty one is not wrong yet. */
	validate(field: Field, value = ""): boolean {
		if (!value) return true;
		this.#show(this.#check(field, value));
		return !this.error;
	}

	#show(result: string | object) {
		this.error = typeof result === "string" ? `error.${result}` : "";
		this.render();
	}

	/** Checks what has been typed when a field is left. */
	validateStep() {
		if (this.state === "set-username")
			this.validateUsername(this.user.username);
		else this.#show(rules.validateAccount(this.user));
	}

	async validateUsername(value = ""): Promise<void> {
		this.error = "";
		if (!this.validate("username", value) || !value.trim()) return;
		const { exists } = await accounts
			.availability({ username: value.trim() })
			// The server looks again when the name is sent.
			.catch(() => ({ exists: false }));
		if (!exists || value !== this.user.username) return;
		this.error = "error.user.usernameInUse";
		this.render();
	}

	async register(user: Registration): Promise<void> {
		if (!this.acceptTerms || !this.acceptTerritory) {
			this.error = this.acceptTerms ? "error.territory" : "error.terms_of_use";
			this.render();
			return;
		}
		// As the rules write them, without the blanks that come with pasted texts.
		const clean = rules.validateAccount(user);
		const account = { ...user, ...(typeof clean === "object" && clean) };
		const isRegistered = await this.#ask(
			() => register(account).then(() => true),
			(failure) => {
				this.error = refusalKey(failure, "error.");
				this.#complain(failure);
			},
		);
		if (!isRegistered) return;
		endCampaign();
		const { email = "", username, password = "" } = account;
		awaitConfirmation({ email, password });
		emitter.emit("user:register", { user: { email, username } });
		this.#expectConfirmation("registered", email);
	}

	async setUsername(): Promise<void> {
		const isSignedIn = await this.#ask(
			() => chooseUsername(this.user.username?.trim() ?? ""),
			(failure) => {
				this.error = refusalKey(failure, "error.");
			},
		);
		if (isSignedIn !== false) return;
		this.hint = "account_ready";
		this.#enter("login");
	}

	facebook(): Promise<void> {
		return this.#signInAt("facebook");
	}

	google(): Promise<void> {
		return this.#signInAt("google");
	}

	async #signInAt(network: Network): Promise<void> {
		await this.#ask(
			() => signInAt(network),
			(failure) => {
				this.#refuseLogin(failure);
				this.#complain(failure);
			},
		);
	}
}

export default factory(Login);

declare global {
	interface HTMLElementTagNameMap {
		"kv-login": Login;
	}
}
