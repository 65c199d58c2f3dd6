import { isBeside, numberIn, withPoint } from "./amounts";
import type { FormControl } from "./form-control";

/**
 * Reads amounts as people write them. Most browsers leave a comma out of a number, which makes 2050 of "20,50":
 * a point in its place is understood in every language. Firefox keeps whatever is typed, and then says that the
 * field is empty.
 */
export class NumberTyping {
	readonly #control: FormControl;
	/** Whether the number's point was typed as a comma, and may yet turn out to part thousands. */
	#hasComma = false;
	/** The number behind which one more comma was typed. The field has room for it once a digit follows. */
	#parted = "";
	/** We write what was typed, in another form. Safari tells of that, too. */
	#isWriting = false;
	/** What was typed since the last digit. */
	#signs = "";

	constructor(control: FormControl) {
		this.#control = control;
		control.addEventListener("beforeinput", (event) => this.#before(event));
		control.addEventListener("compositionend", ({ data }) =>
			this.#accept(data),
		);
	}

	/** To be called with every input: each digit may show that a typed comma parts thousands. */
	read(field: HTMLInputElement | HTMLTextAreaElement): void {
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

	/** Another number stands in the field. */
	forgetComma(): void {
		this.#hasComma = false;
	}

	/** The field is left. */
	end(): void {
		this.#parted = "";
		this.#signs = "";
		this.#hasComma = false;
	}

	#before(event: InputEvent): void {
		if (this.#control.type !== "number") return;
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
		const number = this.#control.input?.value ?? "";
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
	#accept(composed: string): void {
		const { input, type } = this.#control;
		if (type !== "number" || !input) return;
		const left = composed.replace(/[^\d.-]/g, "");
		const number = withPoint(numberIn(composed));
		if (left === number) return;
		input.value = input.value.replace(left, number);
		input.dispatchEvent(new InputEvent("input", { bubbles: true }));
	}
}
