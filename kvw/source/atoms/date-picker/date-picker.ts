import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { Changes } from "../../lib/frame";
import { type Translate, Translation } from "../../services/texts/translation";
import "../select/select";
import template from "./template";

const FIELDS = ["day", "month", "year", "hour", "minute"] as const;

/**
 * A date made from a select for each of its parts; good for days far from today, such as a birthday.
 *
 * Custom properties: `--date-picker-spacing`, `--min-width-select`.
 *
 * @attr {Boolean} datetime asks for the hour and the minute too
 * @attr {Number} day
 * @attr {Number} month 1 to 12
 * @attr {Number} year
 * @attr {Number} hour
 * @attr {Number} minute
 * @attr {String} date a date to show, such as "2027-04-18"
 * @fires valueChanged {value} for each part that changed, once the date is complete
 */
@Component("kv")
@Template(template)
@Translation("datepicker")
@Attribute("datetime", Boolean)
@Attribute("day", Number)
@Attribute("month", Number)
@Attribute("year", Number)
@Attribute("hour", Number)
@Attribute("minute", Number)
@Attribute("date", String)
export class DatePicker extends ComponentElement {
	declare t: Translate;
	declare datetime: boolean;
	declare day: number | undefined;
	declare month: number | undefined;
	declare year: number | undefined;
	declare hour: number | undefined;
	declare minute: number | undefined;
	declare date: string | undefined;
	declare fires: { valueChanged: { value: number } };

	/** The number of days in the chosen month; February has 29 until a year is chosen. */
	get days(): number {
		const { month, year = 2000 } = this;
		return month ? new Date(Date.UTC(year, month, 0)).getUTCDate() : 31;
	}

	/**
	 * In milliseconds: midnight UTC of the day, or with `datetime` the local time. It is no number while
	 * the date is incomplete or doesn't exist.
	 */
	get value(): number {
		const { day = Number.NaN, hour = 0, minute = 0, year = Number.NaN } = this;
		const month = (this.month ?? Number.NaN) - 1;
		if (day > this.days) return Number.NaN;
		return this.datetime
			? new Date(year, month, day, hour, minute).valueOf()
			: Date.UTC(year, month, day);
	}

	/** Takes texts too. */
	set value(value: unknown) {
		const date = this.#read(value);
		this.day = date?.date();
		this.month = date && date.month() + 1;
		this.year = date?.year();
		if (this.datetime && date) {
			this.hour = date.hour();
			this.minute = date.minute();
		}
		this.render();
	}

	#read(value: unknown) {
		if ((value ?? "") === "") return undefined;
		// A day that was read as midnight UTC may be another one in local time.
		const isDay = typeof value === "number" && !this.datetime;
		const date = this.dates(
			isDay ? new Date(value).toJSON()?.slice(0, 10) : (value as string),
		);
		return date.isValid() ? date : undefined;
	}

	override attached() {
		if (this.date) this.value = this.date;
	}

	override detached() {
		this.value = undefined;
		this.date = undefined;
	}

	override focus(options?: FocusOptions) {
		this.shadowRoot?.querySelector("kv-select")?.focus(options);
	}

	dateChange() {
		this.value = this.date;
	}

	override changed(changes: Changes) {
		if (!this.day || !this.month || !this.year) return;
		for (const field of FIELDS) {
			if (changes.has(field)) this.emit("valueChanged", { value: this.value });
		}
	}
}

export default factory(DatePicker);

declare global {
	interface HTMLElementTagNameMap {
		"kv-date-picker": DatePicker;
	}
}
