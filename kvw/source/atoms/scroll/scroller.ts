import { animate, type Easing, easeOut } from "../../lib/animate";
import { clamp } from "../../lib/util";
import { Emitter } from "../../services/emitter";

export interface Point {
	x: number;
	y: number;
}

export interface CurrentPage extends Point {
	/** Its place in `pages`. */
	pageX: number;
}

interface Settings {
	/** The only direction in which the content moves. */
	axis: "x" | "y";
	/** The elements at which the content comes to rest. */
	stops?: () => Iterable<Element>;
}

const PAGE_TIME = 800;

/** How long the content glides on when it is let go, in ms. */
const GLIDE_TIME = 1000;

/** How long the content stands still until a browser that doesn't say so has ended a scroll. */
const PAUSE = 150;

const hasScrollEnd = "onscrollend" in globalThis;

interface Notices {
	scrollStart: [];
	scrollEnd: [];
	refresh: [];
}

/**
 * Moves the content of a box that the browser itself scrolls, and tells where it stands. Positions
 * are those of the content: 0 at the start, negative further on.
 *
 * Notices, heard with `on(name, callback)`:
 * - `scrollStart`: the user begins to move the content
 * - `scrollEnd`: a movement is over, the user's or one that was asked for here
 * - `refresh`: the content was measured again
 */
export class Scroller extends Emitter<Notices> {
	/** One list for each page, with the place where it begins; none without stops. */
	pages: Point[][] = [];

	readonly #wrapper: HTMLElement;
	readonly #settings: Settings;
	readonly #resize = new ResizeObserver(() => this.refresh());
	/** Where the content stood last. When it is found elsewhere, the user has moved it. */
	#last: Point = { x: 0, y: 0 };
	/** Where a movement leads that was asked for. */
	#target?: Point;
	#stop = () => {};
	#pause?: ReturnType<typeof setTimeout>;
	#isUsers = false;
	#isAway = false;

	constructor(wrapper: HTMLElement, settings: Settings) {
		super();
		this.#wrapper = wrapper;
		this.#settings = settings;
		wrapper.addEventListener("scroll", this.#onScroll, { passive: true });
		wrapper.addEventListener("scrollend", this.#onScrollEnd);
		this.#resize.observe(wrapper);
	}

	get x(): number {
		return 0 - this.#wrapper.scrollLeft;
	}

	get y(): number {
		return 0 - this.#wrapper.scrollTop;
	}

	get #position(): Point {
		return { x: this.x, y: this.y };
	}

	/** The position of the end, 0 when all is in view. */
	get maxScrollX(): number {
		const { clientWidth, scrollWidth } = this.#wrapper;
		return this.#settings.axis === "x" ? clientWidth - scrollWidth : 0;
	}

	get maxScrollY(): number {
		const { clientHeight, scrollHeight } = this.#wrapper;
		return this.#settings.axis === "y" ? clientHeight - scrollHeight : 0;
	}

	/** The size of the visible part. */
	get width(): number {
		return this.#wrapper.clientWidth;
	}

	get height(): number {
		return this.#wrapper.clientHeight;
	}

	/** The page in view, or the one on its way there. */
	get currentPage(): CurrentPage {
		// Templates ask while the page changes, when the browser would first have to lay it out.
		const { x } = this.#target ?? this.#last;
		const pageX = this.#nearestPage(x);
		const [page = { x: 0, y: 0 }] = this.pages[pageX] ?? [];
		return { ...page, pageX };
	}

	#nearestPage(x: number): number {
		const distances = this.pages.map(([page]) => Math.abs((page?.x ?? 0) - x));
		return Math.max(0, distances.indexOf(Math.min(...distances)));
	}

	/** Measures the content again. Only pages need it: all else is read when it is asked for. */
	refresh(): void {
		this.pages = [];
		for (const stop of this.#settings.stops?.() ?? []) {
			const page = this.#within(this.#positionOf(stop));
			// The last stops may all be in view when the end is reached.
			const before = this.pages.at(-1)?.[0];
			if (!before || before.x - page.x >= 1) this.pages.push([page]);
		}
		this.emit("refresh");
	}

