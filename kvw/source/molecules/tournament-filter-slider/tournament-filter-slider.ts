import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/slider/slider";
import template from "./template";

/**
 * A named range with its bounds below it. The property `value` holds [low, high].
 *
 * @attr {Number} min
 * @attr {Number} max shown as "or more" when it is reached
 * @attr {String} name the key of its title
 * @fires valueChanged listeners read the element's `value`
 * @fires update:slider after a reset
 */
@Component("kv")
@Template(template)
@Translation("tournament_filter")
@Attribute("min", Number)
@Attribute("max", Number)
@Attribute("name", String)
export class TournamentFilterSlider extends ComponentElement {
	declare t: Translate;
	declare min: number | undefined;
	declare max: number | undefined;
	declare name: string | undefined;
	declare fires: { valueChanged: { value?: number[] }; "update:slider": null };

	#value?: number[];

	get value(): number[] {
		return this.#value ?? [this.min ?? 0, this.max ?? 0];
	}

	set value(value: number[] | undefined) {
		const isNew = value !== this.#value;
		this.#value = value;
		if (isNew) this.emit("valueChanged", { value });
		this.render();
	}

	updated() {
		this.emit("valueChanged");
		this.render();
	}

	reset() {
		this.value = undefined;
		this.emit("valueChanged");
		this.emit("update:slider");
	}
}

export default factory(TournamentFilterSlider);

declare global {
	interface HTMLElementTagNameMap {
		"kv-tournament-filter-slider": TournamentFilterSlider;
	}
}
