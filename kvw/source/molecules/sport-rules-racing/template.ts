/*
 * Renders one table for each ladder of a racing sport, in the order the element gives, followed by
 * the general rules of the same sport. In each table the numbered places come first and the wider
 * bands after them.
 */
import { $, type Child } from "../../lib/template";
import general from "../sport-rules-general/style.css?inline";
import { pointsTable } from "./points-table";
import type { SportRulesRacing } from "./sport-rules-racing";
import css from "./tables.css?inline";

export default (sheet: SportRulesRacing) => {
	const { ladders, ladderNames, sport = "", t } = sheet;
	const table = (name: string) => {
		// Place is the index plus 1, so the first number in a ladder belongs to place 1.
		const places = (ladders[name] ?? []).map(
			(points, index): [Child, number] => [index + 1, points],
		);
		// Bands carry a translated label where places have a number; a ladder without bands adds
		// no rows.
		const bands = sheet
			.additionalRanks(name)
			.map(({ label, points }): [Child, number] => [
				t(`${sport}.${label}`),
				points,
			]);
		return pointsTable({
			class: name,
			title: t(`${sport}.${name}`),
			headings: [t(`${sport}.position`), t(`${sport}.points`)],
			rows: [...places, ...bands],
			status: sheet.status,
		});
	};
	return [
		$("style", {}, [general, css]),
		$("div", { class: ["tables", sport] }, ladderNames.map(table)),
		$("kv-sport-rules-general", { sport }),
	];
};
