import { focusedElement } from "../../kvw/source/services/overlays/focus";

/** What an entry of the history remembers; the entry of a page remembers nothing. */
interface State {
	/** How many layers lie above the page. */
	layers?: number;
	/** Its address names the topmost one, a dialog. */
	isDialog?: boolean;
	/** It shows the same as the entry before it: that of a layer when the page was left, say. Back leads past both. */
	isSecond?: boolean;
}

export const SECOND: State = { isSecond: true };

const state = (): State => history.state ?? {};

/** As the browser does it for what gets the focus. */
function bringIntoSight(element: HTMLElement | null): void {
	if (!element || element === document.body) return;
	const { bottom, top } = element.getBoundingClientRect();
	if (top < 0 || bottom > innerHeight)
		element.scrollIntoView({ behavior: "instant", block: "center" });
}

/**
 * What lies above the page: dialogs, menus. Each has an entry of the history, so that Back closes it
 * and leaves the page alone.
 */
export class HistoryLayers {
	/** What closes them, the newest last. Dialogs that have an address are not among them. */
	readonly #open: (() => void)[] = [];
	/** While the browser goes back for us, what waits until it has done so. */
	#waiting?: (() => void)[] | undefined;
	#place: ScrollToOptions = {};
	#focused: HTMLElement | null = null;
	#isStarted = false;
	/** The address of the present entry, if that is a second one. */
	#second: string | undefined;

	get #depth(): number {
		return state().layers ?? 0;
	}

	/** The state of the next entry. */
	next(isDialog: boolean): State | null {
		return isDialog ? { layers: this.#open.length, isDialog } : null;
	}

	/** Whether the present entry is that of a layer, and not of an address. */
	get isPresent(): boolean {
		return this.#depth > 0 && !this.isDialog;
	}

	/** Whether it is that of a layer which has just closed. */
	get isSpent(): boolean {
		return this.isPresent && this.#depth > this.#open.length;
	}

	/** Whether the entry before this one is that of the same page, without its dialog. */
	get isDialog(): boolean {
		return Boolean(state().isDialog);
	}

	/** Opens a layer. Whoever closes it, other than Back, calls the result. */
	open(close: () => void): () => void {
		this.#open.push(close);
		this.#settle();
		return () => {
			const index = this.#open.indexOf(close);
			if (index < 0) return;
			this.#open.splice(index, 1);
			this.settle();
		};
	}

	/** Whether something has to wait: a step back would lead away from wherever it goes. */
	holds(callback: () => void): boolean {
		this.#waiting?.push(callback);
		return this.#waiting !== undefined;
	}

	/** Goes back, and calls back when the browser has arrived. */
	back(steps: number, ...callbacks: (() => void)[]): void {
		this.#waiting = callbacks;
		this.#place = { left: scrollX, top: scrollY };
		this.#focused = focusedElement();
		history.go(-steps);
	}

	/** Takes the layers' entries away, whether they are closed or not, and calls back. */
	leave(callback: () => void): void {
		this.back(this.#depth, callback);
	}

	#note(): void {
		this.#second = state().isSecond ? location.href : undefined;
	}

	/** Whether the browser has just come from the second entry of a page to the first. */
	get isFirst(): boolean {
		const { isSecond, layers } = state();
		return !isSecond && !layers && this.#second === location.href;
	}

	/**
	 * The browser has come to another entry. Gives what has waited for that, if it went there for us;
	 * otherwise the user did, and what no longer lies above the page closes.
	 */
	arrive(): (() => void)[] {
		const waiting = this.#waiting;
		this.#waiting = undefined;
		this.#note();
		if (!waiting)
			for (const close of this.#open.splice(this.#depth).reverse()) close();
		else if (!waiting.length) this.stay();
		return waiting ?? [];
	}

	/**
	 * Keeps the page where it was before the browser went back for us: that scrolls to where the visitor
	 * was when the layer opened. Whoever has been led elsewhere since, as to the reason for a refusal, stays
	 * there.
	 */
	stay(): void {
		const [place, before] = [this.#place, this.#focused];
		requestAnimationFrame(() => {
			scrollTo({ ...place, behavior: "instant" });
			const focused = focusedElement();
			// In a layer that has opened meanwhile it is in sight.
			if (focused !== before && !this.#open.length) bringIntoSight(focused);
		});
	}

	/**
	 * Who comes back from another site to a page that he left from a dialog finds it closed. Its entry
	 * stays: going back from it would put another step before the way forward, and turn round there.
	 */
	start(): void {
		this.#isStarted = true;
		const isLeft = this.#depth > this.#open.length && !this.isDialog;
		if (isLeft && !this.#waiting) history.replaceState(SECOND, "");
		this.#note();
		this.#settle();
	}

	stop(): void {
		this.#isStarted = false;
		this.#waiting = undefined;
	}

	/** Soon gives the history as many entries as there are layers; most that close make room for others. */
	settle(): void {
		this.#note();
		queueMicrotask(() => this.#settle());
	}

	#settle(): void {
		if (!this.#isStarted || this.#waiting) return;
		const surplus = this.#depth - this.#open.length;
		if (surplus > 0 && !this.isDialog) this.back(surplus);
		for (let layers = this.#depth; layers < this.#open.length; )
			history.pushState({ layers: ++layers }, "");
		this.#note();
	}
}
