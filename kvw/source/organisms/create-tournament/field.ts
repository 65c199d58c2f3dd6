import { $, type Child } from "../../lib/template";

interface Options {
	/** What stands below the field. */
	hint?: Child;
	/** What is wrong with it, in place of the hint. The control is described by its id. */
	error?: { id: string; text: string } | false;
	/** Several things to choose from, which a press on the label doesn't choose. */
	isGroup?: boolean;
	key?: unknown;
}

/** A line of a long form: its label, the field and a hint. */
export function field(
	label: string,
	control: Child,
	{ error, hint, isGroup, key }: Options = {},
): Child {
	const name = $("span", { class: "label" }, [label]);
	return $("div", { class: "field", key }, [
		isGroup
			? $("div", { class: "choice", role: "group", "aria-label": label }, [
					name,
					control,
				])
			: $("label", {}, [name, control]),
		error
			? $("p", { id: error.id, class: "hint error" }, [error.text])
			: hint && $("p", { class: "hint" }, [hint]),
	]);
}
