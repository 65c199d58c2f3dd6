import type { FormControl } from "./form-control";

/** By how many pixels a press may slip. */
const STEADY = 8;

/**
 * What people type takes the place of a number that is there, and isn't added to it, however they have come
 * into the field. The next press in it puts the caret.
 */
export class NumberSelection {
	readonly #control: FormControl;
	/** The number is selected, and nothing has been typed yet. */
	#isWhole = false;
	/** Where a press has begun that brings people into the field. */
	#entry: number | undefined;
	#isByFinger = false;
	/** It was left for another window or tab: whoever comes back goes on where he was. */
	#isAway = false;

	constructor(control: FormControl) {
		this.#control = control;
		control.addEventListener("pointerdown", (event) => this.#press(event));
		control.addEventListener("mousedown", () => this.#letGo());
		control.addEventListener("click", (event) => this.#release(event));
		// A finger that moves the page has entered nothing.
		control.addEventListener("pointercancel", () => {
			this.#entry = undefined;
		});
		// "Paste" of the mouse's menu is typing, too.
		control.addEventListener("contextmenu", () => {
			if (this.#entry !== undefined) this.select();
			this.#entry = undefined;
		});
		// Firefox takes the point for the end of a word.
		control.addEventListener("dblclick", () => this.select());
		control.addEventListener("focusin", () => {
			if (this.#entry === undefined && !this.#isAway) this.select();
		});
		control.addEventListener("focusout", () => {
			this.#entry = undefined;
			this.#isAway = !document.hasFocus();
			if (!this.#isAway) this.#isWhole = false;
		});
		control.addEventListener("input", () => {
			this.#isWhole = false;
		});
	}

	/** Selects a number that has come after the press: the caret would stand behind it. */
	renew(): void {
		if (this.#isWhole) this.#control.input?.select();
	}

	select(): void {
		const { input, type } = this.#control;
		if (type !== "number" || !input) return;
		input.select();
		this.#isWhole = true;
	}

	#press({ clientX, pointerType }: PointerEvent): void {
		const isBack = this.#isAway && this.#isWhole;
		const isInside = !isBack && this.#control.input?.matches(":focus");
		this.#isAway = false;
		this.#entry = isInside ? undefined : clientX;
		this.#isByFinger = pointerType === "touch";
		if (isInside) this.#isWhole = false;
	}

	/**
	 * Browsers take a press on what is selected for a wish to drag it, or by finger to copy it: they put the caret
	 * after the press, or not at all.
	 */
	#letGo(): void {
		const { input, type } = this.#control;
		if (type !== "number" || !input?.matches(":focus")) return;
		if (this.#isByFinger || this.#entry !== undefined)
			getSelection()?.modify("move", "forward", "character");
	}

	/** Only at the end of the press: Safari puts the caret into what is selected during it. */
	#release({ clientX }: MouseEvent): void {
		if (this.#entry === undefined) return;
		// A hand that isn't steady marks a digit, too.
		const isDragged = Math.abs(clientX - this.#entry) > STEADY;
		this.#entry = undefined;
		if (!isDragged || !String(getSelection())) this.select();
	}
}
