import { Attribute, Component, factory, Template } from "../../lib/component";
import { Looks } from "../../look/looks";
import emitter from "../../services/emitter";
import "../loader/loader";
import template from "./template";

const PAUSE = 10;

/**
 * A part of a screen that shows a spinner until everything that loads inside it is there: each
 * component's `update` enters its load with the nearest area around it. Later loads bring no
 * spinner back. On the bus, `loading:loaded` {loaded} says that the content shows.
 *
 * Looks: `page` (has the height of a page until then), `shaped` (no spinner: the content shows from the
 * start, in the shape of what comes).
 *
 * @attr {Boolean} loaded set once the content shows
 * @slot the content
 */
@Component("kv")
@Template(template)
@Attribute("loaded", Boolean)
export class Loading extends Looks(["page", "shaped"]) {
	declare loaded: boolean;

	/** The loads that run below this element, kept by the components' `update`. */
	pending: Promise<unknown>[] = [];

	override attached() {
		this.#check();
	}

	#drawn(): Promise<void> {
		return new Promise((resolve) => {
			this.render(() => setTimeout(resolve, PAUSE));
		});
	}

	async #check(): Promise<void> {
		let isHere = true;
		this.whileAttached(() => {
			isHere = false;
		});
		await this.#drawn();
		while (this.pending.length > 0) {
			await Promise.allSettled(this.pending);
			await this.#drawn();
		}
		if (!isHere) return;
		this.loaded = true;
		this.render(() => emitter.emit("loading:loaded", { loaded: true }));
	}
}

export default factory(Loading);

declare global {
	interface HTMLElementTagNameMap {
		"kv-loading": Loading;
	}
}
