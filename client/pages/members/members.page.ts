import "../../../kvw/source/atoms/button/button";
import "../../../kvw/source/atoms/icons/icons";
import {
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { $ } from "../../../kvw/source/lib/template";
import crossTab from "../../../kvw/source/services/cross-tab";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import { heading } from "../../services/heading";
import logIn from "../../services/login.service";
import urlRouter from "../../services/url-router";
import css from "../missing/style.css?inline";

/**
 * Stands in for a page that needs a user as long as there is none: asks the visitor to sign in, and
 * makes way for the page then. It has no address of its own.
 */
@Component("zxt")
@Template((page: MembersPage) => [
	$("style", {}, [css]),
	$("div", { class: "empty" }, [
		$("kv-icon", { name: "ui--lock" }),
		heading(page, page.t("title")),
		$("p", {}, [page.t("text")]),
		$("kv-button", { accent: true, "(click)": () => page.ask() }, [
			page.t("@header.log_in"),
		]),
	]),
])
@Translation("members_page")
export class MembersPage extends ComponentElement {
	declare t: Translate;

	#isAsking = false;

	override created() {
		// Somebody has signed in, in another tab.
		crossTab("login", () => {
			if (this.isConnected) location.reload();
		});
	}

	/** Called at each visit. */
	override changed() {
		this.ask();
	}

	async ask(): Promise<void> {
		if (this.#isAsking) return;
		this.#isAsking = true;
		try {
			await logIn({ hint: "@members_page.text" });
			if (this.isConnected) urlRouter.renew();
		} catch {
			// Who has closed the dialog finds the button.
		}
		this.#isAsking = false;
	}
}

export default factory(MembersPage);
