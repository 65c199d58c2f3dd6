import "../../../kvw/source/atoms/button/button";
import "../../../kvw/source/atoms/clipboard/clipboard";
import "../../../kvw/source/atoms/icons/icons";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { Tournament } from "../../../kvw/source/models/tournament";
import { config } from "../../../kvw/source/services/config";
import { segment } from "../../../kvw/source/services/network/request";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import template from "./template";

/**
 * Stands in a dialog after a private tournament was made, and gives its maker the invitation to copy.
 *
 * @attr {Tournament} tournament
 * @attr {String} token the invitation
 */
@Component("kv")
@Template(template)
@Translation("create_tournament")
@Attribute("tournament", Tournament)
@Attribute("token", String)
export class Token extends ComponentElement {
	declare t: Translate;
	declare tournament: Tournament | undefined;
	declare token: string | undefined;

	/** Whoever opens it can take part. */
	get url(): string {
		return `${config.baseUrl}/challenge/${segment(this.token ?? "")}`;
	}

	copy() {
		this.shadowRoot?.querySelector("kv-clipboard")?.click();
	}
}

export default factory(Token);

declare global {
	interface HTMLElementTagNameMap {
		"kv-token": Token;
	}
}
