/*
 * Shows the notifications of the current user. Attaching the page starts the task that loads the
 * viewer, and the template then chooses between the notifications and the task's failure by
 * whether there is a `user`.
 */
import "../../../kvw/source/molecules/notifications/notifications";
import {
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { User } from "../../../kvw/source/models/user";
import { Task } from "../../../kvw/source/services/loading/task";
import { loadViewer } from "../../../kvw/source/services/loading/viewer";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import template from "./template";

/** The phone's page of notifications; the website shows them in the account panel. */
@Page("/notifications", {}, { needsUser: true })
@Template(template)
@Translation("header")
export class NotificationsPage extends ComponentElement {
	declare t: Translate;

	readonly who = new Task(this, loadViewer, "user");

	override attached() {
		this.who.run();
	}

	/**
	 * Read from `User.current` at each access and not from the answer of `who`, so a user who is
	 * already known shows without waiting for the task.
	 */
	get user(): User | undefined {
		return User.current;
	}
}

export default factory(NotificationsPage);
