import "../../../kvw/source/molecules/notifications/notifications";
import {
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { User } from "../../../kvw/source/models/user";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/translation";
import Page from "../../page";
import template from "./template";

/** The phone's page of notifications; the website shows them in the account panel. */
@Page("/notifications", {}, { needsUser: true })
@Template(template)
@Translation("header")
export class NotificationsPage extends ComponentElement {
	declare t: Translate;

	/** The user could not be loaded. */
	hasFailed = false;

	override attached() {
		this.load();
	}

	async load() {
		this.hasFailed = false;
		this.render();
		try {
			await User.load("@me");
		} catch (error) {
			console.warn(error);
			this.hasFailed = !this.user;
		}
		this.render();
	}

	get user(): User | undefined {
		return User.current;
	}
}

export default factory(NotificationsPage);
