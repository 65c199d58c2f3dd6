/*
 * Draws the editor of the app's texts from the state of its component and turns what the user does
 * into calls on it. Each key of the current page gets a row, with one line for each language on
 * screen. Typing only notes the text in the component's fields; leaving a field is what sends a
 * changed text to be saved. The next drawing reads the state again.
 */
import { isForWord } from "../../lib/keyboard";
import { $, type Child, type VNode } from "../../lib/template";
import { loadFailure } from "../../services/loading/load-failure";
import { show } from "../../services/loading/task";
import { localeName } from "../../services/texts/language";
import type { CreateTranslation } from "./create-translation";
import { overtaking } from "./fields";
import css from "./style.css?inline";

const languages = (editor: CreateTranslation): VNode =>
	$("div", { class: "line" }, [
		editor.locales.map((locale) =>
			$(
				"kv-toggle",
				{
					key: locale,
					checked: editor.langs.includes(locale),
					"(toggle)": ({ checked }) => editor.toggleLanguage(locale, checked),
				},
				[localeName(locale) ?? locale],
			),
		),
		$("span", { class: "count" }, [
			`${editor.keys.length} of ${Object.keys(editor.widgets).length} keys`,
		]),
	]);

/**
 * The button for pending keys searches at once and keeps those that lack a saved text in a
 * language on screen, even if one is served. With no language on screen it keeps all it finds.
 */
const searchRow = (editor: CreateTranslation): VNode =>
	$("div", { class: "line" }, [
		$("kv-form-control", {
			type: "search",
			placeholder: "Type to search or create",
			"aria-label": "Type to search or create",
			"[value]": editor.query,
			"(valueChanged)": ({ value }) => editor.type(String(value)),
		}),
		$("kv-button", { bordered: true, "(click)": () => editor.filter(true) }, [
			"Show Pending",
		]),
		$("kv-button", { accent: true, "(click)": () => editor.import() }, [
			"Sync translations",
		]),
	]);

/** A text in one language: a field for those who may write it. */
function line(editor: CreateTranslation, key: string, locale: string): VNode {
	const saved = editor.savedText(locale, key);
	const served = editor.strings[locale]?.[key];
	const { flash, sent, text } = editor.fields.at(locale, key);
	// Only a saved text counts: a key that is merely served is marked empty and shows the served
	// text as placeholder.
	const isEmpty = !saved?.value;
	// With the locale nb, the key prompt.yes gives textarea-nb-prompt-yes. The notice about a
	// colleague's text adds -rival, and the field names it as its description by that id.
	const id = `textarea-${locale}-${key.replaceAll(".", "-")}`;
	const rival = editor.rivalOf(locale, key);
	// What somebody is typing isn't his colleague's.
	const last = rival ? undefined : saved;
	return $("div", { key: locale, class: "text" }, [
		$("span", { class: "code" }, [locale.toUpperCase()]),
		editor.allowed.includes(locale)
			? $("textarea", {
					id,
					class: {
						saving: sent !== undefined,
						saved: flash,
						empty: isEmpty,
					},
					rows: 2,
					lang: locale,
					placeholder: served,
					"aria-label": `${localeName(locale) ?? locale}: ${key}`,
					"aria-describedby": rival && `${id}-rival`,
					"data-locale": locale,
					"data-key": key,
					"[value]": text ?? saved?.value ?? "",
				})
			: $("span", { class: "served", lang: locale }, [served]),
		$("span", { class: "soft" }, [last && editor.timeOf(last)]),
		$("span", { class: "soft", "data-private": "" }, [
			last && `by ${last.username ?? ""}`,
		]),
		rival &&
			$("p", { id: `${id}-rival`, class: "rival", "data-private": "" }, [
				$("bdi", {}, [rival.username || "A colleague"]),
				` ${overtaking(rival)}`,
			]),
	]);
}

