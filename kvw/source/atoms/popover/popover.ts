import { Attribute, Component, factory, Template } from "../../lib/component";
import { Looks } from "../../look/looks";
import emitter from "../../services/emitter";
import screen from "../../services/page/screen";
import template from "./template";

type State = "opening" | "deferred" | "defer_pass" | "opened" | "closed";

/** The space between the pointer, or the window's edge, and the card. */
const GAP = 24;
const NARROW = 600;

/**
 * A card that shows while the pointer is over the element it stands in. While it shows, it lies in
 * the page's body. Screens up to 1024 px wide have no pointer to speak of, and no card. It takes no press: the
 * pointer stays over the owner.
 *
 * Looks: `padded` (leaves room around a text: once it shows, its owner's style sheet doesn't reach it).
 *
 * @attr {Number} close-delay milliseconds between the pointer's leaving and the closing
 * @fires open:popover {event, wait}: `wait(callback)` holds the card back until `callback`'s argument is called
 * @fires close:popover
 * @slot what the card shows
 */
@Component("kv")
@Template(template)
@Attribute("close-delay", Number)
export class Popover extends Looks(["padded"]) {
	declare closeDelay: number | undefined;
	declare fires: {
		"open:popover": {
			event: Event | undefined;
			wait: (callback: (done: () => void) => void) => void;
		};
		"close:popover": null;
	};

	state?: State;
	parent?: ParentNode & EventTarget;
	/** Holds the card's place in its parent while it lies in the body. */
	placeholder = document.createComment("popover");
	x = 0;
	y = 0;
	/** Set while the card moves between its places, which is no detachment. */
	#isMoving = false;
	/** Whether the card lies in the body. */
	#isShown = false;

	override created() {
		this.addEventListener("pointerleave", this.closeTimer);
	}

	override attached() {
		if (screen.isDevice || this.state || !this.parentNode) return;
		this.parent = this.parentNode;
		this.state = "closed";
		this.#target?.addEventListener("pointerenter", this.#enter);
		this.#target?.addEventListener("pointerleave", this.closeTimer);
	}

	override detached() {
		if (!this.#isMoving && this.state) this.destroy();
	}

	/** In the root of a component, the component itself is what the pointer enters. */
	get #target(): EventTarget | undefined {
		return this.parent instanceof ShadowRoot ? this.parent.host : this.parent;
	}

	readonly #enter = (event: Event) => {
		if (this.state !== "closed") return;
		this.state = "opening";
		this.open(event as PointerEvent);
	};

	readonly closeTimer = () => {
		setTimeout(() => this.close(), this.closeDelay ?? 1);
	};

	/** The owner may go without the pointer ever leaving it. */
	readonly #watch = () => {
		if (!this.placeholder.isConnected) this.destroy();
	};

	readonly #leavePage = () => this.close();

	open(event: PointerEvent): this {
		if (this.state === "opening") {
			const wait = (callback: (resume: () => void) => void) => {
				this.state = "deferred";
				callback(() => {
					if (this.state !== "deferred") return;
					this.state = "defer_pass";
					this.open(event);
				});
			};
			this.emit("open:popover", { event, wait });
		}
		if (this.state === "deferred" || this.state === "closed") return this;
		this.state = "opened";
		return this.render(() => this.#show(event));
	}

	#show(event: PointerEvent) {
		if (this.state !== "opened" || this.#isShown) return;
		if (!this.isConnected || this.parentNode !== this.parent) {
			this.destroy();
			return;
		}
		this.#move(() => {
			this.replaceWith(this.placeholder);
			document.body.append(this);
		});
		this.#isShown = true;
		const isNarrow = innerWidth <= NARROW;
		this.x = isNarrow ? innerWidth * 0.45 : event.clientX + GAP;
		this.y = isNarrow ? innerHeight * 0.45 : event.clientY;
		this.adjust();
		this.style.left = `${this.x}px`;
		this.style.top = `${this.y}px`;
		addEventListener("pointermove", this.#watch);
		emitter.on("route:changed", this.#leavePage);
	}

	#move(step: () => void) {
		this.#isMoving = true;
		step();
		this.#isMoving = false;
	}

	/** Keeps the card inside the window; `x` is its middle and `y` its top. */
	adjust() {
		const { clientHeight: height, clientWidth: width } = this;
		const page = document.documentElement;
		if (this.y - height / 2 < 0) this.y = height / 2 + GAP;
		if (this.x + width > page.clientWidth)
			this.x = page.clientWidth - width - GAP;
		this.y = Math.max(0, Math.min(this.y, page.clientHeight - height - GAP));
		this.x = Math.max(this.x, width / 2);
	}

	close(): this {
		if (this.state === "closed") return this;
		this.state = "closed";
		if (!this.#isShown) return this;
		this.#isShown = false;
		this.emit("close:popover");
		removeEventListener("pointermove", this.#watch);
		emitter.off("route:changed", this.#leavePage);
		this.#move(() => {
			if (this.parentNode) this.placeholder.replaceWith(this);
			else this.placeholder.remove();
		});
		return this.render();
	}

	destroy() {
		this.#target?.removeEventListener("pointerenter", this.#enter);
		this.#target?.removeEventListener("pointerleave", this.closeTimer);
		this.close();
		this.state = undefined;
	}
}

export default factory(Popover);

declare global {
	interface HTMLElementTagNameMap {
		"kv-popover": Popover;
	}
}
