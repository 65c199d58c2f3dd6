import type { ComponentElement } from "../../lib/component/element";
import { reveal } from "./reveal";

/**
 * Tells which section of a long page is being read, for a list of them that marks it. The sections have a
 * `data-section`. Call `watch` in `attached`.
 */
export class Reading {
	/** The section that is being read, by its `data-section`. */
	section: string | undefined;

	constructor(readonly element: ComponentElement) {}

	get #sections(): HTMLElement[] {
		const { shadowRoot } = this.element;
		return [
			...(shadowRoot?.querySelectorAll<HTMLElement>("[data-section]") ?? []),
		];
	}

	watch(): void {
		const options = { passive: true };
		this.element.listen(window, "scroll", () => this.#look(), options);
	}

	/** The line that a section has to reach sinks with the page, so that the last one gets its turn. */
	#look(): void {
		const { scrollHeight } = document.documentElement;
		const way = scrollHeight - innerHeight;
		const line = innerHeight * Math.min(1, way > 0 ? scrollY / way : 0);
		const reached = this.#sections.filter(
			(section) => section.getBoundingClientRect().top <= line,
		);
		this.#mark(reached.at(-1));
	}

	#mark(section = this.#sections[0]): void {
		const name = section?.dataset.section;
		if (name === this.section) return;
		this.section = name;
		this.element.render();
	}

	go(name: string): void {
		reveal(this.#sections.find(({ dataset }) => dataset.section === name));
	}
}
