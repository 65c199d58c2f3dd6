import type { ComponentElement } from "../../lib/component/element";
import { DOUBLE_CLICK } from "../page/double-click";

/** Where the answer stands: a row, or its card on phones. What is looked for has a row, too. */
const ROWS = "kv-row:not(.filters, .admin-filters), kv-accordion";

const isInRow = (event: Event): boolean =>
	event
		.composedPath()
		.some((part) => part instanceof Element && part.matches(ROWS));

/**
 * What a list is asked for: its filter, order and page. Whoever presses something in a row means the one that he
 * reads. While the answer to another question is on its way, the rows are still those of the former one, and
 * once it shows, others lie under the resting pointer: neither take a press.
 */
export class Question {
	readonly #list: ComponentElement;
	readonly #read: () => string;
	#asked: string | undefined;
	#answered: string | undefined;

	constructor(list: ComponentElement, read: () => string) {
		this.#list = list;
		this.#read = read;
		list.addEventListener("click", (event) => this.#hold(event), true);
	}

	/** Nobody has asked for it yet. */
	get isNew(): boolean {
		return this.#read() !== this.#asked;
	}

	/** The rows answer what was asked for last. */
	get isAnswered(): boolean {
		return this.#asked === this.#answered;
	}

	/** To be called with each request. */
	ask(): void {
		this.#asked = this.#read();
	}

	/** To be called with each answer, before it is drawn. */
	answer(): void {
		const isOther = this.#answered !== undefined && !this.isAnswered;
		this.#answered = this.#asked;
		if (!isOther) return;
		this.#list.render(() => {
			const rows = this.#list.shadowRoot?.querySelectorAll(ROWS) ?? [];
			for (const row of rows)
				row.animate({ pointerEvents: ["none", "none"] }, DOUBLE_CLICK);
		});
	}

	#hold(event: Event): void {
		if (this.#answered === this.#read() || !isInRow(event)) return;
		event.preventDefault();
		event.stopImmediatePropagation();
	}
}
