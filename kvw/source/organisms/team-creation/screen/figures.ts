import { $, type Child, type VNode } from "../../../lib/template";
import type { BuilderState } from "../state";

/** An amount in the season's prices. */
const amount = (builder: BuilderState, value: number): string =>
	builder.t("remaning_budget_value", {
		remainingBudget: builder.displayBudget(value),
	});

/** What is left to spend; where prices are those of one round, of how much. */
export function budget(builder: BuilderState, isWhole = false): Child {
	const { availableBudget, overBudget, remainingBudget, tournament } = builder;
	if (!builder.seasons?.length) return undefined;
	return [
		$("b", { class: { warning: overBudget } }, [
			amount(builder, remainingBudget),
		]),
		isWhole &&
			tournament?.priceContext === "gameweek" &&
			` / ${amount(builder, availableBudget)}`,
	];
}

/** How many have been picked, and of how many. */
export const count = (builder: BuilderState): Child => [
	$("b", { class: { warning: !builder.requiredPlayers } }, [
		String(builder.currentPlayers || 0),
	]),
	`/${builder.maxPlayers ?? ""}`,
];

/** A figure below its name. */
export const figure = (name: string, label: string, value: Child): VNode =>
	$("div", { class: ["value", name] }, [
		$("span", { class: "label" }, [label]),
		$("span", { class: "number" }, [value]),
	]);

/** Shows for a moment why a player was refused. */
export const warning = (
	{ errorMsg, showerror }: BuilderState,
	properties: { class: string; slot?: string },
): VNode =>
	$(
		"div",
		{
			...properties,
			class: [properties.class, { show: showerror }],
		},
		[errorMsg],
	);
