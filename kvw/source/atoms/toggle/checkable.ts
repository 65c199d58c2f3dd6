import { Attribute, ComponentElement } from "../../lib/component";
import { isPress } from "../../lib/keyboard";
import { groupOf, moveChoice, settle } from "./radio-group";

/**
 * What a check box, a radio button and a chip share: their state, the keys that press them and what
 * assistive technology learns of them.
 *
 * Those of type "radio" that stand in an element with the role "radiogroup" are a group: the keyboard
 * stops at the chosen one, arrows move the choice, Tab leaves. The group needs nothing but its role.
 */
@Attribute("type", String)
@Attribute("name", String)
@Attribute("value", String)
@Attribute("checked", Boolean)
@Attribute("disabled", Boolean)
export abstract class Checkable extends ComponentElement {
	declare type: string | undefined;
	declare name: string | undefined;
	declare value: string | undefined;
	declare checked: boolean;
	declare disabled: boolean;

	get isRadio(): boolean {
		return this.type === "radio";
	}

	/** Whether the user may press it now: a chosen radio button can't be unchecked. */
	get isPressable(): boolean {
		return !this.disabled && !(this.checked && this.isRadio);
	}

	override created() {
		this.addEventListener("keydown", (event) => {
			if (this.isRadio) moveChoice(this, event);
			if (!isPress(event)) return;
			event.preventDefault();
			this.click();
		});
	}

	override attached() {
		this.changed();
		const group = groupOf(this);
		if (group) this.whileAttached(() => settle(group));
	}

	override changed() {
		this.role = this.isRadio ? "radio" : "checkbox";
		this.ariaChecked = String(this.checked);
		this.ariaDisabled = String(this.disabled);
		const group = this.isRadio && groupOf(this);
		if (group) settle(group);
		else this.tabIndex = 0;
	}
}
