import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { modal } from "../../../kvw/source/services/overlays/modal";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import confirmProfile from "../../components/confirm-profile/confirm-profile.component";
import Page from "../../page";
import { current, startAfresh } from "../../services/auth.service";
import { readOn } from "../../services/enter-page";
import urlRouter from "../../services/url-router";
import template from "./template";

/** So long a log-in's own messages reach the other tabs before the page loads afresh. */
const PAUSE = 400;

/**
 * Logging in and registering as a page. Who is signed in already is led on, and sometimes asked
 * whether the stored personal data are still right.
 *
 * @attr {String} tab "login", "register" or "register_account"
 * @attr {String} email the address whose confirmation is awaited
 */
@Page("/auth/:tab/:email", {}, { encapsulation: "none" })
@Template(template)
@Translation("auth")
@Attribute("tab", String)
@Attribute("email", String)
export class AuthPage extends ComponentElement {
	declare t: Translate;
	declare tab: string | undefined;
	declare email: string | undefined;

	confirmationStatus = "pending";

	get state(): "login" | "register_account" {
		return (this.tab ?? "login") === "login" ? "login" : "register_account";
	}

	override created() {
		// Two sides of one step: Back leads to where the visitor came from.
		this.addEventListener("tabChanged", (event) =>
			urlRouter.replace(`/auth/${event.tab}`),
		);
		this.addEventListener("stateChanged", (event) => {
			if (!("state" in event) || event.state !== "email-confirm") return;
			this.email = event.email;
			this.tab = "register";
			this.confirmationStatus = event.confirmationStatus ?? "pending";
			this.render(() => readOn(this.querySelector("kv-confirmation-status")));
		});
		this.addEventListener("registered:user", () =>
			setTimeout(startAfresh, PAUSE),
		);
	}

	override attached() {
		this.tab ??= "login";
		const user = current();
		if (user?.confirmDetails) this.#askForDetails();
		else if (user) this.#leadOn();
	}

	override detached() {
		this.email = undefined;
	}

	#askForDetails() {
		const dialog = modal(confirmProfile(), { keepOpen: true });
		dialog.addEventListener("closing:modal", () => this.#leadOn());
	}

	/** There is nothing else here for who is signed in, and nothing for Back to return to. */
	#leadOn() {
		if (this.isConnected) urlRouter.replace("/tournaments");
	}
}

export default factory(AuthPage);
