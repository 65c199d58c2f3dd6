/*
 * Draws the field and its list in a dropdown. On a phone a disabled field stands in the header and
 * opens the layer, where a second one takes the text; otherwise a single field does both.
 */
import { $ } from "../../lib/template";
import type { Autocomplete } from "./autocomplete";
import css from "./style.css?inline";

export default (autocomplete: Autocomplete) => {
	const { mobile, placeholder, search = "", select } = autocomplete;
	const field = {
		placeholder,
		"[value]": search,
		"(valueChanged)": (event: Event & { value: string }) =>
			autocomplete.onInput(event.value),
		"(keydown)": (event: KeyboardEvent) => autocomplete.onKeydown(event),
		// A list that was closed has been left before.
		"(blur)": () => autocomplete.dropdown.open && autocomplete.onBlur(),
	};
	// Typing "un" hides the slotted options outside [label*="un"]; with no text, :not(*) matches
	// nothing and all stay.
	const filter = `::slotted(:not(${select})) { display: none !important }`;
	const options = $(
		"div",
		{ id: "options", role: "listbox", "aria-label": placeholder },
		[$("slot", { "(slotchange)": () => autocomplete.nameOptions() })],
	);
	return [
		$("style", {}, [css, filter]),
		mobile
			? $("kv-dropdown", { "keep-open": true, hint: placeholder }, [
					$("kv-form-control", {
						placeholder,
						slot: "header",
						class: "visual ignore-disabled-styles",
						disabled: true,
						"[value]": search,
						"(click)": (event) => autocomplete.changeFocus(event),
					}),
					$("kv-form-control", { ...field, class: "mobile-search" }),
					options,
				])
			: $("kv-dropdown", {}, [
					$("kv-form-control", {
						...field,
						slot: "header",
						"(click)": (event) => {
							// A click that reached the host would finalize an option already
							// marked with the arrows.
							event.stopPropagation();
							autocomplete.show();
						},
					}),
					options,
				]),
	];
};
