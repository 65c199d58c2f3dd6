/*
 * Draws two layers from one state: a box that shows the chosen text, hidden from assistive
 * technology, and the platform's own `select`, which takes the keys and opens the list. The host's
 * options are copied into that `select`, each with its index in `data-position`; `updateValue`
 * reads it back to find the original.
 */
import { $ } from "../../lib/template";
import type { Select } from "./select";
import css from "./style.css?inline";

/**
 * The blank option pushes the first real one to index 1 of the `select`, which `choice` adds in.
 * Its `data-position` is still 0, so the way back needs no such shift.
 */
export default (select: Select) => {
	const { disabled, error, placeholder = "", text, value } = select;
	return [
		$("style", {}, [css]),
		$(
			"div",
			{
				class: { box: true, disabled },
				"aria-hidden": "true",
				"aria-disabled": disabled && "true",
			},
			[
				$("span", { class: { text: true, placeholder: !value } }, [text]),
				$("kv-icon", { name: "ui--wide_down_arrow" }),
			],
		),
		$(
			"select",
			{
				"[disabled]": disabled,
				"aria-label": select.ariaLabel || select.title || placeholder || text,
				"aria-invalid": error ? "true" : undefined,
				"*choice": select.choice,
				"(change)": (event) => select.updateValue(event),
				// Letters choose when they are typed, which is a little later.
				"(keydown)": (event) => select.onKey(event),
				"(keypress)": (event) => select.onKey(event),
				"(blur)": () => select.settle(),
			},
			[
				!select.noblank && $("option", { disabled: true }, [placeholder]),
				select.options.map((option, position) =>
					$(
						"option",
						{
							value: option.value,
							label: option.label,
							disabled: option.disabled,
							"data-position": position,
						},
						[option.text],
					),
				),
			],
		),
	];
};
