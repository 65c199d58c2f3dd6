import { Attribute, Component, factory, Template } from "../../lib/component";
import { isPress } from "../../lib/keyboard";
import { Looks } from "../../look/looks";
import template from "./template";

/**
 * One tab: a link in the app, or a button whose host reacts to its click and marks the current one.
 *
 * Looks: `active` (also as a class: the current tab), `rounded`; the class `disabled`. Custom
 * properties: `--tab-color`, `--tab-active-color`, `--tab-mark` of the line below the current one,
 * `--tab-padding` at both sides of the label.
 *
 * @attr {String} href where it leads to
 * @fires click:button on each click
 * @slot the label
 */
@Component("kv")
@Template(template)
@Attribute("href", String)
@Attribute("active", Boolean)
@Attribute("class", String)
export class Tab extends Looks(["rounded"]) {
	declare href: string | undefined;
	declare active: boolean;
	declare class: string | undefined;
	declare fires: { "click:button": null };

	disabled?: boolean;

	get isCurrent(): boolean {
		return this.active || this.classList.contains("active");
	}

	override created() {
		this.addEventListener("click", () => {
			if (!this.disabled) this.emit("click:button");
		});
		this.addEventListener("keydown", (event) => {
			// The link inside answers for itself.
			if (!isPress(event) || this.href) return;
			event.preventDefault();
			this.click();
		});
	}

	override attached() {
		this.changed();
	}

	/** The keyboard meets one stop: the link where there is one, else the tab. */
	override changed() {
		const isButton = !this.href;
		this.role = isButton ? "button" : null;
		this.ariaDisabled = this.classList.contains("disabled") ? "true" : null;
		this.ariaPressed = isButton ? String(this.isCurrent) : null;
		if (isButton) this.tabIndex = 0;
		else this.removeAttribute("tabindex");
	}

	navigate(url: string, event: MouseEvent) {
		const { navigate } = this.kvwConfig;
		if (!navigate || event.ctrlKey || event.metaKey) return;
		event.preventDefault();
		navigate(url);
	}
}

export default factory(Tab);

declare global {
	interface HTMLElementTagNameMap {
		"kv-tab": Tab;
	}
}
