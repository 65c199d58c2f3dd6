import {
	Attribute,
	Attributes,
	Component,
	factory,
	Template,
} from "../../lib/component";
import { isForWord } from "../../lib/keyboard";
import { Looks } from "../../look/looks";
import { hasFocus, isDrawn } from "../../services/overlays/focus";
import { openLayer } from "../../services/overlays/layer";
import { isBeside } from "../../services/page/press";
import screen from "../../services/page/screen";
import { type Translate, Translation } from "../../services/texts/translation";
import "../button/button";
import "../icons/icons";
import template from "./template";

/** The width up to which the panel fills the screen, as in the style sheet. */
const narrow = matchMedia("(max-width: 736px)");

const EXPANDED = 100;
/** With less room below, in pixels, the panel opens upwards. */
const LEAST_ROOM = 80;

const ITEMS =
	"a[href], button:enabled, input:enabled, kv-link, kv-button:not([disabled]), [tabindex]:not([tabindex='-1'])";
const TEXT_FIELDS =
	"input:not([type=button], [type=submit], [type=reset], [type=checkbox], [type=radio])";
/** Fields in which the arrows change the value. */
const ARROW_FIELDS =
	"select, textarea, [type=number], [type=range], [type=date], [type=radio]";

/**
 * A header that opens a panel over what follows. On phones the panel is a layer over the screen, with
 * a heading and a cross. A click elsewhere closes it, like Escape and the focus going elsewhere.
 *
 * Buttons and links that stand directly in the panel look like the entries of a menu; mark the
 * present one with `aria-current="true"`.
 *
 * Looks: `primary`; the class `filter-dropdown` (a thin border). Custom properties:
 * `--dropdown-color`, `--dropdown-text`, `--dropdown-border-color`, `--dropdown-icon-display`,
 * `--dropdown-header-icon-font-size`, `--dropdown-modal-header-border`, `--dropdown-padding` of the
 * header.
 *
 * @attr {String} label the header's text, in place of the slot
 * @attr {String} hint the panel's heading; it also says what a slotted header is about
 * @attr {Boolean} open
 * @attr {Boolean} keep-open clicks in the panel leave it open
 * @attr {String} type "link", as screens say it; all drop-downs look the same
 * @fires expand 100 ms after it was opened
 * @fires scroll:up when Down is pressed
 * @fires scroll:down when Up is pressed
 * @slot header
 * @slot the panel's content
 */
@Component("kv")
@Template(template)
@Translation("dropdown")
@Attribute("label", String)
@Attribute("open", Boolean)
@Attribute("keep-open", Boolean)
@Attribute("type", String)
@Attributes("hint")
export class Dropdown extends Looks(["primary"]) {
	declare t: Translate;
	declare label: string | undefined;
	declare open: boolean;
	declare keepOpen: boolean;
	declare type: string | undefined;
	declare hint: string | undefined;
	declare fires: { expand: null; "scroll:up": null; "scroll:down": null };

	/** A field in the header that opens the panel, in place of our own button. */
	field?: HTMLElement | null;
	opensUpwards = false;
	opensLeftwards = false;
	/** The height in pixels that the content may take; the style sheet knows one for small screens. */
	room?: number;

	/** Gives the page back that an open panel fills. */
	#uncover?: (() => void) | undefined;

	/** Whether the open panel fills the screen. */
	get isLayer(): boolean {
		return this.open && narrow.matches && this.isConnected;
	}

	get #panel(): HTMLElement | null | undefined {
		return this.shadowRoot?.querySelector<HTMLElement>(".list");
	}

	override created() {
		this.addEventListener("keydown", (event) => this.#onKey(event));
		this.addEventListener("focusout", (event) => {
			if (event.relatedTarget) setTimeout(() => this.#onLeave());
		});
	}

	override attached() {
		// Caught on their way down, because links and buttons stop the clicks that lead elsewhere.
		this.listen(document, "click", this.#onClick, { capture: true });
		this.listen(narrow, "change", () => {
			this.#layer();
			this.render();
		});
		this.#layer();
	}

	openChange() {
		this.#layer();
		if (this.field) this.field.ariaExpanded = String(this.open);
	}

	toggle() {
		this.open = !this.open;
		this.#place();
		if (!this.open) return;
		// A press beside our button leaves the focus on the page, whose keys the arrows would be.
		if (!this.field && !this.isLayer) this.focus({ preventScroll: true });
		this.expand();
	}

	close() {
		const isInside = this.#panel && hasFocus(this.#panel);
		this.open = false;
		// At once: our own header is to take the focus.
		this.#layer();
		if (isInside) this.focus({ preventScroll: true });
		this.render();
	}

	expand() {
		setTimeout(() => this.emit("expand"), EXPANDED);
	}

	override focus(options?: FocusOptions) {
		this.shadowRoot?.querySelector("button")?.focus(options);
	}

	/** Towards the middle of the window, where there is room. */
	#place() {
		const { left, right, top } = this.getBoundingClientRect();
		this.opensLeftwards = left + right > innerWidth;
		if (screen.size === "desktop") {
			const room = (innerHeight - Math.round(top)) / 2;
			this.opensUpwards = room < LEAST_ROOM;
			this.room = this.opensUpwards ? innerHeight / 2 : room;
		}
		this.render();
	}

	/** The browser's top layer covers the page whatever the drop-down stands in. Safari 16 has none. */
	#layer() {
		const { isLayer } = this;
		const panel = this.#panel;
		if (!panel || isLayer === Boolean(this.#uncover)) return;
		if (panel.isConnected) panel.togglePopover?.(isLayer);
		this.#uncover?.();
		this.#uncover = isLayer
			? openLayer(panel, () => this.close(), {
					focus: () => panel.querySelector<HTMLElement>(".inner"),
				})
			: undefined;
	}

	readonly #onClick = (event: Event) => {
		if (!this.open) return;
		const path = event.composedPath();
		const header = this.shadowRoot?.querySelector(".selected");
		const isKept = this.keepOpen && !isBeside(event, this);
		if (!isKept && !path.includes(header as Element)) this.close();
	};

	#onLeave() {
		// The focus has nowhere else to go from a layer, apart from the browser's own buttons.
		if (this.open && !this.isLayer && !hasFocus(this)) this.close();
	}

	#onKey(event: KeyboardEvent) {
		if (isForWord(event)) return;
		const target = event.composedPath()[0] as Element;
		switch (event.key) {
			case "Escape":
				// What is open in the panel closes first.
				if (!this.open || event.defaultPrevented) return;
				event.preventDefault();
				this.close();
				return;
			case "Enter":
				// A field in a drop-down doesn't send the form around it.
				if (target.matches(TEXT_FIELDS)) event.preventDefault();
				return;
			case "ArrowDown":
			case "ArrowUp": {
				if (event.defaultPrevented || target.matches(ARROW_FIELDS)) return;
				event.preventDefault();
				const isDown = event.key === "ArrowDown";
				this.emit(isDown ? "scroll:up" : "scroll:down");
				if (this.open) this.#step(isDown ? 1 : -1);
			}
		}
	}

	/** Moves the focus among what can be pressed in the panel. */
	#step(by: number) {
		const items = [...this.querySelectorAll<HTMLElement>(ITEMS)].filter(
			(item) => !item.closest("[slot=header]") && isDrawn(item),
		);
		const index = items.findIndex((item) => item.matches(":focus-within"));
		items[index < 0 && by < 0 ? items.length - 1 : index + by]?.focus();
	}
}

export default factory(Dropdown);

declare global {
	interface HTMLElementTagNameMap {
		"kv-dropdown": Dropdown;
	}
}
