/*
 * Renders one points table for each rate of the sport, reusing the table and styles of the racing
 * rules. The element supplies the rate names and, for each name, the described bands with their
 * points.
 */
import { $ } from "../../lib/template";
import general from "../sport-rules-general/style.css?inline";
import { pointsTable } from "../sport-rules-racing/points-table";
import css from "../sport-rules-racing/tables.css?inline";
import type { SportRulesRanges } from "./sport-rules-ranges";

export default (sheet: SportRulesRanges) => {
	// Names arrive without the variant's ending, so one title serves all match types.
	const { rangeNames, sport = "", t } = sheet;
	return [
		$("style", {}, [general, css]),
		$(
			"div",
			{ class: ["tables", sport] },
			rangeNames.map((name) =>
				pointsTable({
					class: name,
					title: t(`${sport}.range.${name}`),
					headings: [t(`${sport}.range_header`), t(`${sport}.points`)],
					rows: sheet
						.rangeSteps(name)
						.map(({ display, points }) => [display, points]),
					status: sheet.status,
				}),
			),
		),
	];
};
