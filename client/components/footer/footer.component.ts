import "../../../kvw/source/atoms/icons/icons";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import { current, subscribe } from "../../services/auth.service";
import { images, links } from "./links";
import template from "./template";

/**
 * The end of the website's pages: links, who stands behind the games, and, where there is money to
 * win, how to pay, who watches over it and where to find help. The class `hide` takes it away.
 *
 * Custom properties: `--investor-display`, `--footer-gambling-warning-short-display`,
 * `--footer-gambling-warning-verbose-display`.
 *
 * @attr {String} logo asset path of the logo that ends a footer without money
 */
@Component("kv")
@Template(template)
@Translation("footer")
@Attribute("logo", String)
export class Footer extends ComponentElement {
	declare t: Translate;
	declare logo: string | undefined;

	override attached() {
		this.whileAttached(subscribe(() => this.render()));
	}

	get isSignedIn(): boolean {
		return Boolean(current());
	}

	/** Whether the blocks about money show: the host page decides it with `data-hide-payment`. */
	get hasMoney(): boolean {
		return Boolean(this.kvwConfig.hidePayment);
	}

	/** Where a link leads; an outside page without a configured address has none. */
	url(key: string): string | undefined {
		if (key === "home") return this.isSignedIn ? "/tournaments" : "/";
		return key in links ? links[key]?.() : `/${key}`;
	}

	image(key: string): string {
		return this.assetPath(images[key]?.file);
	}
}

export default factory(Footer);

declare global {
	interface HTMLElementTagNameMap {
		"kv-footer": Footer;
	}
}
