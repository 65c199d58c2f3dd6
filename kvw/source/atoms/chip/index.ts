import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { isPress } from "../../lib/keyboard";
import template from "./template";

/**
 * A small pill to check. It only tells of clicks: who listens decides whether it becomes checked.
 *
 * Custom properties: `--chip-color`, `--chip-background-color`, `--chip-height`,
 * `--chip-label-padding`, `--chip-checked-weight`, `--chip-radius`.
 *
 * @attr {String} type "radio": the user can't uncheck it
 * @attr {String} name
 * @attr {String} value
 * @attr {Boolean} checked
 * @attr {Boolean} disabled
 * @fires toggle {checked, value}, with the state before the click
 * @slot the label
 */
@Component("kv")
@Template(template)
@Attribute("type", String)
@Attribute("name", String)
@Attribute("value", String)
@Attribute("checked", Boolean)
@Attribute("disabled", Boolean)
export class Chip extends ComponentElement {
	declare type: string | undefined;
	declare name: string | undefined;
	declare value: string | undefined;
	declare checked: boolean;
	declare disabled: boolean;

	get isRadio(): boolean {
		return this.type === "radio";
	}

	override created() {
		this.addEventListener("click", () => this.onClick());
		this.addEventListener("keydown", (event) => {
			if (!isPress(event)) return;
			event.preventDefault();
			this.click();
		});
	}

	override attached() {
		this.tabIndex = 0;
		this.changed();
	}

	override changed() {
		this.role = this.isRadio ? "radio" : "checkbox";
		this.ariaChecked = String(this.checked);
		this.ariaDisabled = String(this.disabled);
	}

	onClick() {
		const { checked, value } = this;
		if (this.disabled || (checked && this.isRadio)) return;
		this.emit("toggle", { checked, value });
		this.render();
	}
}

export default factory(Chip);

declare global {
	interface HTMLElementTagNameMap {
		"kv-chip": Chip;
	}
}
