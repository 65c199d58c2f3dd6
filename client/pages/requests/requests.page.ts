import {
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { AccountVerification } from "../../../kvw/source/models/tillora/account-verification";
import { loadAfresh } from "../../../kvw/source/services/loading/lists";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import template from "./template";

export type Tab = "recent" | "all";

/** What waits for administrators. */
@Page("/requests", {}, { role: "admin" })
@Template(template)
@Translation("header")
export class RequestsPage extends ComponentElement {
	declare t: Translate;
	activeTab: Tab = "recent";
	/** The identities that wait to be checked. */
	verificationsTotal = 0;

	override attached() {
		loadAfresh(this, () => this.count());
	}

	count() {
		const query = { type: "recent", limit: 100, $reload: true };
		const load = AccountVerification.load("admin_verifications_count", query);
		return this.update(
			load.then(({ verificationsTotal = 0 }) => ({ verificationsTotal })),
		);
	}

	selectTab(tab: Tab) {
		this.activeTab = tab;
		this.render();
	}
}

export default factory(RequestsPage);
