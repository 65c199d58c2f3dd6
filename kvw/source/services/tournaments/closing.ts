import type { ComponentElement } from "../../lib/component/element";
import { clamp } from "../../lib/util";
import type { Tournament } from "../../models/tournament";
import { serverNow } from "../network/server-time";

const SECOND = 1000;
const HOUR = 3600 * SECOND;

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
		const left = Number(tournament?.registrationTime) - serverNow();
		if (tournament?.isClosed || Number.isNaN(left)) return;
		this.#timer = setTimeout(
			() => {
				this.watch();
				this.element.render();
			},
			clamp(left, SECOND, HOUR),
		);
	}

	end(): void {
		clearTimeout(this.#timer);
	}
}
