import { $, type Child } from "../../lib/template";
import { shownLine } from "../../models/line";
import type { Odds } from "../../models/odds";
import type { Translate } from "../texts/translation";
import { eventOf, lineOf } from "./typed";

/**
 * What players will read of a line. Operators type the stored number, which is another one: half a unit
 * higher, and points of some sports are stored multiplied.
 */
export function readLine(t: Translate, odds: Odds): Child {
	const { assertion, book } = odds;
	const stored = lineOf(odds);
	if (!book || !Number.isInteger(stored) || stored <= 0) return undefined;
	const factor = eventOf(book) === "points" ? assertion?.factor : 1;
	const line = shownLine(stored, factor);
	return $("output", { class: "read-line" }, [t("@book.read_line", { line })]);
}
