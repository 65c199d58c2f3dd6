import {
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { $ } from "../../../kvw/source/lib/template";
import {
	askServerTime,
	serverNow,
} from "../../../kvw/source/services/network/server-time";

const SECOND = 1000;

/** The time of day by the server's clock. */
@Component("qlo")
@Template<Clock>((clock) => [$("span", {}, [clock.time])])
export class Clock extends ComponentElement {
	get time(): string {
		return this.dates(serverNow()).format("LTS");
	}

	override attached() {
		const ticker = setInterval(() => this.render(), SECOND);
		this.whileAttached(() => clearInterval(ticker));
		// Without an answer the time that is known must do.
		askServerTime().then(
			() => this.render(),
			() => {},
		);
	}
}

export default factory(Clock);

declare global {
	interface HTMLElementTagNameMap {
		"qlo-clock": Clock;
	}
}
