/*
 * Shows scoring sheets: one that follows a list of sports, and others written as markup with a
 * fixed sport or layout.
 */
import "../../kvw/source/molecules/sport-rules-horses/sport-rules-horses";
import { sportsArray } from "../../kelvane-rules";
import { e } from "../../kvw/source/lib/e";
import sportRules from "../../kvw/source/molecules/sport-rules/sport-rules";
import type { Control } from "../control";

/** The sheet of the sport that is chosen above it. */
function anySport(): Node {
	// Starts with the sport that is also selected below; otherwise the list would show its first
	// option above a sheet for cricket.
	const sheet = sportRules({ sport: "cricket" });
	const select = e("select", { ariaLabel: "Sport" }) as HTMLSelectElement;
	select.append(...sportsArray.map((sport) => new Option(sport)));
	// Must come after the options are added, because a select can't take a value that none of its
	// options has.
	select.value = "cricket";
	select.addEventListener("change", () => {
		// The sheet stays the same element and only its sport changes.
		sheet.sport = select.value;
	});
	return e("div", select, sheet);
}

export default {
	title: "Scoring sheets",
	examples: {
		"Any sport": anySport,
		"A racing sport": `<kv-sport-rules sport="cc_ski"></kv-sport-rules>`,
		"Forecasts, in a panel": `<kv-sport-rules-general sport="football_prediction" style="--sport-rule-font-size:var(--text-sm);--sport-rule-padding:0"></kv-sport-rules-general>`,
		"Horses, as a table": `<kv-sport-rules-horses></kv-sport-rules-horses>`,
		"Horses, as lists": `<kv-sport-rules-horses displayAsList></kv-sport-rules-horses>`,
	},
} satisfies Control;
