import { $, type Child, type VNode } from "../../lib/template";

/** A heading and what each colour stands for: `entries` gives the names of the rows with their texts. */
export const legend = (
	title: string,
	entries: readonly (readonly [name: string, text: string])[],
	sign?: (name: string) => Child,
): VNode[] => [
	$("h3", { class: "section-title" }, [title]),
	$(
		"ul",
		{},
		entries.map(([name, text]) =>
			$("li", { key: name }, [
				$("span", { class: ["marker", name], "aria-hidden": "true" }, [
					sign?.(name),
				]),
				text,
			]),
		),
	),
];
