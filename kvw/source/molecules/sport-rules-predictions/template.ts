/*
 * Renders the lists of prediction points, either one below the other or one at a time behind tabs.
 * The rows are worked out anew on each render; a click on a tab calls `selectTab`, which stores
 * the choice and renders again.
 */
import { $ } from "../../lib/template";
import general from "../sport-rules-general/style.css?inline";
import { listNames, listsOf, type Row } from "./lists";
import type { SportRulesPredictions } from "./sport-rules-predictions";
import css from "./style.css?inline";

const list = (sheet: SportRulesPredictions, name: string, rows: Row[]) =>
	$(
		"ul",
		{
			key: name,
			class: { "guess-score-rules": sheet.tournament?.isGuessScore },
		},
		rows.map(({ points, title }) =>
			$("li", { class: "rule" }, [
				$("span", { class: "event" }, [title]),
				$("span", { class: "points positive" }, [points]),
			]),
		),
	);

export default (sheet: SportRulesPredictions) => {
	const { activeTab, showTabs, t, tournament } = sheet;
	const lists = listsOf(tournament, t);
	// Empty lists get neither a tab nor a list.
	const names = listNames.filter((name) => lists[name].length > 0);
	// If the chosen tab has no rows, the first list that has some is shown instead. With no lists
	// at all this is undefined, and nothing is drawn below the styles but an empty tab bar when
	// tabs are on.
	const shown = names.includes(activeTab) ? activeTab : names[0];
	return [
		$("style", {}, [general, css]),
		showTabs && [
			$(
				"kv-tabs",
				{ "bottom-bordered": true },
				names.map((name) =>
					$(
						"kv-tab",
						{
							key: name,
							active: name === shown,
							"(click)": () => sheet.selectTab(name),
						},
						[t(name)],
					),
				),
			),
		],
		names
			.filter((name) => !showTabs || name === shown)
			.map((name) => list(sheet, name, lists[name])),
	];
};
