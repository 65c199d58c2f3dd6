import {
	Attribute,
	Component,
	factory,
	Template,
	Validatable,
	ValidatedElement,
} from "../../lib/component";
import type { Chip } from "../chip/chip";
import "../chip/chip";
import template from "./template";

/**
 * A row of chips of which exactly one is checked. With chips of type "radio", arrow keys move the
 * choice.
 *
 * @attr {String} selected the checked chip's index; the first one when it is missing
 * @attr {Boolean} no-logic leaves the chips to the host
 * @fires change:chips after every choice
 * @slot the chips
 */
@Component("kv")
@Template(template)
@Validatable("selected")
@Attribute("selected", String)
@Attribute("no-logic", Boolean)
export class ChipCollection extends ValidatedElement {
	declare selected: string | undefined;
	declare noLogic: boolean;
	declare fires: { "change:chips": null };

	override created() {
		this.on("toggle", "kv-chip", (event) => {
			if (!this.noLogic) this.toggle(event);
		});
		this.role ??= "radiogroup";
	}

	override attached() {
		if (!this.noLogic) this.#choose(Number(this.selected || 0));
	}

	selectedChange() {
		const index = Number(this.selected || 0);
		const chip = this.children[index] as Chip | undefined;
		if (!this.noLogic && !chip?.checked) this.#choose(index);
	}

	/** Checks the chip that an event comes from. */
	toggle({ target }: Event) {
		this.#choose([...this.children].indexOf(target as Chip));
	}

	#choose(index: number) {
		const chips = [...this.children] as Chip[];
		const chosen = chips[index];
		if (!chosen) return;
		for (const chip of chips) chip.checked = chip === chosen;
		this.selected = String(index);
		this.emit("change:chips");
	}
}

export default factory(ChipCollection);

declare global {
	interface HTMLElementTagNameMap {
		"kv-chip-collection": ChipCollection;
	}
}
