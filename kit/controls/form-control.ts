/*
 * Shows the kit's examples of `kv-form-control`, each under a label. Where attributes are enough,
 * the example is plain markup; where a value has to be handed over, `field` returns a function
 * that builds the element on demand. `satisfies Control` checks the shape of the object without
 * widening its type.
 */
import "../../kvw/source/atoms/form-control/form-control";
import type { Control } from "../control";

/**
 * Gives back a builder and not an element, so nothing is made at import and each call yields a
 * fresh control.
 */
const field = (value: unknown, attributes: Record<string, string>) => () => {
	const control = document.createElement("kv-form-control");
	for (const [name, text] of Object.entries(attributes))
		control.setAttribute(name, text);
	// Goes in as a property, so 1250 is handed over as a number and not as text. The attributes,
	// `type` among them, are set by then.
	control.value = value;
	return control;
};

export default {
	title: "Field",
	examples: {
		Text: `<kv-form-control placeholder="User name"></kv-form-control>`,
		Search: `<kv-form-control type="search" placeholder="Player or team"></kv-form-control>`,
		Money: field(1250, {
			type: "number",
			icon: "₹",
			max: "5000",
			"aria-label": "Stake",
		}),
		"No limit": field(0, {
			type: "number",
			infinite: "0",
			"aria-label": "Entries",
		}),
		Date: field("2027-04-18T19:30", { type: "date", "aria-label": "Born" }),
		Right: field("rohan.m", {
			"ui-style": "success",
			"aria-label": "User name",
		}),
		Wrong: field("ro", { "ui-style": "danger", "aria-label": "User name" }),
		Disabled: field("Sweden", { disabled: "", "aria-label": "Country" }),
		"Disabled, but not to the eye": field("Sweden", {
			disabled: "",
			class: "ignore-disabled-styles",
			"aria-label": "Country",
		}),
		"Several lines": `<kv-form-control type="textarea" resizable placeholder="Say something to the room"></kv-form-control>`,
		"In a transparent form": `<form class="transparent"><kv-form-control placeholder="E-mail"></kv-form-control></form>`,
		"In a primary form": `<form class="primary"><kv-form-control placeholder="E-mail"></kv-form-control></form>`,
	},
} satisfies Control;
