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
 * Flips between two labelled sides; without labels it is on or off.
 *
 * @attr {Number} value 0 for the left side, 1 for the right one
 * @attr {String} left
 * @attr {String} right
 * @fires valueChanged {value}
 */
@Component("kv")
@Template(template)
@Attribute("value", Number)
@Attribute("left", String)
@Attribute("right", String)
export class Switch extends ComponentElement {
	declare value: number | undefined;
	declare left: string | undefined;
	declare right: string | undefined;
	declare fires: { valueChanged: { value: number | undefined } };

	override created() {
		this.addEventListener("click", () => this.toggle());
		this.addEventListener("keydown", (event) => {
			if (!isPress(event)) return;
			event.preventDefault();
			this.toggle();
		});
	}

	override attached() {
		this.role = "switch";
		this.tabIndex = 0;
		if (!this.value) this.value = 0;
		this.changed();
	}

	override changed() {
		this.ariaChecked = String(Boolean(this.value));
	}

	toggle() {
		this.value = this.value ? 0 : 1;
		this.emit("valueChanged", { value: this.value });
	}
}

export default factory(Switch);

declare global {
	interface HTMLElementTagNameMap {
		"kv-switch": Switch;
	}
}
