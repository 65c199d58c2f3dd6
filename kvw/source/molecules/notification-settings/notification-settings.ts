import {
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { User } from "../../models/user";
import { notify } from "../../services/overlays/notify";
import screen from "../../services/page/screen";
import {
	getPlatform,
	initApplePush,
	initWebPush,
	pushStatus,
} from "../../services/push";
import { type Translate, Translation } from "../../services/texts/translation";
import template from "./template";

/** The card of the profile on which the user chooses whether to get push messages. */
@Component("kv")
@Template(template)
@Translation("notification_settings")
export class NotificationSettings extends ComponentElement {
	declare t: Translate;

	/** How this browser gets its push messages, if it can. */
	platform = getPlatform();
	/** Whether the user lets this browser show them. */
	pushStatus?: NotificationPermission;
	subscribed = false;
	user?: User;
	/** Whether the card is unfolded, where the screen is small. */
	opened = false;

	override attached() {
		this.refreshPushStatus();
		this.reload();
	}

	async reload() {
		try {
			const { user } = await User.load("@me");
			this.user = user;
			this.subscribed = Boolean(user?.subscribed);
			this.render();
		} catch (error) {
			console.warn(error);
		}
	}

	refreshPushStatus() {
		this.pushStatus = pushStatus();
		this.render();
	}

	async toggleSubscription() {
		const answer = await this.user
			?.save({ subscribed: !this.subscribed })
			.catch(console.warn);
		if (!answer) {
			notify(this.t("error"), { level: "danger", timeout: 4000 });
			return;
		}
		this.subscribed = Boolean(answer.user?.subscribed);
		this.refreshPushStatus();
		if (this.subscribed) this.#startPush().catch(console.error);
		const result = this.subscribed ? "subscribed" : "unsubscribed";
		notify(this.t(result), { level: "success", timeout: 3000 });
	}

	/** Asks for the browser's permission, and lets the server know this device. */
	async #startPush() {
		if (this.platform === "fcm") {
			await initWebPush();
			this.refreshPushStatus();
		} else if (this.platform === "apns") {
			const answer = await initApplePush({ user: this.user?.uid });
			if ("permission" in answer) this.pushStatus = answer.permission;
			this.render();
		}
	}

	get portable(): boolean {
		return screen.isDevice;
	}

	toggle() {
		this.opened = !this.opened;
		this.render();
	}
}

export default factory(NotificationSettings);

declare global {
	interface HTMLElementTagNameMap {
		"kv-notification-settings": NotificationSettings;
	}
}
