import {
	Attribute,
	Component,
	factory,
	Template,
	Validatable,
	ValidatedElement,
} from "../../lib/component";
import type { Toggle } from "../toggle/toggle";
import "../toggle/toggle";
import template from "./template";

/**
 * A group of radio buttons. Its choices are set after it was put into the page.
 *
 * @attr {Array} fields the names of the choices
 * @attr {Array} labels their texts, in the same order
 * @attr {String} selected the name of the chosen one
 * @attr {Boolean} inline the choices stand in one line
 * @fires change:radios {selected}
 */
@Component("kv")
@Template(template)
@Validatable("selected")
@Attribute("fields", Array)
@Attribute("labels", Array)
@Attribute("selected", String)
export class RadioCollection extends ValidatedElement {
	declare fields: (string | number)[] | undefined;
	declare labels: string[] | undefined;
	declare selected: string | undefined;
	declare fires: { "change:radios": { selected: string | undefined } };

	override attached() {
		this.fields = [];
		this.labels = [];
	}

	isSelected(selected: string | undefined, field: unknown): boolean {
		return selected === String(field);
	}

	toggle(_event: Event, toggle: Toggle) {
		this.selected = toggle.name;
		this.onChange();
	}

	onChange() {
		this.emit("change:radios", { selected: this.selected });
		this.render();
	}
}

export default factory(RadioCollection);

declare global {
	interface HTMLElementTagNameMap {
		"kv-radio-collection": RadioCollection;
	}
}
