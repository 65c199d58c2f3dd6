import "../../../kvw/source/atoms/icons/icons";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { config } from "../../../kvw/source/services/config";
import emitter from "../../../kvw/source/services/emitter";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import { isSecret } from "../../services/secret-address";
import urlRouter from "../../services/url-router";
import template from "./template";
import { type ChatBox, loadChatBox } from "./vendor";

declare module "../../../kvw/source/services/config" {
	interface Configuration {
		/** Our site's id at the live-chat vendor; without it there is no chat. */
		olark?: string;
	}
}

/** How long the page has to itself before the vendor's script is loaded. */
const PATIENCE = 3000;
/** The vendor's box needs a moment after it has reported ready. */
const SETTLING = 1000;

const settings = {
	"features.feedback": false,
	"features.prechat_survey": false,
	"system.is_single_page_application": true,
	"features.cobrowsing": false,
	"system.give_location_to_operator": false,
};

/**
 * The live chat: a tab that opens the vendor's chat box and says whether somebody is there to
 * answer. The box is either open or away, never minimised. There is none where the address is a secret,
 * as the vendor's script reads it.
 *
 * @attr {Boolean} isActive the chat box shows
 * @attr {String} status "welcome", "unavailable" or "chatting"
 */
@Component("kv")
@Template(template)
@Translation("olark")
@Attribute("isActive", Boolean)
@Attribute("status", String)
export class Olark extends ComponentElement {
	declare t: Translate;
	/** The texts of all namespaces. */
	declare l: { olark?: Record<string, unknown> };
	declare isActive: boolean;
	declare status: string | undefined;

	/** The user asked for the chat before there was one. */
	isLazyShow = false;

	get isAvailable(): boolean {
		return Boolean(config.olark) && !isSecret(urlRouter.pathname());
	}

	override attached() {
		if (!config.olark) return;
		this.isLazyShow = false;
		this.isActive = false;
		let isDue = false;
		const start = () => {
			if (!isDue || !this.isAvailable) return;
			isDue = false;
			this.#start(loadChatBox());
		};
		const timer = setTimeout(() => {
			isDue = true;
			start();
		}, PATIENCE);
		this.whileAttached(() => clearTimeout(timer));
		this.listen(emitter, "route:changed", () => {
			start();
			this.render();
		});
	}

	toggleChat() {
		const { olark } = globalThis;
		if (!olark) {
			this.isLazyShow = true;
		} else if (this.isActive) {
			olark("api.box.shrink");
			olark("api.box.hide");
		} else {
			olark("api.box.show");
			olark("api.box.expand");
		}
	}

	#start(box: ChatBox) {
		for (const [key, value] of Object.entries(settings))
			box.configure(key, value);
		box.identify(config.olark ?? "");
		for (const [key, text] of Object.entries(this.l.olark ?? {}))
			box.configure(`locale.${key}`, text);

		const hide = () => box("api.box.hide");
		const follow = (status: string) => {
			this.status = status;
			if (!this.isActive) hide();
		};
		box("api.chat.onReady", () => {
			if (this.isLazyShow) setTimeout(() => box("api.box.expand"), SETTLING);
		});
		box("api.chat.onOperatorsAvailable", () =>
			follow(this.status === "chatting" ? "chatting" : "welcome"),
		);
		box("api.chat.onOperatorsAway", () => follow("unavailable"));
		box("api.box.onShow", () => {
			this.isActive = true;
		});
		box("api.box.onHide", () => {
			this.isActive = false;
		});
		box("api.box.onShrink", hide);
		box("api.visitor.getDetails", (details?: { isConversing?: boolean }) => {
			if (!details?.isConversing) return hide();
			box("api.box.expand");
			this.status = "chatting";
		});
	}
}

export default factory(Olark);

declare global {
	interface HTMLElementTagNameMap {
		"kv-olark": Olark;
	}
}
