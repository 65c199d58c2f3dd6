import { Component, factory, Template } from "../../lib/component";
import { Checkable } from "../toggle/checkable";
import template from "./template";

/**
 * A small pill to check. It only tells of clicks: who listens decides whether it becomes checked.
 * Chips of type "radio" in an element with the role "radiogroup" are a group: arrows move the choice,
 * Tab leaves.
 *
 * Custom properties: `--chip-color`, `--chip-background-color`, `--chip-height`,
 * `--chip-label-padding`, `--chip-checked-background`, `--chip-checked-color`,
 * `--chip-checked-weight`, `--chip-radius`.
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
export class Chip extends Checkable {
	declare fires: { toggle: { checked: boolean; value: string | undefined } };

	override created() {
		super.created();
		this.addEventListener("click", () => this.onClick());
	}

	onClick() {
		const { checked, value } = this;
		if (!this.isPressable) return;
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
