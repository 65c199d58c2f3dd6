import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import template from "./template";

/** How long the box shows that it was copied. */
const SHOWN = 250;

/**
 * A box whose text is copied when it is pressed. While it has the class `copied` it shows that the
 * text was taken, in the colour of `--clipboard-copied`.
 *
 * @attr {String} text what is copied instead of the visible text
 * @slot the visible text
 */
@Component("kv")
@Template(template)
@Attribute("text", String)
export class Clipboard extends ComponentElement {
	declare text: string | undefined;

	override created() {
		this.addEventListener("click", () => this.copy());
	}

	textToCopy(): string {
		return this.text || (this.textContent ?? "");
	}

	async copy() {
		await navigator.clipboard.writeText(this.textToCopy());
		this.classList.add("copied");
		setTimeout(() => this.classList.remove("copied"), SHOWN);
	}
}

export default factory(Clipboard);

declare global {
	interface HTMLElementTagNameMap {
		"kv-clipboard": Clipboard;
	}
}
