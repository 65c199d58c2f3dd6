import { $, type Child } from "../../lib/template";

interface Options {
	/** What stands below the field. */
	hint?: Child;
	/** Several things to choose from, which a press on the label doesn't choose. */
	isGroup?: boolean;
	key?: unknown;
}

/** A line of a long form: its label, the field and a hint. */
export function field(
	label: string,
	control: Child,
	{ hint, isGroup, key }: Options = {},
): Child {
	const name = $("span", { class: "label" }, [label]);
	return $("div", { class: "field", key }, [
		isGroup
			? $("div", { class: "choice", role: "group", "aria-label": label }, [
					name,
					control,
				])
			: $("label", {}, [name, control]),
		hint && $("p", { class: "hint" }, [hint]),
	]);
}
