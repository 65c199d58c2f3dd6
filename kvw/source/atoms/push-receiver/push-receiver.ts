import {
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { bound } from "../../lib/util";
import { Notification } from "../../models/notification";
import webSocket from "../../services/live/web-socket";
import { notify } from "../../services/overlays/notify";
import { escapeHtml } from "../../services/texts/markup";
import { type Translate, Translation } from "../../services/texts/translation";

/** A toast with title and body on two lines. */
const show = (title: string, body: string, timeout?: number) =>
	notify(`${title}<br />${body}`, { level: "success", timeout, markup: true });

interface Message {
	title?: string;
	body?: string;
}

/**
 * Shows what the service worker and the socket bring for the user as toasts. It draws nothing
 * itself.
 */
@Component("kv")
@Translation("notifications")
@Template(() => [])
export class PushReceiver extends ComponentElement {
	declare t: Translate;

	override attached() {
		const { serviceWorker } = navigator;
		// Pages that came over an unsafe connection have none.
		if (serviceWorker) this.listen(serviceWorker, "message", this.receivePush);
		this.listen(webSocket, "notifications:item", this.receiveItem);
	}

	/** Texts that came as they are, not from our translations. */
	showMessage({ title, body }: Message) {
		if (title && body) show(escapeHtml(title), escapeHtml(body));
	}

	@bound
	receivePush({ data }: MessageEvent<Message | null>) {
		this.showMessage(data ?? {});
	}

	@bound
	receiveItem(data: object) {
		const { notification } = Notification.resolve(data);
		if (!notification) return;
		if (notification.isCustom) {
			this.showMessage(notification);
			return;
		}
		const { kind } = notification;
		show(
			this.t.html(`${kind}.title`, notification),
			this.t.html(`${kind}.body`, notification),
			5000,
		);
	}
}

export default factory(PushReceiver);

declare global {
	interface HTMLElementTagNameMap {
		"kv-push-receiver": PushReceiver;
	}
}
