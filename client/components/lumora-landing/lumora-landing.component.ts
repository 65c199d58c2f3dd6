import "../../../kvw/source/atoms/button/button";
import "../../../kvw/source/atoms/icons/icons";
import {
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { WhiteLabel } from "../../../kvw/source/models/white-label";
import type { LoginPayload } from "../../../kvw/source/services/network/login-token";
import { isPhone } from "../../../kvw/source/services/page/phone-shell";
import screen from "../../../kvw/source/services/page/screen";
import { humanNumbers } from "../../../kvw/source/services/texts/number";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import { current, subscribe, unsubscribe } from "../../services/auth.service";
import template from "./template";

/** The blocks that come to life when the visitor reaches them. */
export type Block = "offer" | "product" | "promo" | "about";

/** Up to this width all blocks are single columns. */
const COLUMN = 736;

/** How much of a block's distance from the top the visitor has scrolled when it comes to life. */
const REACHED = 0.6;

/**
 * The brand's face: what the game is, what is on, and the way in.
 *
 * Custom properties: `--landing-background-big` and `--landing-background-small`, pictures behind
 * the banner.
 */
@Component("kv")
@Template(template)
@Translation("front_page")
export class LumoraLanding extends ComponentElement {
	declare t: Translate;

	/** Open tournaments, once the figures are there. */
	tournamentsCount?: number;
	/** What can be won in them. */
	prizePool?: number;
	/** Once alive, a block stays so. */
	readonly active = new Set<Block>();

	readonly screen = screen;
	readonly humanNumbers = humanNumbers;

	readonly #draw = () => this.render();
	#userAgent = "";
	#blocks: HTMLElement[] = [];

	get current(): LoginPayload | undefined {
		return current();
	}

	get hasFigures(): boolean {
		return this.prizePool !== undefined;
	}

	/** Whether this is an Android phone's browser, and not the app. */
	get isAndroidWeb(): boolean {
		return /\bAndroid\b/.test(this.#userAgent) && !isPhone();
	}

	/** Whether the visitor swipes through the steps. */
	get hasCarousel(): boolean {
		return screen.isTablet && window.innerWidth > COLUMN;
	}

	override attached() {
		this.#fitScreen();
		this.whileAttached(screen.observe(() => this.#fitScreen()));
		this.update(WhiteLabel.load("stats"));
		this.#userAgent = navigator.userAgent;
		const { shadowRoot } = this;
		this.#blocks = [
			...(shadowRoot?.querySelectorAll<HTMLElement>(".lumo-animation-js") ??
				[]),
		];
		addEventListener("scroll", this.#onScroll, { passive: true });
		subscribe(this.#draw);
	}

	override detached() {
		removeEventListener("scroll", this.#onScroll);
		unsubscribe(this.#draw);
	}

	/** A tablet may be turned: the first window that has a carousel brings it. */
	#fitScreen() {
		this.render();
		if (this.hasCarousel)
			import("../../../kvw/source/atoms/carousel/carousel").then(this.#draw);
	}

	readonly #onScroll = () => {
		const { scrollTop = 0 } = document.scrollingElement ?? {};
		const { size } = this.active;
		for (const block of this.#blocks)
			if (block.offsetTop * REACHED <= scrollTop)
				this.active.add(block.dataset.block as Block);
		if (this.active.size > size) this.render();
	};

	register() {
		this.kvwConfig.navigate("/auth/register");
	}
}

export default factory(LumoraLanding);

declare global {
	interface HTMLElementTagNameMap {
		"kv-lumora-landing": LumoraLanding;
	}
}
