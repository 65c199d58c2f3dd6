import "cally";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { type Translate, Translation } from "../../services/texts/translation";
import "../icons/icons";
import template from "./template";

/**
 * A field for a day, chosen from a month calendar that opens below it. The calendar closes with the
 * choice, by its icon and by Escape; clicks elsewhere leave it open.
 *
 * Custom properties: `--calendar-text`, `--calendar-background`, `--calendar-border-color`,
 * `--calendar-selected`, `--calendar-hover-background`.
 *
 * @attr {Boolean} primary
 * @attr {String} placeholder
 * @fires dateChanged {value}: the start of the chosen day in milliseconds
 */
@Component("kv")
@Template(template)
@Translation("datepicker")
@Attribute("primary", Boolean)
@Attribute("placeholder", String)
@Attribute("name", String)
export class Calendar extends ComponentElement {
	declare t: Translate;
	declare primary: boolean;
	declare placeholder: string | undefined;
	declare name: string | undefined;
	declare fires: { dateChanged: { value: number } };

	#value: number | undefined;
	open = false;
	opensLeftwards = false;

	/** The start of the chosen day, in milliseconds. */
	get value(): number | undefined {
		return this.#value;
	}
	set value(value: number | undefined) {
		this.#value = value;
		this.render();
	}

	/** The chosen day as "YYYY-MM-DD". */
	get formattedDate(): string {
		return this.value === undefined
			? ""
			: this.dates(this.value).format("YYYY-MM-DD");
	}

	get picker(): HTMLElementTagNameMap["calendar-date"] | null | undefined {
		return this.shadowRoot?.querySelector("calendar-date");
	}

	override created() {
		this.addEventListener("keydown", (event) => {
			if (event.key !== "Escape" || !this.open) return;
			event.preventDefault();
			this.toggle();
		});
	}

	override focus(options?: FocusOptions) {
		this.shadowRoot?.querySelector("button")?.focus(options);
	}

	toggle() {
		const { left, right } = this.getBoundingClientRect();
		this.opensLeftwards = left + right > innerWidth;
		this.open = !this.open;
		this.render(() => {
			(this.open ? this.picker : this)?.focus();
			if (this.open) this.picker?.scrollIntoView({ block: "nearest" });
		});
	}

	choose(day: string) {
		this.value = this.dates(day).valueOf();
		this.toggle();
		this.emit("dateChanged", { value: this.value });
	}

	reset() {
		this.value = undefined;
	}
}

export default factory(Calendar);

declare global {
	interface HTMLElementTagNameMap {
		"kv-calendar": Calendar;
	}
}
