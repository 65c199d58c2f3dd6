import type { ComponentElement } from "../../lib/component";
import type { Odds } from "../../models/odds";

/** So long people see that a price has moved. */
const NEWS = 10_000;

interface Shown {
	price: number;
	move?: "up" | "down" | undefined;
}

/** Remembers the prices that an element shows, and for a while how they have moved. */
export class PriceMoves {
	readonly #shown = new WeakMap<Odds, Shown>();

	constructor(readonly element: ComponentElement) {}

	/** Asked at every drawing. */
	of(odds: Odds): Shown["move"] {
		const price = odds.odds;
		const before = this.#shown.get(odds);
		if (before?.price === price) return before.move;
		const shown: Shown = { price };
		this.#shown.set(odds, shown);
		if (!before) return undefined;
		shown.move = price > before.price ? "up" : "down";
		setTimeout(() => {
			shown.move = undefined;
			this.element.render();
		}, NEWS);
		return shown.move;
	}
}
