import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { isForWord } from "../../lib/keyboard";
import screen from "../../services/page/screen";
import type { Dropdown } from "../dropdown/dropdown";
import "../dropdown/dropdown";
import "../form-control/form-control";
import template from "./template";

/** The time until the search field of the opened layer can take the focus. */
const OPENED = 200;

/**
 * A field that finds one of many options by a part of its label. Enter, or leaving the field, chooses
 * the marked option or the first that is left; so does a press.
 *
 * @attr {String} search the text in the field
 * @attr {String} selected the value of the chosen option
 * @attr {String} placeholder
 * @fires selectedChanged {selected}
 * @fires select {selected}
 * @slot the options: elements with a `value`, and a `label` in lower case without blanks
 */
@Component("kv")
@Template(template)
@Attribute("search", String)
@Attribute("selected", String)
@Attribute("placeholder", String)
export class Autocomplete extends ComponentElement {
	declare search: string | undefined;
	declare selected: string | undefined;
	declare placeholder: string | undefined;
	declare fires: {
		selectedChanged: { selected: string | undefined };
		select: { selected: string | undefined };
	};

	/** Whether the field stands in a layer over the screen. It doesn't change while the element is attached. */
	mobile = false;
	/** The option that was pressed, or marked with the arrows. */
	#pressed?: Element;

	/** The selector of the options that have the typed text in their labels. */
	get select(): string {
		const text = this.search?.toLowerCase().replace(/\s/g, "");
		return text ? `[label*="${CSS.escape(text)}"]` : "*";
	}

	get dropdown(): Pick<Dropdown, "open" | "close" | "toggle"> {
		return this.#dropdown ?? { open: false, close() {}, toggle() {} };
	}

	get #dropdown(): Dropdown | null | undefined {
		return this.shadowRoot?.querySelector("kv-dropdown");
	}

	/** The native field that takes the text. */
	get #input(): HTMLInputElement | null | undefined {
		return this.shadowRoot?.querySelector<HTMLInputElement>(
			"kv-form-control:not(.visual) input",
		);
	}

	get #options(): Element[] {
		return [...this.children].filter((option) => option.matches(this.select));
	}

	override created() {
		this.addEventListener("mousedown", ({ target }) => {
			if (target !== this) this.#mark(target as Element);
		});
		this.addEventListener("scroll:up", () => this.#step(1));
		this.addEventListener("scroll:down", () => this.#step(-1));
		// No field that could lose the focus has it.
		this.addEventListener("click", () => this.#pressed && this.finalize());
	}

	override attached() {
		this.mobile = screen.isMobile;
		this.selectedChange();
		this.render(() => this.#announce());
	}

	/** Tells assistive technology that the field and the list belong together. */
	#announce() {
		const input = this.#input;
		if (!input || !this.#dropdown) return;
		input.role = "combobox";
		input.ariaAutoComplete = "list";
		input.ariaExpanded = String(this.mobile);
		input.setAttribute("aria-controls", "options");
		if (this.mobile) return;
		this.#dropdown.field = input;
		this.#dropdown.render();
	}

	nameOptions() {
		for (const option of this.children) option.role ??= "option";
	}

	selectedChange() {
		this.search = this.selected;
	}

	#mark(option?: Element) {
		this.#pressed?.removeAttribute("aria-selected");
		this.#pressed = option;
		option?.setAttribute("aria-selected", "true");
		if (this.#input) this.#input.ariaActiveDescendantElement = option ?? null;
	}

	#step(by: number) {
		const options = this.#options;
		const index = options.indexOf(this.#pressed as Element);
		const next = options[index < 0 && by < 0 ? options.length - 1 : index + by];
		if (!next) return;
		this.#mark(next);
		next.scrollIntoView({ block: "nearest" });
	}

	onInput(text: string) {
		this.#mark();
		this.search = text;
	}

	onKeydown(event: KeyboardEvent) {
		if (event.key === "Enter") {
			if (isForWord(event)) return;
			event.preventDefault();
			event.stopPropagation();
			this.onBlur();
		} else this.show();
	}

	show() {
		if (!this.dropdown.open) this.dropdown.toggle();
	}

	onBlur() {
		// Who leaves the text of the choice as it is keeps the choice.
		const isKept = this.search && this.search === this.selected;
		if (isKept && !this.#pressed) {
			this.dropdown.close();
			return;
		}
		if (!this.#pressed) this.#mark(this.#options[0]);
		this.finalize();
	}

	finalize() {
		const selected = this.#valueOf(this.#pressed);
		this.#mark();
		this.selected = selected;
		this.search = selected;
		this.dropdown.close();
		this.render();
		this.emit("selectedChanged", { selected });
		this.emit("select", { selected });
	}

	/** That of the element, or of the next one around it that has a value. */
	#valueOf(element?: Element | null): string | undefined {
		if (!element || element === this) return undefined;
		const { value } = element as HTMLOptionElement;
		const text = value || element.getAttribute("value");
		return text ? String(text) : this.#valueOf(element.parentElement);
	}

	changeFocus(event: Event) {
		event.preventDefault();
		event.stopPropagation();
		this.dropdown.toggle();
		setTimeout(() => {
			this.#input?.focus();
		}, OPENED);
	}
}

export default factory(Autocomplete);

declare global {
	interface HTMLElementTagNameMap {
		"kv-autocomplete": Autocomplete;
	}
}
