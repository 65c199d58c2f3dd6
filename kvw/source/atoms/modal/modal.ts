import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { openLayer } from "../../services/overlays/layer";
import type { Dialog } from "../../services/overlays/modal";
import Shortcut from "../../services/overlays/shortcut";
import { isBeside } from "../../services/page/press";
import { type Translate, Translation } from "../../services/texts/translation";
import "../icons/icons";
import template from "./template";

const DURATION = 300;
const SETTLED = 1500;
/** How long a question is out of a pointer's reach: nobody has read it sooner. */
const UNREAD = DURATION + 500;

/** A length such as "20vw" in pixels; the browser resolves all other units itself. */
function toPixels(length: string): string {
	if (!length.includes("vw")) return length;
	const share = Number.parseInt(length, 10);
	return share
		? `${(share * document.documentElement.clientWidth) / 100}px`
		: "0";
}

/**
 * The dialog. Screens open it with the `modal` service; its content closes it by calling `close` on
 * it, its parent. It can be awaited for what it is closed with; an error rejects.
 *
 * A click on anything with `data-modal-action="close"`, on the cross and beside the box closes it
 * with an error "closed", Escape with nothing.
 *
 * @attr {String} header a title, with a cross beside it
 * @attr {Boolean} keep-open a click beside the box doesn't close it
 * @attr {Boolean} keep-size the box follows its content when that becomes narrower
 * @attr {Boolean} no-animation
 * @attr {Boolean} medium a wider box, like `large`
 * @attr {String} fill "transparent" takes the box's surface away
 * @fires opening:modal
 * @fires opened:modal 300 ms later
 * @fires closing:modal
 * @fires closed:modal {data} 300 ms later, with what it was closed with
 * @slot the content
 */
@Component("kv")
@Template(template)
@Translation("modal")
// For the list of all keys: of several dialogs only the topmost closes, as every layer does.
@Shortcut("escape", "Close modal", "close")
@Attribute("header", String)
@Attribute("keep-open", Boolean)
@Attribute("keep-size", Boolean)
@Attribute("no-animation", Boolean)
@Attribute("class", String)
export class Modal extends ComponentElement implements Dialog {
	declare t: Translate;
	declare header: string | undefined;
	declare keepOpen: boolean;
	declare keepSize: boolean;
	declare noAnimation: boolean;
	declare class: string | undefined;
	declare fires: {
		"opening:modal": null;
		"opened:modal": null;
		"closing:modal": null;
		"closed:modal": { data: unknown };
	};

	primary?: boolean;
	medium?: boolean;
	large?: boolean;
	/** Names a dialog without a header to assistive technology: unless given, the heading of its content. */
	label?: string;
	/** The page behind may scroll. */
	skipBodyHack?: boolean;
	/** Draws the header of a bet slip. */
	betslipId?: unknown;

	isOpen = false;
	isOpening = false;
	isClosing = false;
	isUnread = false;

	#result: Promise<unknown> = Promise.resolve();
	#uncover?: (() => void) | undefined;

	get customWidth(): boolean {
		return Boolean(this.medium || this.large);
	}

	get playerProfile(): Element | null {
		return this.querySelector("kv-player-profile");
	}

	get #box(): HTMLElement | null | undefined {
		return this.shadowRoot?.querySelector<HTMLElement>(".modal");
	}

	override created() {
		// Links stop their clicks, but one that is also a way out closes the dialog all the same.
		this.addEventListener("click", (event) => this.#onClick(event), true);
	}

	override attached() {
		this.#cover();
		if (!this.header && !this.label)
			import("./heading").then((it) => it.followHeading(this), console.warn);
		if (visualViewport)
			this.listen(visualViewport, "resize scroll", () => this.#makeRoom());
	}

	open(): this {
		this.isOpen = true;
		this.isOpening = true;
		this.isUnread = true;
		this.toggleAttribute("open", true);
		this.#result = new Promise((resolve, reject) => {
			const settle = ({ data }: { data: unknown }) => {
				if (data instanceof Error) reject(data);
				else resolve(data);
			};
			this.addEventListener("closed:modal", settle, { once: true });
		});
		this.emit("opening:modal");
		setTimeout(() => {
			this.isOpening = false;
			this.render();
			this.emit("opened:modal");
		}, DURATION);
		setTimeout(() => {
			this.isUnread = false;
			this.render();
		}, UNREAD);
		if (!this.keepSize) setTimeout(() => this.#keepWidth(), SETTLED);
		// At once: a second press on what has opened this must not open another.
		this.#cover();
		return this.render();
	}

	close(data?: unknown): this {
		this.isOpen = false;
		this.isClosing = true;
		this.toggleAttribute("open", false);
		this.#uncover?.();
		this.#uncover = undefined;
		this.emit("closing:modal");
		setTimeout(() => {
			this.isClosing = false;
			this.render();
			this.emit("closed:modal", { data });
		}, DURATION);
		return this.render();
	}

	toggle(): this {
		return this.isOpen ? this.close() : this.open();
	}

	// biome-ignore lint/suspicious/noThenProperty: callers await a dialog for its result
	get then(): Promise<unknown>["then"] {
		return this.#result.then.bind(this.#result);
	}

	get catch(): Promise<unknown>["catch"] {
		return this.#result.catch.bind(this.#result);
	}

	#cover() {
		if (this.#uncover || !this.isOpen || !this.isConnected) return;
		this.#uncover = openLayer(
			this,
			(how) => this.close(how === "escape" ? undefined : new Error("closed")),
			// No button gets it: Enter answers a question.
			{ focus: () => this.#box, isPageFree: this.skipBodyHack },
		);
	}

	/** A keyboard on the screen covers the page: what stands at its bottom must move up. */
	#makeRoom() {
		const { height = 0, offsetTop = 0, scale } = visualViewport ?? {};
		const covered = scale === 1 ? innerHeight - offsetTop - height : 0;
		this.style.setProperty("--_keyboard", `${Math.round(covered)}px`);
	}

	#onClick(event: Event) {
		if (!this.isOpen) return;
		const path = event.composedPath().filter((node) => node instanceof Element);
		const action = path.find(
			(node) => node.getAttribute("data-modal-action") === "close",
		);
		const box = this.#box;
		const isAway = box && isBeside(event, box) && !this.keepOpen;
		if (isAway || (action && !action.matches("[disabled]")))
			this.close(new Error("closed"));
	}

	/** A dialog keeps the width it settled at when its content changes. */
	#keepWidth() {
		const box = this.#box;
		if (!box) return;
		const least = toPixels(box.style.minWidth || "20vw");
		const width = box.clientWidth;
		if (Number.parseInt(least, 10) >= width) box.style.minWidth = least;
		// A phone may be turned.
		else if (!this.customWidth) box.style.minWidth = `min(${width}px, 100vw)`;
	}
}

export default factory(Modal);

declare global {
	interface HTMLElementTagNameMap {
		"kv-modal": Modal;
	}
}
