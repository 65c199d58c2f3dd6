/*
 * Renders the horse racing points either as two headed lists or as one table with a column for
 * each category. The element supplies the events, values and classes, and its `displayAsList`
 * chooses the view. Without a rule set only the styles are rendered.
 */
import { $ } from "../../lib/template";
import general from "../sport-rules-general/style.css?inline";
import type { SportRulesHorses } from "./sport-rules-horses";
import css from "./style.css?inline";

/**
 * Events without points for a category are already missing from `positionsForHorses`, so the two
 * lists may differ in length.
 */
const lists = (sheet: SportRulesHorses) =>
	sheet.categoryNames.map((category) => [
		$("h3", {}, [sheet.t(category)]),
		$(
			"ul",
			{},
			sheet.positionsForHorses[category].map(({ rule, value }) =>
				$("li", { class: "rule" }, [
					$("span", { class: "event" }, [sheet.t(rule)]),
					$("span", { class: ["points", sheet.status(value)] }, [value]),
				]),
			),
		),
	]);

function table(sheet: SportRulesHorses) {
	const { headers, rule = {}, t } = sheet;
	return $("table", {}, [
		$("thead", {}, [
			$(
				"tr",
				{},
				headers.map((header) => $("th", { scope: "col" }, [t(header)])),
			),
		]),
		$(
			"tbody",
			{},
			sheet.rows(rule).map((name) =>
				$("tr", {}, [
					$("th", { class: "event", scope: "row" }, [t(name)]),
					sheet.categoryNames.map((category) => {
						// May be undefined: the cell then stays empty and gets neither colour,
						// because `Number(undefined)` is NaN and fails both comparisons.
						const value = sheet.pointsOf(rule, name, category);
						return $("td", { class: sheet.status(value) }, [value]);
					}),
				]),
			),
		),
	]);
}

export default (sheet: SportRulesHorses) => [
	$("style", {}, [general, css]),
	sheet.rule && (sheet.displayAsList ? lists(sheet) : table(sheet)),
];
