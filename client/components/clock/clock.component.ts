import {
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { $ } from "../../../kvw/source/lib/template";
import http from "../../../kvw/source/services/http";

const SECOND = 1000;

/** A time of the server; one without a zone is in UTC. */
const read = (time: string): number =>
	Date.parse(/(Z|[+-]\d\d:?\d\d)$/i.test(time) ? time : `${time}Z`);

/** The time of day by the server's clock. */
@Component("qlo")
@Template<Clock>((clock) => [$("span", {}, [clock.time])])
export class Clock extends ComponentElement {
	/** Milliseconds by which the server is ahead of this device; unknown until it has answered. */
	offset?: number;

	#ticker?: ReturnType<typeof setInterval>;

	get time(): string {
		return this.dates(Date.now() + (this.offset ?? 0)).format("LTS");
	}

	override attached() {
		this.#ticker = setInterval(() => this.render(), SECOND);
		// Without an answer the device's own time must do.
		this.#measure().catch(() => {});
	}

	override detached() {
		clearInterval(this.#ticker);
	}

	async #measure(): Promise<void> {
		const { time } = await http.get<{ time: string }>("/ping");
		const offset = read(time) - Date.now();
		if (!Number.isNaN(offset)) this.offset = offset;
		this.render();
	}
}

export default factory(Clock);

declare global {
	interface HTMLElementTagNameMap {
		"qlo-clock": Clock;
	}
}
