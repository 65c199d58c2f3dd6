import {
	Attribute,
	Attributes,
	Component,
	factory,
	Template,
} from "../../lib/component";
import { isPress } from "../../lib/keyboard";
import { Looks } from "../../look/looks";
import emitter from "../../services/emitter";
import { RoutedElement } from "../link/routed";
import "../loader/loader";
import template from "./template";

const looks = [
	"accent",
	"super-accent",
	"secondary",
	"info",
	"white",
	"transparent",
	"bordered",
	"background-pulse",
	"bloat",
] as const;

/**
 * A button, or a link that looks like one.
 *
 * Looks: `accent` for the action that matters, `super-accent` for the one that costs or wins,
 * `primary`, `secondary`, `success`, `warning`, `danger`, `info`, `white`; `transparent`,
 * `bordered`, `rounded`, `focus-highlight` (bold), `bloat` (as wide as there is room),
 * `background-pulse`; the class `small`.
 *
 * Custom properties: `--button-fill`, `--button-text`, `--button-line` go before the colours of these
 * looks. Set them on the button itself; a disabled one is grey all the same.
 *
 * @attr {Boolean} disabled takes no clicks and keys
 * @attr {Boolean} loading shows a spinner before the content; clicks still count
 * @attr {String} href where a click leads to
 * @attr {String} target leaves the click to the browser
 * @attr {String} route a named route whose address becomes `href`, with the data attributes as its parameters
 * @attr {String} ga-category what analytics learn of a click, like `ga-action`, `ga-label` and `ga-value`
 * @attr {Boolean} ga-dynamic "true" reports the present address as `ga-label`
 * @attr {String} ga-prevent "true" keeps the click from analytics
 * @fires button:clicked {element}: also for a click that leads elsewhere in the app, which no other listener gets
 * @slot the label, with icons if need be
 */
@Component("kv")
@Template(template)
@Attribute("disabled", Boolean)
@Attribute("success", Boolean)
@Attribute("primary", Boolean)
@Attribute("warning", Boolean)
@Attribute("danger", Boolean)
@Attribute("rounded", Boolean)
@Attribute("loading", Boolean)
@Attribute("focus-highlight", Boolean)
@Attribute("href", String)
@Attribute("target", String)
@Attribute("route", String)
@Attribute("ga-category", String)
@Attribute("ga-action", String)
@Attribute("ga-label", String)
@Attribute("ga-value", String)
@Attribute("ga-dynamic", Boolean)
@Attributes("ga-prevent", "label")
export class Button extends Looks(looks, RoutedElement) {
	declare disabled: boolean;
	declare success: boolean;
	declare primary: boolean;
	declare warning: boolean;
	declare danger: boolean;
	declare rounded: boolean;
	declare loading: boolean;
	declare focusHighlight: boolean;
	declare gaCategory: string | undefined;
	declare gaAction: string | undefined;
	declare gaLabel: string | undefined;
	declare gaValue: string | undefined;
	declare gaDynamic: boolean;
	declare gaPrevent: string | undefined;
	declare label: string | undefined;
	declare fires: { "button:clicked": { element: Button } };

	override created() {
		this.addEventListener("keydown", (event) => this.onKey(event));
	}

	override attached() {
		super.attached();
		this.hrefChange();
		this.disabledChange();
	}

	disabledChange() {
		this.ariaDisabled = this.disabled ? "true" : null;
	}

	/**
	 * Keyboard and assistive technology meet one control: the element, or, when it leads somewhere,
	 * the link inside it.
	 */
	hrefChange() {
		if (this.href) {
			this.removeAttribute("tabindex");
			if (this.role === "button") this.removeAttribute("role");
		} else {
			this.tabIndex = 0;
			this.role ??= "button";
		}
	}

	get #anchor(): HTMLElement | null | undefined {
		return this.shadowRoot?.querySelector("a");
	}

	override focus(options?: FocusOptions) {
		if (this.href) this.#anchor?.focus(options);
		else super.focus(options);
	}

	onClick(event: MouseEvent) {
		if (this.disabled) {
			event.preventDefault();
			event.stopPropagation();
			return;
		}
		if (this.getAttribute("ga-dynamic") === "true")
			this.gaLabel = location.href;
		if (this.gaPrevent !== "true")
			emitter.emit("analytics:clicked", { element: this });
		emitter.emit("button:clicked", { element: this });
		this.emit("button:clicked", { element: this });
		if (!this.href || this.target) return;
		event.stopPropagation();
		this.navigate(this.href, event);
	}

	onKey(event: KeyboardEvent) {
		if (this.disabled || !isPress(event)) return;
		event.preventDefault();
		if (this.href) this.#anchor?.click();
		else this.click();
	}
}

export default factory(Button);

declare global {
	interface HTMLElementTagNameMap {
		"kv-button": Button;
	}
}
