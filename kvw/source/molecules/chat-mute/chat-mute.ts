import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { User } from "../../models/user";
import type { Dialog } from "../../services/modal";
import { serverNow } from "../../services/server-time";
import { type Translate, Translation } from "../../services/translation";
import "../../atoms/button/button";
import "../../atoms/form-control/form-control";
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

	/** As typed. */
	hours = "";

	async mute() {
		if (this.hours === "") return;
		const end = new Date(serverNow() + Number(this.hours) * HOUR);
		if (await this.#ask("mute", { muted_until: end.toISOString() }))
			this.#finish("chat_mute:muted");
	}

	async unmute() {
		const { user } = this;
		if (!(await this.#ask("unmute"))) return;
		User.create({ id: user?.id, mutedUntil: null });
		this.#finish("chat_mute:unmuted");
	}

	/** Whether the server has done it. If not, the dialog stays as it is, and its buttons ask again. */
	async #ask(action: string, parameters?: object): Promise<boolean> {
		const { user } = this;
		if (!user || user.$isSubmitting) return false;
		try {
			await user.post(action, parameters);
			return true;
		} catch (error) {
			console.warn(error);
			return false;
		}
	}

	#finish(event: string) {
		this.emit(event);
		(this.parentElement as Partial<Dialog> | null)?.close?.();
		this.render();
	}
}

export default factory(ChatMute);

declare global {
	interface HTMLElementTagNameMap {
		"kv-chat-mute": ChatMute;
	}
}
