import { Attribute, Component, factory, Template } from "../../lib/component";
import { Looks } from "../../look/looks";
import { serverNow } from "../../services/network/server-time";
import { type Translate, Translation } from "../../services/texts/translation";
import template from "./template";

const SECOND = 1000;
const MINUTE = 60 * SECOND;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

export interface Figures {
	/** In milliseconds. */
	remaining?: number;
	days?: number | string;
	hours?: number | string;
	minutes?: number | string;
	seconds?: number | string;
}

/** Numbers below 10 with a leading zero. */
export const padded = (value: number): number | string =>
	value < 10 ? `0${value}` : value;

/** What is left until an instant in whole days, hours, minutes and seconds; nothing when it is over. */
export function countify(time: number): Figures {
	const remaining = time - serverNow();
	if (remaining <= 0) return {};
	const whole = (unit: number) => Math.floor(remaining / unit);
	return {
		remaining,
		days: padded(whole(DAY)),
		hours: padded(whole(HOUR) % 24),
		minutes: padded(whole(MINUTE) % 60),
		seconds: padded(whole(SECOND) % 60),
	};
}

/** All count-downs of the page tick together. */
const running = new Set<CountDown>();
let ticking: ReturnType<typeof setInterval>;

function tick(): void {
	for (const countDown of running) countDown.count();
}

/**
 * The time left until an instant in days, hours, minutes and seconds.
 *
 * The attribute `minimal` leaves out the labels and the days. Custom properties:
 * `--countdown-unit-background`, `--countdown-unit-color`, `--countdown-unit-size`,
 * `--countdown-unit-padding`, `--countdown-label-color`, `--countdown-colon-display`.
 *
 * @attr {String} time the instant in milliseconds since the epoch
 */
@Component("kv")
@Template(template)
@Translation("count_down")
@Attribute("time", String)
export class CountDown extends Looks(["minimal"]) {
	declare time: string | undefined;
	declare t: Translate;

	countdown?: Figures;

	override attached() {
		this.role ??= "timer";
		if (running.size === 0) ticking = setInterval(tick, SECOND);
		running.add(this);
		this.count();
	}

	override detached() {
		running.delete(this);
		if (running.size === 0) clearInterval(ticking);
	}

	count() {
		this.countdown = countify(Number(this.time));
		this.render();
	}
}

export default factory(CountDown);

declare global {
	interface HTMLElementTagNameMap {
		"kv-count-down": CountDown;
	}
}
