/*
 * Asks the server to hide one chat message and closes the surrounding dialog once that has worked.
 * Yes in the template runs `hide()`, which hands the request to `moderate`; cancel goes straight
 * to `cancel()`.
 */
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { ChatMessage } from "../../models/chat-message";
import { closeDialog } from "../../services/overlays/modal";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/button/button";
import { moderate } from "../chat-mute/moderate";
import template from "./template";

/**
 * The body of the dialog that asks administrators whether a chat message is to be hidden.
 *
 * @attr {ChatMessage} message
 * @fires chat_message_hide:hidden
 */
@Component("kv")
@Template(template)
@Translation("chat")
@Attribute("message", ChatMessage)
export class ChatMessageHide extends ComponentElement {
	declare t: Translate;
	declare message: ChatMessage | undefined;
	declare fires: { "chat_message_hide:hidden": null };

	async hide() {
		// False means no message, a request still under way, or one that failed; the dialog then
		// stays open and nothing is emitted.
		if (!(await moderate(this.message, "hide"))) return;
		this.emit("chat_message_hide:hidden");
		this.cancel();
		this.render();
	}

	cancel() {
		closeDialog(this);
	}
}

export default factory(ChatMessageHide);

declare global {
	interface HTMLElementTagNameMap {
		"kv-chat-message-hide": ChatMessageHide;
	}
}
