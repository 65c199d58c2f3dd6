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
import { isBeside, numberIn, withPoint } from "./amounts";
import template from "./template";

type Field = HTMLInputElement | HTMLTextAreaElement;

/** By how many pixels a press may slip. */
const STEADY = 8;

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
	/** Whether the number's point was typed as a comma, and may yet turn out to part thousands. */
	#hasComma = false;
	/** The number behind which one more comma was typed. The field has room for it once a digit follows. */
	#parted = "";
	/** We write what was typed, in another form. Safari tells of that, too. */
	#isWriting = false;
	/** What was typed since the last digit. */
	#signs = "";
	/** The number is selected, and what is typed takes its place. */
	#isWhole = false;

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
		this.#hasComma = false;
		// The caret would stand behind a number that came after the press.
		if (this.#isWhole) field.select();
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
			this.#isWhole = false;
			if (this.type === "number") this.#readCommas(this.input);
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
		this.addEventListener("beforeinput", (event) => this.#beforeInput(event));
		this.addEventListener("compositionend", ({ data }) => this.#accept(data));
		this.#selectNumber();
	}

	/**
	 * What people type takes the place of a number that is there, and isn't added to it, however they have come
	 * into the field. The next press in it puts the caret.
	 */
	#selectNumber() {
		/** Where a press has begun that brings people into the field. */
		let entry: number | undefined;
		let isByFinger = false;
		let isAway = false;
		const select = () => {
			if (this.type !== "number" || !this.input) return;
			this.input.select();
			this.#isWhole = true;
		};
		this.addEventListener("pointerdown", ({ clientX, pointerType }) => {
			const isInside = this.input?.matches(":focus");
			entry = isInside ? undefined : clientX;
			isByFinger = pointerType === "touch";
			if (isInside) this.#isWhole = false;
		});
		// A finger that moves the page has entered nothing.
		this.addEventListener("pointercancel", () => {
			entry = undefined;
		});
		// Browsers take a tap on what is selected for a wish to copy it.
		this.addEventListener("mousedown", () => {
			if (!isByFinger || entry !== undefined || this.type !== "number") return;
			getSelection()?.modify("move", "forward", "character");
		});
		this.addEventListener("focusout", () => {
			entry = undefined;
			// Whoever comes back from another window or tab goes on typing.
			isAway = !document.hasFocus();
		});
		this.addEventListener("focusin", () => {
			if (entry === undefined && !isAway) select();
		});
		// Only now: Safari puts the caret into what is selected during the press.
		this.addEventListener("click", ({ clientX }) => {
			if (entry === undefined) return;
			// A hand that isn't steady marks a digit, too.
			const isDragged = Math.abs(clientX - entry) > STEADY;
			entry = undefined;
			if (!isDragged || !String(getSelection())) select();
		});
		// Firefox takes the point for the end of a word.
		this.addEventListener("dblclick", select);
		// "Paste" of the mouse's menu is typing, too.
		this.addEventListener("contextmenu", () => {
			if (entry !== undefined) select();
			entry = undefined;
		});
	}

	/**
	 * Most browsers leave a comma out of a number, which makes 2050 of "20,50". Typing a point in its place
	 * is understood in every language. Firefox keeps whatever is typed, and then says that the field is empty.
	 */
	#beforeInput(event: InputEvent) {
		if (this.type !== "number") return;
		// What an input method composes can't be kept out of the field.
		if (event.isComposing || !event.cancelable || this.#isWriting) return;
		const typed = event.data ?? event.dataTransfer?.getData("text") ?? "";
		this.#signs = /^[^\s\d]$/.test(typed) ? this.#signs + typed : "";
		const text = isBeside(this.#signs) ? "" : numberIn(typed);
		if (typed && !text) {
			event.preventDefault();
			return;
		}
		const hasMark = /[.,]/.test(text);
		if (text === typed && !hasMark) return;
		const number = this.input?.value ?? "";
		if (text === "," && number.includes(".") && !String(getSelection())) {
			event.preventDefault();
			this.#parted = number;
			return;
		}
		if (hasMark) this.#hasComma = !text.includes(".");
		if (text === typed && !text.includes(",")) return;
		event.preventDefault();
		// The only way to write where the caret is: number fields don't tell their selection.
		this.#isWriting = true;
		document.execCommand("insertText", false, withPoint(text));
		this.#isWriting = false;
	}

	/** Reads what was composed as if it had been typed: browsers have left out its commas. */
	#accept(composed: string) {
		const { input } = this;
		if (this.type !== "number" || !input) return;
		const left = composed.replace(/[^\d.-]/g, "");
		const number = withPoint(numberIn(composed));
		if (left === number) return;
		input.value = input.value.replace(left, number);
		input.dispatchEvent(new InputEvent("input", { bubbles: true }));
	}

	/** With each digit it may show that a typed comma parts thousands. */
	#readCommas(field: Field) {
		const { value } = field;
		const { length } = this.#parted;
		const isParted = length > 0 && value.startsWith(this.#parted);
		this.#parted = "";
		let typed = this.#hasComma ? value.replace(".", ",") : value;
		if (isParted && value.length > length)
			typed = `${typed.slice(0, length)},${typed.slice(length)}`;
		const number = typed.includes(",") ? withPoint(typed) : value;
		if (number !== value) field.value = number;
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
		this.#isTyping = !isTooHigh;
		this.#raw = isTooHigh ? max : text;
		if (isTooHigh) this.#show(this.input);
		const parent = host(this);
		if (parent instanceof ComponentElement) parent.render();
		if (this.infinite !== undefined) this.render();
		this.emit("valueChanged", { value: this.value });
	}

	onBlur() {
		this.#isTyping = false;
		this.#isWhole = false;
		this.#parted = "";
		this.#signs = "";
		this.#hasComma = false;
		this.emit("blur", { value: this.value });
	}
}

export default factory(FormControl);

declare global {
	interface HTMLElementTagNameMap {
		"kv-form-control": FormControl;
	}
}
