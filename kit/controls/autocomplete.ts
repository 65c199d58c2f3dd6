/*
 * Shows the type-ahead field empty and with a choice made, over the same options.
 */
import "../../kvw/source/atoms/autocomplete/autocomplete";
import type { Control } from "../control";

const countries = {
	Denmark: "dk",
	Finland: "fi",
	Iceland: "is",
	India: "in",
	Ireland: "ie",
	Norway: "no",
	Sweden: "se",
	"United Kingdom": "gb",
};

const options = Object.entries(countries)
	.map(([name]) => {
		// "United Kingdom" becomes `unitedkingdom` here, while `value` keeps the name as written,
		// which is the form that `selected` uses.
		const label = name.toLowerCase().replaceAll(" ", "");
		return `<div value="${name}" label="${label}">${name}</div>`;
	})
	.join("");

export default {
	title: "Type-ahead",
	examples: {
		Empty: `<kv-autocomplete placeholder="Country">${options}</kv-autocomplete>`,
		Chosen: `<kv-autocomplete placeholder="Country" selected="Norway">${options}</kv-autocomplete>`,
	},
} satisfies Control;
