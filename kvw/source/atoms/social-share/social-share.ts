import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { FantasyTeam } from "../../models/fantasy-team";
import { config } from "../../services/config";
import { type Translate, Translation } from "../../services/texts/translation";
import "../icons/icons";
import template from "./template";

declare module "../../services/config" {
	interface Configuration {
		/** The hosts of the social networks' share pages. */
		facebookHost?: string;
		twitterHost?: string;
	}
}

/** Opens a network's share page in a small window. */
function openShare(address: string, query: Record<string, string>) {
	const text = Object.entries(query)
		.map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
		.join("&");
	window.open(`${address}?${text}`, "", "height=300,width=500");
}

/**
 * Two buttons that share an address with a social network.
 *
 * @attr {String} share_url
 * @attr {String} share_text the text of the post, where the network takes one
 * @attr {FantasyTeam} team
 * @fires sync_fpc:image {team}
 */
@Component("kv")
@Template(template)
@Translation("social_share")
@Attribute("share_url", String)
@Attribute("share_text", String)
@Attribute("team", FantasyTeam)
export class SocialShare extends ComponentElement {
	declare t: Translate;
	declare share_url: string | undefined;
	declare share_text: string | undefined;
	declare team: FantasyTeam | undefined;
	declare fires: { "sync_fpc:image": { team: FantasyTeam | undefined } };

	share_fb(url = "", team?: FantasyTeam) {
		this.emit("sync_fpc:image", { team });
		const host = config.facebookHost ?? "https://www.facebook.com";
		openShare(`${host}/sharer/sharer.php`, { u: url });
	}

	share_twiiter(text = "", url = "", team?: FantasyTeam) {
		this.emit("sync_fpc:image", { team });
		const host = config.twitterHost ?? "https://twitter.com";
		openShare(`${host}/intent/tweet`, { text, url });
	}
}

export default factory(SocialShare);

declare global {
	interface HTMLElementTagNameMap {
		"kv-social-share": SocialShare;
	}
}
