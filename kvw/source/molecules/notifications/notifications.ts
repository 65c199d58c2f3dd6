import "../../atoms/button/button";
import "../../atoms/icons/icons";
import "../../atoms/scroll/scroll";
import {
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Notification } from "../../models/notification";
import emitter from "../../services/emitter";
import { soon } from "../../services/live/soon";
import { countUnread } from "../../services/live/unread";
import webSocket from "../../services/live/web-socket";
import { briefly } from "../../services/loading/patience";
import { complete } from "../../services/network/request";
import { notifyFailure } from "../../services/overlays/notify";
import { calendar } from "../../services/texts/calendar";
import dates from "../../services/texts/dates";
import { ordinal } from "../../services/texts/ordinal";
import { type Translate, Translation } from "../../services/texts/translation";
import { kinds } from "./kinds";
import template from "./template";

/**
 * The user's notifications: the pinned ones, then the others, the newest first. New ones join by
 * themselves.
 *
 * Custom properties: `--notifications-wrapper-max-height`, at 736 px or less
 * `--notifications-wrapper-max-height-device`.
 *
 * @fires notification:click {notification}: one was pressed, and is read now
 */
@Component("kv")
@Template(template)
@Translation("notifications")
export class Notifications extends ComponentElement {
	declare t: Translate;
	declare fires: { "notification:click": { notification: Notification } };

	notifications: Notification[] = [];
	/** How many there are on the server. */
	total = 0;
	isLoading = false;
	/** The list could not be loaded, and there is none to show. */
	hasFailed = false;

	/** Those that were tapped and are about to lead on. */
	#opened = new Set<Notification>();

	override attached() {
		this.listen(webSocket, "notifications:item", (news) => this.takeItem(news));
		const again = soon(this, () => this.reload());
		this.listen(emitter, "socket:return", again);
		this.reload();
		countUnread(this);
	}

	/** Loads the first page, or with `append` the next one. */
	async reload({ append = false } = {}) {
		if (append && this.isLoading) return;
		const before = this.notifications;
		this.isLoading = true;
		this.hasFailed = false;
		this.render();
		try {
			const offset = append ? this.unpinnedCount : 0;
			const load = Notification.load({ offset, $reload: true });
			const answer = await this.latest("page", load);
			if (!answer) return;
			const { total = 0 } = answer;
			const { notifications } = complete(answer, "notifications");
			const { notifications: pinned = [] } = Notification.resolve({
				notifications: answer.pinned ?? [],
			});
			// Those that came while we were waiting.
			const live = this.notifications.filter((one) => !before.includes(one));
			const list = append
				? [...this.notifications, ...notifications]
				: [...pinned, ...live, ...notifications];
			this.notifications = [...new Set(list)];
			this.total = total + live.length;
		} catch (error) {
			this.hasFailed = !this.notifications.length;
			if (append) notifyFailure(error);
			console.warn(error);
		}
		this.isLoading = false;
		this.render();
	}

	takeItem(data: object) {
		const { notification } = Notification.resolve(data);
		if (!notification || this.notifications.includes(notification)) return;
		this.notifications = [notification, ...this.notifications];
		this.total++;
		this.render();
	}

	getIconName(kind: string): string | undefined {
		return kinds[kind]?.icon;
	}

	getStatusIcon(kind: string): string | undefined {
		return kinds[kind]?.status;
	}

	/**
	 * Marks a notification as read where that is needed, and leads on in any case. A second tap
	 * meanwhile changes nothing.
	 */
	async setRead(notification: Notification) {
		if (this.#opened.has(notification)) return;
		this.#opened.add(notification);
		const { pinned, readAt } = notification;
		if (!readAt && !pinned) await briefly(this.#markRead(notification));
		this.#opened.delete(notification);
		this.emit("notification:click", { notification });
	}

	async #markRead(notification: Notification) {
		try {
			const { readAt } = await Notification.setRead([notification.id], true);
			notification.readAt = readAt;
			this.render();
		} catch (error) {
			console.warn(error);
		}
	}

	shortTime(date: string): string {
		return calendar(date);
	}

	fullTime(date: string): string {
		const time = dates(date);
		if (!time.isValid()) return "";
		return `${time.format("HH:mm")} ${ordinal(time.date())} ${time.format("MMM")}`;
	}

	get unpinnedCount(): number {
		return this.notifications.filter(({ pinned }) => !pinned).length;
	}
}

export default factory(Notifications);

declare global {
	interface HTMLElementTagNameMap {
		"kv-notifications": Notifications;
	}
}
