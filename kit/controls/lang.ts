/*
 * Shows the language switcher twice from the same markup, on the page and in a coloured bar.
 */
import "../../kvw/source/molecules/lang/lang";
import type { Control } from "../control";

/**
 * The list is JSON with double quotes, hence the single quotes around the attribute.
 */
const lang = `<kv-lang locale="en" locales='["en","no","sv","fi","de"]'></kv-lang>`;

export default {
	title: "Language switcher",
	examples: {
		"In the page": lang,
		"In a bar": `<div style="background:var(--chrome);color:var(--on-chrome);text-align:right">${lang}</div>`,
	},
} satisfies Control;
