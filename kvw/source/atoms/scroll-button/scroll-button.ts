import {
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { type Translate, Translation } from "../../services/texts/translation";
import "../icons/icons";
import template from "./template";

/**
 * A button that leads back to the top of the page. It shows on tablets and phones while the user
 * scrolls up.
 *
 * Custom properties: `--scroll-button-display-tablet`, `--scroll-button-bottom`.
 */
@Component("kv")
@Template(template)
@Translation("scroll_buttons")
export class ScrollButton extends ComponentElement {
	declare t: Translate;

	isVisible = false;
	#previous = 0;

	override attached() {
		this.listen(window, "scroll", () => this.#onScroll(), { passive: true });
	}

	#onScroll() {
		const offset = window.scrollY;
		const isVisible = offset > 0 && offset < this.#previous;
		this.#previous = offset;
		if (isVisible === this.isVisible) return;
		this.isVisible = isVisible;
		this.render();
	}

	scrollUp() {
		window.scrollTo({ top: 0, left: 0, behavior: "instant" });
	}
}

export default factory(ScrollButton);

declare global {
	interface HTMLElementTagNameMap {
		"kv-scroll-button": ScrollButton;
	}
}
