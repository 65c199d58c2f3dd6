import "../../atoms/select/select";
import { $ } from "../../lib/template";
import { field } from "../../services/bookmaking/fields";

type Choosable = string | number | boolean | { id: number };

const NOTHING = "none";

const keyOf = (item: Choosable | undefined) =>
	item === undefined
		? NOTHING
		: String(typeof item === "object" ? item.id : item);

interface Choice<Item extends Choosable> {
	items: readonly Item[];
	chosen: Item | undefined;
	text: (item: Item) => string;
	choose: (item: Item | undefined) => unknown;
	/** The first choice, which takes back all others. */
	nothing?: string;
	/** Shown while nothing is chosen that could be taken back. */
	placeholder?: string;
}

/** A select of records or plain values. What is chosen shows even if it is offered no more. */
export function choice<Item extends Choosable>(
	label: string,
	{ items, chosen, text, choose, nothing, placeholder }: Choice<Item>,
) {
	const option = (value: string, content: string) =>
		$("option", { key: value, value }, [content]);
	const isChosen = chosen !== undefined;
	return field(
		label,
		$(
			"kv-select",
			{
				noblank: true,
				value: isChosen || nothing ? keyOf(chosen) : undefined,
				label: isChosen ? text(chosen) : nothing,
				placeholder,
				"aria-label": label,
				"(change)": ({ value }) =>
					void choose(items.find((item) => keyOf(item) === value)),
			},
			[
				nothing && option(NOTHING, nothing),
				items.map((item) => option(keyOf(item), text(item))),
			],
		),
	);
}