const row = (editor: CreateTranslation, key: string): VNode =>
	$("kv-row", { key, role: "row" }, [
		$("kv-col", { class: "key", role: "rowheader" }, [
			$("b", { translate: "no" }, [key]),
		]),
		$("kv-col", { class: "texts", role: "cell" }, [
			$("kv-clipboard", { title: "Click to copy" }, [editor.widgets[key]]),
			editor.langs.map((locale) => line(editor, key, locale)),
		]),
	]);

/** What a listener of the table is told of one of its fields. */
function fieldOf({ target }: Event) {
	const field = target as HTMLTextAreaElement;
	const { key = "", locale = "" } = field.dataset;
	return { field, key, locale };
}

/** One listener for all fields: there are hundreds. */
function listeners(editor: CreateTranslation) {
	const { fields } = editor;
	const stored = (locale: string, key: string) =>
		editor.savedText(locale, key)?.value ?? "";
	// Both change and focusout come here, often one after the other. The first call sends the
	// text, which makes it the one to compare with, so the second saves nothing. After a failed
	// save, leaving sends again even an unchanged text.
	const leave = (event: Event) => {
		const { field, key, locale } = fieldOf(event);
		if (!locale) return;
		// Blanks alone are no text: the original one comes back, as for an emptied field.
		const text = field.value.trim() && field.value;
		// If Ja was stored and somebody types Jo, then Ja again, nothing is saved: the field shows
		// what is stored by now, say a colleague's Jepp.
		if (fields.leave(locale, key, text, stored(locale, key)))
			editor.save(locale, key, text);
		else field.value = fields.at(locale, key).text ?? stored(locale, key);
	};
	return {
		"(input)": (event: Event) => {
			const { field, key, locale } = fieldOf(event);
			// The stored text counts only at the first input; later ones keep what stood there
			// when the typing began.
			fields.type(locale, key, field.value, stored(locale, key));
		},
		"(keydown)": (event: KeyboardEvent) => {
			const { field, key, locale } = fieldOf(event);
			if (event.key !== "Escape" || isForWord(event)) return;
			if (!editor.rivalOf(locale, key)) return;
			// Once the typed text is dropped, leaving compares with the stored one, so going out
			// of the field saves nothing.
			fields.drop(locale, key);
			field.value = stored(locale, key);
			editor.render();
		},
		"(change)": leave,
		// A field that was drawn meanwhile tells of no change.
		"(focusout)": (event: Event) => {
			const { field } = fieldOf(event);
			// Who turns to another window is still typing here.
			if (field === editor.shadowRoot?.activeElement) return;
			leave(event);
			// By then it is known whether another one has the focus.
			editor.render(() => editor.fieldLeft());
		},
	};
}

function results(editor: CreateTranslation): Child {
	// Pages count from 0: with 600 keys and a size of 250, page 2 starts at 500 and shows the last
	// 100.
	const { keys, page = 0, size } = editor;
	if (!keys.length) return $("p", { class: "none" }, ["No matching key"]);
	return [
		$("kv-pagination", {
			current: page,
			total: keys.length,
			size,
			display: 10,
			"(currentChanged)": ({ current }) => {
				editor.page = current;
			},
		}),
		$(
			"kv-table",
			{ role: "table", "aria-label": "Keys", ...listeners(editor) },
			keys.slice(page * size, (page + 1) * size).map((key) => row(editor, key)),
		),
	];
}

export default (editor: CreateTranslation) => {
	// Read once for each drawing, so a click creates the very key that the button names.
	const { newKey, serving } = editor;
	return [
		$("style", {}, [css]),
		show(editor.loading, () => [
			languages(editor),
			searchRow(editor),
			newKey &&
				$(
					"kv-button",
					{
						class: "create",
						primary: true,
						"(click)": () => editor.create(newKey),
					},
					[`create '${newKey}'`],
				),
			serving.failure &&
				loadFailure(editor, () => editor.loadStrings(), "unknown", {
					isSmall: true,
				}),
			results(editor),
		]),
	];
};
