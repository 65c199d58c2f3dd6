/*
 * Lists each prize after the places that win it, and gives just the style when there are none.
 */
import { $ } from "../../lib/template";
import type { Prizes } from "./prizes";
import css from "./style.css?inline";

/** The first line of the main prize is its short name for lists. */
function inFull(prize: string): string {
	// Of "A week", "in Goa" and "for two" on three lines, "in Goa, for two" remains; a single line
	// is kept.
	const [, ...lines] = prize.split("\n");
	return lines.length > 0 ? lines.join(", ") : prize;
}

export default ({ prizes, t }: Prizes) => {
	const style = $("style", {}, [css]);
	if (prizes.length === 0) return [style];
	return [
		style,
		$(
			"dl",
			{},
			prizes.map(([prize, from, to], index) =>
				$("div", {}, [
					$("dt", {}, [
						from === to
							? t("place_single", { place: from })
							: t("place_grouped", { from, to }),
					]),
					$("dd", {}, [index === 0 ? inFull(prize) : prize]),
				]),
			),
		),
	];
};
