import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Banner } from "../../models/banner";
import { retryUnseen } from "../../services/loading/load-failure";
import { briefly } from "../../services/loading/patience";
import screen from "../../services/page/screen";
import "../../atoms/carousel/carousel";
import "../../atoms/link/link";
import template from "./template";

/**
 * The banners that the operator shows on a screen. On phones they turn one after the other, unless
 * people ask for less motion.
 *
 * @attr {String} name the screen, such as "kv-tournaments"
 * @attr {Number} interval milliseconds between turns; without it they stand still
 */
@Component("kv")
@Template(template)
@Attribute("name", String)
@Attribute("interval", Number)
export class Posters extends ComponentElement {
	declare name: string | undefined;
	declare interval: number | undefined;

	banners: Banner[] = [];
	/** Until it is known whether there are any, their place is kept. */
	isLoading = true;
	#current = 0;
	#timer?: ReturnType<typeof setInterval>;

	override attached() {
		this.whileAttached(() => clearInterval(this.#timer));
		this.#begin();
	}

	#begin() {
		const load = this.#load();
		load.catch(() => retryUnseen(this, () => this.#begin()));
		this.update(briefly(load));
	}

	async #load() {
		const query = { tab: "active", component: this.name };
		const { banners = [] } = await Banner.load(query).finally(() => {
			this.isLoading = false;
			this.render();
		});
		this.banners = banners.toSorted((a, b) => a.priority - b.priority);
		this.#current = 0;
		this.#turn();
		this.render();
	}

	#turn() {
		clearInterval(this.#timer);
		const isCalm = matchMedia("(prefers-reduced-motion: reduce)").matches;
		const isTurning = this.interval && screen.isMobile && this.isConnected;
		if (isTurning && !isCalm && this.banners.length > 1)
			this.#timer = setInterval(() => this.next(), this.interval);
	}

	next() {
		this.#current = (this.#current + 1) % this.banners.length;
		const carousel = this.shadowRoot?.querySelector("kv-carousel");
		const link = carousel?.querySelectorAll("kv-link")[this.#current];
		carousel?.shadowRoot?.querySelector("i-scroll")?.scrollToNode(link, true);
	}
}

export default factory(Posters);

declare global {
	interface HTMLElementTagNameMap {
		"kv-posters": Posters;
	}
}
