import { $ } from "../../lib/template";
import type { RadioCollection } from "./radio-collection";
import css from "./style.css?inline";

export default (group: RadioCollection) => [
	$("style", {}, [css]),
	$(
		"div",
		{ class: "radio-collection", role: "radiogroup" },
		(group.fields ?? []).map((field, index) =>
			$(
				"kv-toggle",
				{
					key: field,
					name: field,
					type: "radio",
					"[checked]": group.isSelected(group.selected, field),
					"(toggle)": (event) => group.toggle(event, event.currentTarget),
				},
				[group.labels?.[index]],
			),
		),
	),
];
