import "../../../kvw/source/atoms/button/button";
import "../../../kvw/source/atoms/clipboard/clipboard";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { Tournament } from "../../../kvw/source/models/tournament";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import shorturl from "../../services/shorturl.service";
import template from "./template";

/**
 * Explains how to invite friends to a tournament and gives the link to copy. The link becomes a
 * short one, which ends when the tournament takes no more entries, as soon as there is one.
 *
 * @attr {String} url the way into the tournament
 * @attr {Tournament} tournament
 */
@Component("kv")
@Template(template)
@Translation("share")
@Attribute("url", String)
@Attribute("tournament", Tournament)
export class Share extends ComponentElement {
	declare t: Translate;
	declare url: string | undefined;
	declare tournament: Tournament | undefined;

	override created() {
		// What is in it appears in no recording.
		this.dataset.private = "";
	}

	override attached() {
		// Without a short link the long one serves.
		this.#shorten().catch(console.warn);
	}

	async #shorten(): Promise<void> {
		const { tournament, url } = this;
		if (!url) return;
		const { closingTime, name = "" } = tournament ?? {};
		const short = await this.latest(
			"short link",
			shorturl(url, name, closingTime),
		);
		if (short) this.url = short.url;
	}

	copy() {
		this.shadowRoot?.querySelector("kv-clipboard")?.click();
	}
}

export default factory(Share);

declare global {
	interface HTMLElementTagNameMap {
		"kv-share": Share;
	}
}
