import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { prompt } from "../../services/overlays/modal";
import screen from "../../services/page/screen";
import template from "./template";

/** Narrower windows have no room for a bubble. */
const LEAST_WIDTH = 800;

/** The space between the bubble and the window's edge. */
const GAP = 8;

/**
 * Explains the small thing it stands around: in a bubble above it, or below where the window ends,
 * while the pointer or the focus is there, on phones and tablets in a notice when it is tapped.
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

	/** Where the explained thing is while the bubble shows. */
	place?: DOMRect | undefined;

	override created() {
		for (const name of ["pointerenter", "focusin"] as const)
			this.addEventListener(name, this.open);
		for (const name of ["pointerleave", "focusout"] as const)
			this.addEventListener(name, this.close);
		this.addEventListener("click", this.show);
	}

	override detached() {
		this.place = undefined;
	}

	/** The bubble lies above the whole page: lists and dialogs would cut it off. */
	readonly open = () => {
		if (window.innerWidth < LEAST_WIDTH || !this.text) return;
		this.place = this.getBoundingClientRect();
		this.render(() => {
			// Safari 16 has no top layer, and the style sheet lifts the bubble.
			this.shadowRoot?.querySelector<HTMLElement>(".place")?.showPopover?.();
			this.#keepInside();
		});
	};

	#keepInside() {
		const bubble = this.shadowRoot?.querySelector<HTMLElement>(".tooltip");
		if (!bubble) return;
		const { left, right, top } = bubble.getBoundingClientRect();
		const end = document.documentElement.clientWidth - GAP;
		const shift = Math.max(GAP - left, Math.min(0, end - right));
		bubble.style.setProperty("--_shift", `${shift}px`);
		bubble.classList.toggle("below", top < 0);
	}

	readonly close = () => {
		if (!this.place) return;
		this.place = undefined;
		this.render();
	};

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
