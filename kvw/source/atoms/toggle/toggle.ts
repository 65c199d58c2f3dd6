import { Attribute, Component, factory, Template } from "../../lib/component";
import { Looks } from "../../look/looks";
import "../icons/icons";
import { Checkable } from "./checkable";
import template from "./template";

/**
 * A check box or radio button with its label. It changes itself, unless its host wants to decide.
 *
 * Looks: `visible` (a border around the box), `darken` (for light panels), `divided` (a line above),
 * `rectangle` (for dark panels), `radio-text` (the label alone, as a button).
 *
 * Custom property: `--toggle-label` with "1" for a label that fills the width.
 *
 * @attr {String} type "radio": the user can't uncheck it
 * @attr {String} name tells it apart in a collection
 * @attr {String} value
 * @attr {Boolean} checked
 * @attr {Boolean} prevent-toggle a click only tells, and changes nothing
 * @attr {Boolean} disabled
 * @fires toggle {checked, value}, with the state after the click
 * @slot the label
 */
@Component("kv")
@Template(template)
@Attribute("visible", Boolean)
@Attribute("darken", Boolean)
@Attribute("divided", Boolean)
@Attribute("prevent-toggle", Boolean)
export class Toggle extends Looks(["rectangle", "radio-text"], Checkable) {
	declare visible: boolean;
	declare darken: boolean;
	declare divided: boolean;
	declare preventToggle: boolean;
	declare fires: { toggle: { checked: boolean; value: string | undefined } };

	override created() {
		super.created();
		this.addEventListener("click", () => this.toggle());
	}

	toggle() {
		if (!this.isPressable) return;
		if (!this.preventToggle) this.checked = !this.checked;
		this.emit("toggle", { checked: this.checked, value: this.value });
		this.render();
	}
}

export default factory(Toggle);

declare global {
	interface HTMLElementTagNameMap {
		"kv-toggle": Toggle;
	}
}
