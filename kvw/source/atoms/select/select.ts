import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { Hook } from "../../lib/template";
import "../icons/icons";
import template from "./template";

/**
 * A choice from the `option` elements inside it, made with the platform's own picker.
 *
 * @attr {String} value that of the chosen option
 * @attr {String} placeholder shown while nothing is chosen
 * @attr {Boolean} disabled
 * @attr {String} label the text shown for a value that no option has
 * @attr {Boolean} error tells those who hear it that the choice is wrong
 * @attr {Boolean} noblank no blank first choice
 * @fires valueChanged {value} with every property that was set on the chosen `option`
 * @fires change the same
 * @fires settled {value} the choice stands: it was made from the open list, or confirmed with Enter or by
 *   leaving the field. In a closed one each arrow key makes another choice on the way to the one that is meant
 * @slot the options; they are not shown here. One that is `selected` stands for a value that none has
 */
@Component("kv")
@Template(template)
@Attribute("value", String)
@Attribute("placeholder", String)
@Attribute("disabled", Boolean)
@Attribute("label", String)
@Attribute("noblank", Boolean)
@Attribute("error", Boolean)
export class Select extends ComponentElement {
	declare value: string | undefined;
	declare placeholder: string | undefined;
	declare disabled: boolean;
	declare label: string | undefined;
	declare noblank: boolean;
	declare error: boolean;
	declare fires: {
		valueChanged: { value: string };
		change: { value: string };
		settled: { value: string };
	};

	/** A key is being pressed. What it changes at once, it changes in the closed field. */
	#isKeyDown = false;
	/** The choice may be one on the way. */
	#isPassing = false;

	/** The label that came from an option, and goes with it. */
	#optionLabel?: string;
	/** Options and their texts may come after the value; our own attributes have their hooks. */
	#watch = new MutationObserver((changes) => {
		const isOurs = changes.every(
			({ target, type }) => target === this && type === "attributes",
		);
		if (!isOurs) this.valueChange();
	});

	/** Without a blank choice nothing is chosen at first, so that the first option can be. */
	get choice(): Hook<HTMLSelectElement> {
		const { options } = this;
		const chosen =
			options.find((option) => this.isChosen(option)) ??
			options.find((option) => option.hasAttribute("selected"));
		const index = chosen ? options.indexOf(chosen) : -1;
		const blank = this.noblank ? 0 : 1;
		return {
			hook: (select) => {
				select.selectedIndex = index < 0 ? blank - 1 : index + blank;
			},
		};
	}

	get options(): HTMLOptionElement[] {
		return [...this.querySelectorAll("option")];
	}

	/** The line in the box. An option whose text is still to come shows none. */
	get text(): string | undefined {
		const { label, options, placeholder, value } = this;
		if (!value) return placeholder;
		const isOption = options.some((option) => this.isChosen(option));
		return label || (isOption ? "" : value);
	}

	isChosen(option: HTMLOptionElement): boolean {
		return this.value !== undefined && option.value === this.value;
	}

	override attached() {
		this.#watch.observe(this, {
			attributeFilter: ["value", "label", "disabled"],
			characterData: true,
			childList: true,
			subtree: true,
		});
		this.whileAttached(() => this.#watch.disconnect());
		this.valueChange();
	}

	override focus(options?: FocusOptions) {
		this.shadowRoot?.querySelector("select")?.focus(options);
	}

	/** Keeps the label with the value; another value never keeps the last one's. */
	valueChange() {
		const label = this.options.find((option) => this.isChosen(option))?.label;
		const isStale = !label && this.label === this.#optionLabel;
		this.#optionLabel = label;
		if ((label || isStale) && this.label !== label) this.label = label;
		this.render();
	}

	updateValue(event: Event) {
		event.stopPropagation();
		const select = event.target as HTMLSelectElement;
		const position = select.selectedOptions[0]?.dataset.position;
		const option = this.options[Number(position)];
		if (!option) return;
		this.value = option.value;
		this.valueChange();
		// What the host set on the option are its own properties; the browser's are not.
		const data = Object.assign({}, option, { value: option.value });
		this.emit("valueChanged", { ...data });
		this.emit("change", { ...data });
		this.#isPassing = true;
		if (!this.#isKeyDown) this.settle();
	}

	onKey(event: KeyboardEvent) {
		this.#isKeyDown = true;
		setTimeout(() => {
			this.#isKeyDown = false;
		});
		if (event.key !== "Enter" || !this.#isPassing) return;
		// Or it would open the list.
		event.preventDefault();
		this.settle();
	}

	/** Nobody goes on from this choice to another one. */
	settle() {
		if (!this.#isPassing) return;
		this.#isPassing = false;
		this.emit("settled", { value: this.value ?? "" });
	}
}

export default factory(Select);

declare global {
	interface HTMLElementTagNameMap {
		"kv-select": Select;
	}
}
