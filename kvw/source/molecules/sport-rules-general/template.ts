/*
 * Renders the style sheet, a heading when a variant is set and, once there is a rule, a list with
 * an item for each position of each rule name. Wording, score and colour class all come from the
 * element passed in, so nothing is computed here.
 */
import { $ } from "../../lib/template";
import type { SportRulesGeneral } from "./sport-rules-general";
import css from "./style.css?inline";

export default (sheet: SportRulesGeneral) => {
	const { rule, ruleNames = [], sport = "", t, variant } = sheet;
	return [
		$("style", {}, [css]),
		variant && $("h3", {}, [t(`${sport}.variant.${variant}`)]),
		rule &&
			$(
				"ul",
				{},
				ruleNames.flatMap((name) =>
					sheet.positions(rule, name).map((position) => {
						// The score feeds both the shown number and its class, so the two cannot
						// disagree.
						const score = sheet.score(rule, name, position);
						return $("li", { class: "rule" }, [
							$("span", { class: "event" }, [
								t(`${sport}.${name}`, sheet.data(sport, rule, name, position)),
							]),
							$("span", { class: ["points", sheet.status(score)] }, [score]),
						]);
					}),
				),
			),
	];
};
