import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { prompt } from "../../services/modal";
import screen from "../../services/screen";
import "../../molecules/prompt";
import "../modal";
import template from "./template";

/**
 * Explains the small thing it stands around: in a bubble above it while the pointer or the focus is
 * there, on phones and tablets in a notice when it is tapped.
 *
 * Custom properties: `--tooltip-left`, `--tooltip-text-flow`, `--tooltip-font-size`,
 * `--tooltip-opacity`.
 *
 * @attr {String} text the explanation
 * @slot what is explained, such as a question mark
 */
@Component("kv")
@Template(template)
@Attribute("text", String)
export class Tooltip extends ComponentElement {
	declare text: string | undefined;

	override attached() {
		this.addEventListener("click", this.show);
	}

	override detached() {
		this.removeEventListener("click", this.show);
	}

	readonly show = (event: Event) => {
		if (!screen.isDevice) return;
		event.preventDefault();
		event.stopPropagation();
		prompt(this.text ?? "", { type: "ok", skipBodyHack: true }).catch(() => {});
	};
}

export default factory(Tooltip);

declare global {
	interface HTMLElementTagNameMap {
		"kv-tooltip": Tooltip;
	}
}
