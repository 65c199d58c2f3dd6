/*
 * Draws the filter bar in two rows: the search with the toggle for affordable players, and below
 * it the choices that fit the tournament. The second row waits for a tournament. Each control
 * shows a value of the bar and reports changes to one of its methods, which announces the new
 * filter.
 */
import { $, type VNode } from "../../lib/template";
import type { PlayerFilter } from "./player-filter";
import css from "./style.css?inline";

/**
 * What one select needs. The first of `values` must be the open choice, because any other value
 * marks the select as chosen.
 */
interface Choice<T> {
	name: string;
	placeholder: string;
	value: T;
	values: readonly T[];
	label(value: T): string | undefined;
	choose(value: string): void;
}

/** A select whose first value leaves the choice open. */
const choice = <T extends string | number>(
	{ t }: PlayerFilter,
	{ choose, label, name, placeholder, value, values }: Choice<T>,
): VNode =>
	$(
		"kv-select",
		{
			class: [name, { chosen: value !== values[0] }],
			noblank: true,
			placeholder: t(placeholder),
			value,
			label: label(value),
			"(valueChanged)": (event) => choose(event.value),
		},
		values.map((one) => $("option", { key: one, value: one }, [label(one)])),
	);

/**
 * Enter in the field would submit the form and load the page anew, so the submit is stopped.
 * Typing goes to `type`, which waits for a pause.
 */
const search = (bar: PlayerFilter): VNode =>
	$("form", { "(submit)": (event) => event.preventDefault() }, [
		$("kv-icon", { name: "ui--search" }),
		$("kv-form-control", {
			id: "player-name",
			type: "text",
			autocomplete: "off",
			icon_holder: "true",
			placeholder: bar.t("search"),
			"aria-label": bar.t("search"),
			"(valueChanged)": ({ value }) => bar.type(value),
		}),
	]);

export default (bar: PlayerFilter) => {
	const { t, tournament } = bar;
	const isHorses = tournament?.sport === "horses";
	return [
		$("style", {}, [css]),
		$("div", { class: "row" }, [
			search(bar),
			$(
				"kv-toggle",
				{
					id: "affordability",
					visible: true,
					checked: bar.onlyAffordable,
					"(toggle)": ({ checked }) => bar.toggleAffordable(checked),
				},
				[t("affordability")],
			),
		]),
		tournament &&
			$("div", { class: "row" }, [
				isHorses
					? $(
							"kv-button",
							{
								class: "pick-your-team",
								bordered: true,
								"(click)": () => bar.pickYourTeamInfo(),
							},
							[
								$("kv-icon", { name: "ui--original-info" }),
								t("pick_your_team_info.btn"),
							],
						)
					: choice(bar, {
							name: "availability",
							placeholder: "availability",
							value: bar.status,
							values: bar.statuses,
							label: (status) => bar.statusLabel(status),
							choose: (status) => bar.setStatus(status),
						}),
				Boolean(tournament.seasons?.length) &&
					choice(bar, {
						name: "max-price",
						placeholder: "price",
						value: bar.price,
						values: bar.prices ?? ["any_price"],
						label: (price) => bar.priceLabel(price),
						// The value may arrive as text: "7" becomes 7, and "any_price" is no
						// number, so the price is open again.
						choose: (price) => bar.setMaxPrice(price),
					}),
				tournament.hasTeams &&
					choice(bar, {
						name: "team",
						placeholder: "team",
						value: bar.team,
						values: ["any_team", ...bar.teams.map(({ id }) => id)],
						// The options carry ids, and the label is looked up among the loaded
						// clubs. Before these are there, "any_team" is the only option.
						label: (team) => bar.teamLabel(team),
						choose: (team) => bar.setTeam(team),
					}),
			]),
	];
};
