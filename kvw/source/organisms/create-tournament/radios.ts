import "../../atoms/toggle/toggle";
import { $, type Child } from "../../lib/template";
import { field } from "./field";

interface Choice<T> {
	items: readonly T[];
	chosen: T | undefined;
	text: (item: T) => Child;
	choose: (item: T) => unknown;
	hint?: Child;
}

/** A line of the form with a few things side by side, one of which is chosen. */
export const radios = <T extends string | number>(
	label: string,
	{ items, chosen, text, choose, hint }: Choice<T>,
): Child =>
	field(
		label,
		$(
			"div",
			{ class: "radios", role: "radiogroup", "aria-label": label },
			items.map((item) =>
				$(
					"kv-toggle",
					{
						key: item,
						type: "radio",
						"radio-text": true,
						value: String(item),
						checked: item === chosen,
						"(toggle)": () => void choose(item),
					},
					[text(item)],
				),
			),
		),
		{ hint, isGroup: true },
	);
