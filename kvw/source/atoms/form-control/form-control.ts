import {
	Attribute,
	Attributes,
	Component,
	ComponentElement,
	factory,
	Template,
	type Varying,
} from "../../lib/component";
import type { Hook } from "../../lib/template";
import { host } from "../../lib/util";
import "../icons/icons";
import { isInserted } from "./amounts";
import { NumberSelection } from "./number-selection";
import { NumberTyping } from "./number-typing";
import template from "./template";

type Field = HTMLInputElement | HTMLTextAreaElement;

/**
 * A text field of one line or several. The native field is an ordinary child of the element, so
 * forms, labels and suggestion lists of the page work with it, and its own events bubble.
 *
 * The class `ignore-disabled-styles` draws a disabled field like an enabled one; the attribute
 * `icon_holder` leaves room for an icon of the host. Colours and sizes follow the custom properties
 * that begin with `--form-control-`.
 *
 * @attr {String} type that of the native field, or "textarea"
 * @attr {Number} max a higher number becomes this one at once; 0 is no limit
 * @attr {Number} infinite the value that means "no limit" and shows as an infinity sign
 * @attr {String} icon a short text before the value, such as a currency
 * @attr {String} ui-style "success" or "danger"
 * @attr {String} error marks the field as wrong, like the style "danger"
 * @attr {String} aria-describedby the id of what is wrong with the value, or of a hint. Like "aria-label" it
 *   becomes the native field's
 * @attr {Boolean} resizable lets the user resize a field of several lines
 * @attr {String} render-hash a change draws the field again
 * @fires valueChanged {value} on every input
 * @fires blur {value}
 * @fires formcontrol:focus {formControlElement} from fields of one line, like `formcontrol:focusout`
 */
@Component("kv", { encapsulation: "none" })
@Template(template)
@Attribute("name", String)
@Attribute("type", String)
@Attribute("placeholder", String)
@Attribute("step", Number)
@Attribute("min", Number)
@Attribute("max", Number)
@Attribute("maxlength", Number)
@Attribute("list", String)
@Attribute("infinite", Number)
@Attribute("disabled", Boolean)
@Attribute("autofocus", Boolean)
@Attribute("required", Boolean)
@Attribute("pattern", String)
@Attribute("render-hash", String)
@Attribute("resizable", Boolean)
@Attribute("icon", String)
@Attribute("ui-style", String)
@Attribute("error", Boolean)
@Attribute("aria-describedby", String)
@Attribute("autocomplete", String)
@Attributes("icon_holder")
export class FormControl extends ComponentElement {
	declare name: string | undefined;
	declare type: string | undefined;
	declare placeholder: string | undefined;
	declare step: number | undefined;
	declare min: number | undefined;
	declare max: number | undefined;
	declare maxlength: number | undefined;
	declare list: string | undefined;
	declare infinite: number | undefined;
	declare disabled: boolean;
	declare autofocus: boolean;
	declare required: boolean;
	declare pattern: string | undefined;
	declare renderHash: string | undefined;
	declare resizable: boolean;
	declare icon: string | undefined;
	declare uiStyle: string | undefined;
	declare error: boolean;
	declare ariaDescribedby: string | undefined;
	declare autocomplete: string | undefined;
	declare icon_holder: string | undefined;
	declare fires: {
		valueChanged: { value: Varying };
		blur: { value: Varying };
		"formcontrol:focus": { formControlElement: FormControl };
		"formcontrol:focusout": { formControlElement: FormControl };
	};

	#raw: unknown;
	/** Whether the field's text is the user's, who may not be done with it: "1.0" on the way to "1.05". */
	#isTyping = false;
	readonly #selection = new NumberSelection(this);
	readonly #typing = new NumberTyping(this);

	/** The native field. */
	get input(): Field | null {
		return this.querySelector<Field>("input, textarea");
	}

	/** A number, a day as "YYYY-MM-DD" or a text, by the field's type. */
	get value(): string | number {
		return this.#read(this.#raw);
	}

	set value(value: unknown) {
		// Hosts that show no 0 say "nothing" of the "00" on the way from "100" to "200".
		const isNoZero = value === undefined && this.type === "number";
		// A number field has no text for the minus with which somebody begins.
		const isSame = value === this.#raw;
		const isCleared = (value ?? "") === "" && !isNoZero && !isSame;
		const isTyped = this.#isTyping && Object.is(this.#read(value), this.value);
		if (isCleared || !isTyped) {
			this.#raw = value;
			this.#show(this.input);
		}
		this.render();
	}

	#read(raw: unknown): string | number {
		const text = raw ?? "";
		if (this.type === "number") return Number(text);
		if (this.type !== "date") return text as string | number;
		const day = this.dates(text as string);
		return text !== "" && day.isValid() ? day.format("YYYY-MM-DD") : "";
	}

	/** Writes the value into the field, unless it stands there. */
	#show(field: Field | null) {
		const text = this.#raw === undefined ? "" : String(this.value);
		if (!field || field.value === text) return;
		field.value = text;
		this.#typing.forgetComma();
		this.#selection.renew();
	}

	/** For a new field. Later values are written when they are set, never by a render. */
	readonly startingValue: Hook<Field> = {
		hook: (field) => this.#show(field),
	};

	/** Sets the value from a listener or another element; screens clear a field with it. */
	valueChange(value: unknown): false {
		this.value = value;
		return false;
	}

	get isInfinite(): boolean {
		return this.infinite !== undefined && Number(this.value) === this.infinite;
	}

	override created() {
		this.addEventListener("input", (event) => {
			if (!this.input || event.target !== this.input) return;
			if (this.type === "number") this.#typing.read(this.input);
			this.onInput(this.input.value);
			// Other browsers tell of a chosen suggestion at once, Firefox only when the field is left.
			const { inputType } = event as InputEvent;
			if (this.list && inputType === "insertReplacementText")
				this.input.dispatchEvent(new Event("change", { bubbles: true }));
		});
		// Some password managers tell of what they fill in by this alone.
		this.addEventListener("change", ({ target }) => {
			if (this.input && target === this.input) this.onInput(this.input.value);
		});
	}

	override attached() {
		if (!this.autofocus) return;
		this.render(() => {
			// On a slow page somebody may have begun with another field.
			const form = this.closest("form");
			if (!form?.querySelector(":focus")) this.input?.focus();
		});
	}

	onInput(text: string) {
		if (text === String(this.#raw ?? "")) return;
		const { max } = this;
		const isTooHigh = this.type === "number" && max && Number(text) > max;
		const isEdited = isInserted(String(this.#raw ?? ""), text);
		this.#isTyping = !isTooHigh;
		this.#raw = isTooHigh ? max : text;
		if (isTooHigh) this.#show(this.input);
		// The caret is behind the highest number now, where nobody goes on with his own.
		if (isTooHigh && isEdited) this.#selection.select();
		const parent = host(this);
		if (parent instanceof ComponentElement) parent.render();
		if (this.infinite !== undefined) this.render();
		this.emit("valueChanged", { value: this.value });
	}

	onBlur() {
		this.#isTyping = false;
		this.#typing.end();
		this.emit("blur", { value: this.value });
	}
}

export default factory(FormControl);

declare global {
	interface HTMLElementTagNameMap {
		"kv-form-control": FormControl;
	}
}
