/*
 * Draws the filter panel from the shared filter values and sends every press back to them. The
 * header holds the dropdowns, the buy-in range and the buttons, and the accordion holds the
 * further ranges and the length. What is ticked is worked out anew from the panel at each render.
 */
import { $, type VNode } from "../../lib/template";
import css from "./style.css?inline";
import type { TournamentFilter } from "./tournament-filter";

/**
 * "All" is ticked when nothing is chosen as well as when everything is. In the first case the
 * single entries stay unticked; pressing "All" leads back to it by removing the key.
 */
const choices = (panel: TournamentFilter, key: string): VNode =>
	$(
		"kv-dropdown",
		{
			key,
			type: "link",
			"keep-open": true,
			label: panel.t(key),
			hint: panel.t(key),
		},
		[
			$(
				"kv-toggle",
				{
					"prevent-toggle": true,
					"[checked]": panel.isAllChecked(key),
					"(toggle)": () => panel.checkAll(key),
				},
				[panel.t("showAll")],
			),
			panel.entries(key).map((entry) =>
				$(
					"kv-toggle",
					{
						key: entry,
						"prevent-toggle": true,
						name: key,
						value: entry,
						"[checked]": panel.isChecked(key, entry),
						"(toggle)": () => panel.toggle(key, entry),
					},
					[panel.t(entry)],
				),
			),
		],
	);

/**
 * `name` is what the slider is called, `key` where its range is stored. They differ for the
 * buy-in, which is kept under `entry_cost`.
 */
const range = (panel: TournamentFilter, name: string, key = name): VNode =>
	$("kv-tournament-filter-slider", {
		name,
		min: 0,
		max: 300,
		"[value]": panel.values[key] as number[],
		"(valueChanged)": ({ currentTarget }) => {
			panel.values[key] = currentTarget.value;
		},
	});

export default (panel: TournamentFilter) => {
	const { expanded, t, values } = panel;
	return [
		$("style", {}, [css]),
		$("header", {}, [
			panel.dropdowns.map((key) => choices(panel, key)),
			panel.financial && range(panel, "buy_in", "entry_cost"),
			$("kv-button", { primary: true, "(click)": () => panel.reset() }, [
				t("reset"),
			]),
			$(
				"kv-button",
				{
					"aria-expanded": String(expanded),
					"(click)": () => {
						panel.expanded = !expanded;
					},
				},
				[$("kv-icon", { name: "ui--list" }), t("filter")],
			),
		]),
		$(
			"kv-accordion",
			{
				open: expanded,
				"(openChanged)": (event) => {
					// Takes over the accordion's own state, so that the button's `aria-expanded`
					// and its next press agree with it.
					panel.expanded = event.open;
				},
			},
			[
				$("span", { slot: "header", class: "visually-hidden" }, [t("filter")]),
				$("div", { class: "columns" }, [
					$("div", {}, [
						range(panel, "fantasy_teams_count"),
						range(panel, "entrants_count"),
					]),
					$("div", {}, [
						$("header", {}, [t("length")]),
						$(
							"div",
							{ id: "length", role: "radiogroup", "aria-label": t("length") },
							panel.lengths.map((length) =>
								$(
									"kv-toggle",
									{
										key: length,
										type: "radio",
										rectangle: true,
										value: length,
										"[checked]": panel.isLength(values, length),
										"(toggle)": () => panel.toggleLength(length),
									},
									[t(length)],
								),
							),
						),
					]),
				]),
			],
		),
	];
};
