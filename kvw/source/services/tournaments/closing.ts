import type { ComponentElement } from "../../lib/component/element";
import type { Tournament } from "../../models/tournament";
import { nextLook } from "../network/server-time";

interface Entrance extends ComponentElement {
	tournament: Tournament | undefined;
}

/** Draws an element when its tournament closes: the first match may begin while somebody picks. */
export class Closing {
	#timer?: ReturnType<typeof setTimeout>;

	constructor(readonly element: Entrance) {}

	watch(): void {
		this.end();
		const { tournament } = this.element;
		const start = Number(tournament?.registrationTime);
		if (tournament?.isClosed || Number.isNaN(start)) return;
		this.#timer = setTimeout(() => {
			this.watch();
			this.element.render();
		}, nextLook(start));
	}

	end(): void {
		clearTimeout(this.#timer);
	}
}
