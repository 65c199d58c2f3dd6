/*
 * Shows the signed-in user's personal data and takes one of two answers: that they are right, or
 * that they need editing. Attaching starts the load, after which user or failure decides what the
 * template draws. Either answer ends in #leave(), which changes the address and reloads the page.
 */
import { Modal } from "../../../kvw/source/atoms/modal/modal";
import {
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { config } from "../../../kvw/source/services/config";
import { notifyFailure } from "../../../kvw/source/services/overlays/notify";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import { profile, verifyProfile } from "../../services/account-requests";
import { current } from "../../services/auth.service";
import { refusalKey, refusalText } from "../../services/refusal";
import template from "./template";

/** The personal data that a user is asked about. */
export interface Details {
	firstName?: string | null;
	lastName?: string | null;
	dateOfBirth?: string | null;
	address?: string | null;
	country?: string | null;
	postCode?: string | null;
	city?: string | null;
	phoneCountryCode?: string | null;
	phoneNumber?: string | null;
}

/** Asks the signed-in user whether the personal data are still right. Stands in a dialog. */
@Component("kv")
@Template(template)
@Translation("user_profile")
export class ConfirmProfile extends ComponentElement {
	declare t: Translate;

	/**
	 * Undefined until the load succeeds; till then the template shows neither the data nor the two
	 * answers.
	 */
	user?: Details;
	loadingEdit = false;
	loadingUpdate = false;
	/** Why the data could not be loaded, in words. */
	failure = "";

	#dialog?: Modal;

	override attached() {
		const { parentElement: dialog } = this;
		// Under another parent the element still loads and draws; there is then just no dialog to
		// label or to close.
		if (dialog instanceof Modal) {
			this.#dialog = dialog;
			dialog.label = this.t("confirm_profile");
			dialog.render();
		}
		this.#load();
	}

	override detached() {
		// A dialog that is already closed isn't closed a second time.
		if (this.#dialog?.isOpen) this.#dialog.close();
	}

	async #load(): Promise<void> {
		const signedIn = current();
		if (!signedIn) return;
		try {
			const { user } = await profile(signedIn);
			this.user = user;
		} catch (error) {
			this.failure = refusalText(this.t, refusalKey(error));
		}
		this.render();
	}

	async done(): Promise<void> {
		// Either flag blocks both answers, so a click on edit does nothing while the confirmation
		// is being sent, and the other way round.
		if (this.loadingUpdate || this.loadingEdit) return;
		this.loadingUpdate = true;
		this.render();
		try {
			await verifyProfile();
			this.#leave("/tournaments");
		} catch (error) {
			// Lowered after a failure, so that the user can try again. After a success the flag
			// stays up, because the page is about to reload.
			this.loadingUpdate = false;
			this.render();
			notifyFailure(error);
		}
	}

	edit() {
		if (this.loadingUpdate || this.loadingEdit) return;
		this.loadingEdit = true;
		this.render();
		this.#leave("/profile");
	}

	#leave(path: string) {
		// The address has to change before the reload, which would otherwise load the page that
		// the user is leaving.
		config.navigate(path);
		location.reload();
	}
}

export default factory(ConfirmProfile);

declare global {
	interface HTMLElementTagNameMap {
		"kv-confirm-profile": ConfirmProfile;
	}
}
