import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { User } from "../../models/user";
import { serverNow } from "../../services/network/server-time";
import { closeDialog } from "../../services/overlays/modal";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/button/button";
import "../../atoms/form-control/form-control";
import { moderate } from "./moderate";
import template from "./template";

const HOUR = 3_600_000;

/**
 * The body of the dialog in which administrators keep somebody from writing in chats for some hours,
 * or let him write again.
 *
 * @attr {User} user
 * @fires chat_mute:muted
 * @fires chat_mute:unmuted
 */
@Component("kv")
@Template(template)
@Translation("chat")
@Attribute("user", User)
export class ChatMute extends ComponentElement {
	declare t: Translate;
	declare user: User | undefined;
	declare fires: { "chat_mute:muted": null; "chat_mute:unmuted": null };

	/** As typed. */
	hours = "";

	/** When the mute would end: an invalid date when no date is as far away. */
	get #end(): Date {
		return new Date(serverNow() + Number(this.hours) * HOUR);
	}

	get canMute(): boolean {
		return this.hours !== "" && !Number.isNaN(this.#end.getTime());
	}

	onKey({ key }: KeyboardEvent) {
		if (key === "Enter") this.mute();
	}

	async mute() {
		if (!this.canMute) return;
		const until = { muted_until: this.#end.toISOString() };
		if (await moderate(this.user, "mute", until))
			this.#finish("chat_mute:muted");
	}

	async unmute() {
		const { user } = this;
		if (!(await moderate(user, "unmute"))) return;
		User.create({ id: user?.id, mutedUntil: null });
		this.#finish("chat_mute:unmuted");
	}

	#finish(event: "chat_mute:muted" | "chat_mute:unmuted") {
		this.emit(event);
		closeDialog(this);
		this.render();
	}
}

export default factory(ChatMute);

declare global {
	interface HTMLElementTagNameMap {
		"kv-chat-mute": ChatMute;
	}
}