	/** Moves the content to a position within its range, in `time` ms. */
	scrollTo(x: number, y: number, time = 0, easing: Easing = easeOut): void {
		const from = this.#position;
		const to = this.#within({ x, y });
		const isThere = Math.hypot(to.x - from.x, to.y - from.y) < 1;
		this.#hold();
		this.#target = to;
		if (!time) this.#put(to);
		this.#stop = animate({
			time: isThere ? 0 : time,
			easing,
			draw: (part) =>
				this.#put({
					x: from.x + (to.x - from.x) * part,
					y: from.y + (to.y - from.y) * part,
				}),
			done: () => this.#finish(),
		});
	}

	/** Moves the content by a distance; a negative one leads towards the end. */
	scrollBy(x: number, y: number, time = 0, easing?: Easing): void {
		this.scrollTo(this.x + x, this.y + y, time, easing);
	}

	/**
	 * Brings an element of the content to the beginning of the visible part, or to a distance from
	 * there: an offset of -20 leaves 20 px before it.
	 */
	scrollToElement(
		element: Element,
		time = 0,
		offsetX = 0,
		offsetY = 0,
		easing?: Easing,
	): void {
		const { x, y } = this.#positionOf(element);
		this.scrollTo(x - offsetX, y - offsetY, time, easing);
	}

	goToPage(x: number, _y = 0, time = PAGE_TIME): void {
		const [page] = this.pages[clamp(x, 0, this.pages.length - 1)] ?? [];
		if (page) this.scrollTo(page.x, page.y, time);
	}

	next(): void {
		this.goToPage(this.currentPage.pageX + 1);
	}

	prev(): void {
		this.goToPage(this.currentPage.pageX - 1);
	}

	/** The user takes hold of the content by other means than the browser's own. */
	grab(): void {
		this.#endMovement();
		this.#hold();
		this.emit("scrollStart");
	}

	/** Moves content that was grabbed. */
	drag(x: number, y: number): void {
		this.#put(this.#within({ x, y }));
	}

	/** Lets go of the content, which glides on with its speed (in px per ms) or to the next stop. */
	release(speed: Point = { x: 0, y: 0 }): void {
		const way = GLIDE_TIME / 3;
		const x = this.x + speed.x * way;
		const y = this.y + speed.y * way;
		const [page] = this.pages[this.#nearestPage(x)] ?? [];
		const isMoving = page || speed.x || speed.y;
		this.scrollTo(page?.x ?? x, page?.y ?? y, isMoving ? GLIDE_TIME : 0);
	}

	/** The element leaves the page, where no scroll would end. */
	leave(): void {
		this.#isAway = true;
		this.#endMovement();
		this.#onScrollEnd();
	}

	/** The element is back. The browser has forgotten where its content stood. */
	comeBack(): void {
		this.#isAway = false;
		this.#put(this.#last);
	}

	destroy(): void {
		this.leave();
		clearTimeout(this.#pause);
		this.#resize.disconnect();
		this.#wrapper.removeEventListener("scroll", this.#onScroll);
		this.#wrapper.removeEventListener("scrollend", this.#onScrollEnd);
		this.listeners.clear();
	}

	#positionOf(element: Element): Point {
		const box = this.#wrapper.getBoundingClientRect();
		const { left, top } = element.getBoundingClientRect();
		const { clientLeft, clientTop } = this.#wrapper;
		return {
			x: this.x + box.left + clientLeft - left,
			y: this.y + box.top + clientTop - top,
		};
	}

	#within({ x, y }: Point): Point {
		return {
			x: clamp(x, this.maxScrollX, 0),
			y: clamp(y, this.maxScrollY, 0),
		};
	}

	#put({ x, y }: Point): void {
		if (this.#settings.axis === "x") this.#wrapper.scrollLeft = -x;
		else this.#wrapper.scrollTop = -y;
		this.#last = this.#position;
	}

	/** The browser would pull what is moved here to its stops. */
	#hold(): void {
		this.#stop();
		this.#wrapper.style.scrollSnapType = "none";
	}

	#finish(): void {
		this.#stop();
		this.#target = undefined;
		this.#wrapper.style.scrollSnapType = "";
		this.emit("scrollEnd");
	}

	#endMovement(): void {
		if (this.#target) this.#finish();
	}

	#onScroll = (): void => {
		if (this.#isAway) return;
		const { x, y } = this.#last;
		const isKnown = Math.abs(this.x - x) < 1 && Math.abs(this.y - y) < 1;
		if (isKnown && !this.#isUsers) return;
		this.#last = this.#position;
		this.#awaitPause();
		if (this.#isUsers) return;
		this.#endMovement();
		this.#isUsers = true;
		this.emit("scrollStart");
	};

	#onScrollEnd = (): void => {
		if (!this.#isUsers) return;
		this.#isUsers = false;
		this.emit("scrollEnd");
	};

	#awaitPause(): void {
		if (hasScrollEnd) return;
		clearTimeout(this.#pause);
		this.#pause = setTimeout(this.#onScrollEnd, PAUSE);
	}
}
