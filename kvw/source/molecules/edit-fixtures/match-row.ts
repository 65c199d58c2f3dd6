import { $ } from "../../lib/template";
import type { RealMatch } from "../../models/real-match";
import type { EditFixtures } from "./edit-fixtures";

/** A match with its league's sign. It can be dragged onto a gameweek. */
export const matchRow = (picker: EditFixtures, match: RealMatch) =>
	$("div", { class: "row-content" }, [
		$("kv-match-status", {
			match,
			"(kv-drag)": (event) => picker.drag(event, match),
		}),
		$("img", {
			class: "league",
			src: match.season?.icon,
			alt: match.season?.displayName,
		}),
	]);

/** What opens and closes the matches of a gameweek, beside its number. */
export const foldButton = (
	label: string,
	count: string | false,
	isOpen: boolean,
	fold: () => void,
) =>
	$(
		"button",
		{
			class: "plain fold",
			type: "button",
			"aria-expanded": String(isOpen),
			"(click)": fold,
		},
		[
			$("span", { class: "label" }, [label]),
			count && $("span", { class: "soft" }, [count]),
			$("kv-icon", { name: isOpen ? "ui--collapse" : "ui--expand" }),
		],
	);
