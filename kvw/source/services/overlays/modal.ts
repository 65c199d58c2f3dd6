import "../../atoms/modal/modal";
import type { ComponentElement } from "../../lib/component";
import { type ElementValue, e } from "../../lib/e";
import "../../molecules/prompt/prompt";
import { ROUTER } from "../router";
import { escapeHtml } from "../texts/markup";

/**
 * A dialog, which can be awaited: it fulfils with what its content closes it with, and rejects with
 * an error, "closed" when the user dismissed it. Returned from an async function it turns into that
 * result.
 */
export interface Dialog extends ComponentElement, PromiseLike<unknown> {
	readonly isOpen: boolean;
	open(): this;
	close(data?: unknown): this;
	toggle(): this;
	catch(onRejected: (reason: unknown) => unknown): Promise<unknown>;
}

/** Properties of the dialog. */
export interface DialogOptions {
	header?: string;
	class?: string;
	/** A click beside the dialog doesn't close it. */
	keepOpen?: boolean;
	keepSize?: boolean;
	noAnimation?: boolean;
	/** The page behind may scroll. */
	skipBodyHack?: boolean;
	[property: string]: unknown;
}

/** For what stands in a dialog: ends it, with a result or the reason why there is none. */
export function closeDialog(content: Element, result?: unknown): void {
	const dialog = content.parentElement as Partial<Dialog> | null;
	dialog?.close?.(result);
}

type Content = string | Node | readonly (string | Node)[];

/**
 * Opens a dialog above the page. Content and options may come in either order, but only the second
 * argument can leave the page free to scroll. The content closes its dialog with `closeDialog`.
 */
export function modal(
	content: Content | DialogOptions,
	options?: Content | DialogOptions,
): Dialog {
	const dialog = e(
		"kv-modal",
		content as ElementValue,
		options as ElementValue,
	) as Dialog;
	const { skipBodyHack } = (options ?? {}) as DialogOptions;
	Object.assign(dialog, { skipBodyHack });
	dialog.addEventListener("opening:modal", () => {
		if (!dialog.parentNode) document.body.append(dialog);
	});
	dialog.addEventListener("closed:modal", () => {
		if (dialog.isOpen) return;
		dialog.remove();
		ROUTER.close(dialog);
	});
	dialog.open();
	// Not every caller waits for the dialog, and a dismissed one is no error.
	dialog.catch(() => {});
	return dialog;
}

ROUTER.openDialog = modal;

export interface PromptOptions {
	/** "yesno", "ok" or "custom" answer with true; any other is the type of a field to fill in. */
	type?: string;
	title?: string;
	/** "info", "warning" or "danger", which is for what loses something. */
	level?: string;
	icon?: string;
	image?: string;
	className?: string;
	submitBtnName?: string;
	cancelBtnName?: string;
	/** The text of a button that answers with nothing, beside a field that may stay empty. */
	skipBtnName?: string;
	/** What stands in the field at first. */
	answer?: string;
	min?: number;
	max?: number;
	tournament?: unknown;
	context?: string;
	skipBodyHack?: boolean;
	/** The question is markup, made from a translation with `t.html`. */
	markup?: boolean;
}

type Answer<O> = O extends { type: "yesno" | "ok" | "custom" } ? true : string;

/**
 * Asks the user a question. Rejects with "cancelled" when the user says no, and with "closed" when
 * the dialog is closed otherwise.
 */
export function prompt<const O extends PromptOptions>(
	question: string,
	options: O = {} as O,
): Promise<Answer<O>> {
	const { skipBodyHack, markup, ...properties } = options as PromptOptions;
	const body = e("kv-prompt", {
		question: markup ? question : escapeHtml(question),
		...properties,
	});
	const dialog = modal(body, { class: "promt-modal", skipBodyHack });
	return new Promise((resolve, reject) => {
		body.addEventListener("submit", ({ answer }) => {
			resolve(answer as Answer<O>);
			dialog.close();
		});
		body.addEventListener("cancel", () => {
			reject("cancelled");
			dialog.close();
		});
		dialog.addEventListener("closed:modal", () => reject("closed"));
	});
}

export default modal;
