import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { announce } from "../../services/page/announce";
import { skipSecond } from "../../services/page/double-click";
import "../icons/icons";
import template from "./template";

const LEAVING = 1000;

const icons: Record<string, string> = {
	success: "ui--tick",
	danger: "ui--stop_icon",
	warning: "ui--stop_icon",
};

/**
 * A toast. Screens show one with the `notify` service; it goes by itself, or when it is clicked.
 *
 * @attr {String} level "success", "warning", "danger"; "static" stands in the flow of the page
 * @attr {Number} timeout milliseconds until it goes; without it, it stays until it is clicked
 * @fires hide:notification {notification} on the toast itself, when it has left the page
 * @slot the message
 * @slot header a title above it
 */
@Component("kv")
@Template(template)
@Attribute("level", String)
@Attribute("timeout", Number)
export class Notification extends ComponentElement {
	declare level: string | undefined;
	declare timeout: number | undefined;
	declare fires: { "hide:notification": { notification: Notification } };

	isHiding = false;

	get wrapperClass(): string {
		return this.level ? `kvs-notification_${this.level}` : "";
	}

	get notificationIcon(): string {
		return icons[this.level ?? ""] ?? "ui--info";
	}

	override created() {
		this.addEventListener("click", () => this.hide());
	}

	override attached() {
		skipSecond(this);
		// Some screen readers skip an element that comes with its text, whatever its role.
		announce(this.textContent, this.level === "danger");
		this.linksStyle();
		if (!this.timeout) return;
		const timer = setTimeout(() => this.hide(), this.timeout);
		this.whileAttached(() => clearTimeout(timer));
	}

	/** Links of the message stand outside our style sheet, and the page's colour may not read here. */
	linksStyle() {
		for (const link of this.querySelectorAll("a"))
			link.style.color = "var(--notification-color, currentColor)";
	}

	hide() {
		if (this.isHiding) return;
		this.isHiding = true;
		this.render();
		setTimeout(() => {
			this.remove();
			this.emit("hide:notification", { notification: this });
		}, LEAVING);
	}
}

export default factory(Notification);

declare global {
	interface HTMLElementTagNameMap {
		"kv-notification": Notification;
	}
}
