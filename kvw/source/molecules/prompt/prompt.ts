import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { isForWord } from "../../lib/keyboard";
import type { Hook } from "../../lib/template";
import { Tournament } from "../../models/tournament";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/button/button";
import "../../atoms/form-control/form-control";
import "../../atoms/icons/icons";
import template from "./template";

/** Questions that are answered by a button alone. */
const CHOICES = ["yesno", "ok", "custom"];
const LEVELS = ["info", "warning", "danger"];

/** Before that nobody has read what a payment is for: a second Enter was meant for what has asked. */
const UNREAD = 400;

/**
 * The body of a question dialog. Screens ask with the `prompt` service. While it is in the page,
 * Enter anywhere submits it and Escape cancels it.
 *
 * @attr {String} question shown as markup
 * @attr {String} title a heading above the question
 * @attr {String} type "yesno", "ok", "custom", or the type of the field that takes the answer
 * @attr {String} level "info", "warning" or "danger" choose the icon; "danger" is for what loses
 *     something, and colours the consent, too
 * @attr {String} icon another icon
 * @attr {String} image the address of a picture in place of the icon
 * @attr {String} className "user-profile" makes the box smaller
 * @attr {String} submitBtnName the button's text in a "custom" question
 * @attr {String} cancelBtnName the other button's text there, and beside a field
 * @attr {String} skipBtnName makes the button beside a field send an empty answer, with this text
 * @attr {Number} min the least length of a typed answer
 * @attr {Number} max the greatest length of a typed answer
 * @attr {Tournament} tournament what a buy-in is paid for, for analytics
 * @attr {String} context what is confirmed, for analytics; "confirm" is a payment
 * @fires submit {answer}: the trimmed text, or true where nothing is typed
 * @fires cancel
 */
@Component("kv")
@Template(template)
@Translation("prompt")
@Attribute("question", String)
@Attribute("title", String)
@Attribute("type", String)
@Attribute("level", String)
@Attribute("icon", String)
@Attribute("image", String)
@Attribute("className", String)
@Attribute("submitBtnName", String)
@Attribute("cancelBtnName", String)
@Attribute("skipBtnName", String)
@Attribute("min", Number)
@Attribute("max", Number)
@Attribute("tournament", Tournament)
@Attribute("context", String)
export class Prompt extends ComponentElement {
	declare t: Translate;
	declare question: string | undefined;
	declare title: string;
	declare type: string | undefined;
	declare level: string | undefined;
	declare icon: string | undefined;
	declare image: string | undefined;
	declare className: string;
	declare submitBtnName: string | undefined;
	declare cancelBtnName: string | undefined;
	declare skipBtnName: string | undefined;
	declare min: number | undefined;
	declare max: number | undefined;
	declare tournament: Tournament | undefined;
	declare context: string | undefined;
	declare fires: { submit: { answer: string | true }; cancel: null };

	/** What stands in the field: what was typed so far, unless it begins with something. */
	answer = "";

	/** From when on Enter answers a question. */
	#readAt = 0;

	readonly focused: Hook<HTMLElement> = {
		hook: (field) => this.render(() => field.querySelector("input")?.focus()),
	};

	get hasField(): boolean {
		return !CHOICES.includes(this.type ?? "");
	}

	get defaultIcon(): string {
		const { icon, level = "" } = this;
		return icon || `ui--${LEVELS.includes(level) ? level : "info"}`;
	}

	get submitButtonName(): string {
		return this.submitBtnName || "Submit";
	}

	get cancelButtonName(): string {
		return this.cancelBtnName || "Cancel";
	}

	get canSubmit(): boolean {
		const { length } = this.answer.trim();
		const { min = 0, max = 0 } = this;
		if (!this.hasField || (!min && !max)) return true;
		return length > 0 && length >= min && (!max || length <= max);
	}

	override attached() {
		if (this.context === "confirm") this.#readAt = performance.now() + UNREAD;
		const onKey = (event: KeyboardEvent) => this.onKey(event);
		// Ahead of the dialog, which Escape closes without an answer.
		const onEscape = (event: KeyboardEvent) => {
			if (event.key === "Escape") this.onKey(event);
		};
		this.listen(window, "keydown", onKey).listen(window, "keydown", onEscape, {
			capture: true,
		});
	}

	onKey(event: KeyboardEvent) {
		// A button that has the focus answers Enter itself; a dialog above this one takes all keys.
		if (event.defaultPrevented || this.closest("[inert]")) return;
		if (isForWord(event)) return;
		// One that was answered is still there for a moment.
		if (this.closest("kv-modal")?.isOpen === false) return;
		if (event.key !== "Enter" && event.key !== "Escape") return;
		const target = event.composedPath()[0] as Element;
		if (event.key === "Enter" && target.matches?.("a, button")) return;
		event.stopPropagation();
		if (event.key === "Escape") {
			this.cancel();
			return;
		}
		// Otherwise the form around the field would submit a second time.
		event.preventDefault();
		const isRead = performance.now() >= this.#readAt;
		if (isRead && !event.repeat) this.submit();
	}

	submit() {
		if (!this.canSubmit) return;
		this.emit("submit", { answer: this.hasField ? this.answer.trim() : true });
	}

	skip() {
		this.emit("submit", { answer: "" });
	}

	/** A notice has no refusal. */
	cancel() {
		if (this.type === "ok") this.submit();
		else this.emit("cancel");
	}
}

export default factory(Prompt);

declare global {
	interface HTMLElementTagNameMap {
		"kv-prompt": Prompt;
	}
}
