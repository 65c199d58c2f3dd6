/*
 * Draws a legend of the three states and a table with one row for each wildcard: a button that
 * plays it, then a dot for each round. Both the dots and the button take their answer from
 * `table.state`, so they can't disagree about the current round.
 */
import { $, type VNode } from "../../lib/template";
import type { Wildcard } from "../../models/wildcard";
import css from "./style.css?inline";
import type { Wildcards } from "./wildcards";

/**
 * Each word is a class of the dot and a text key too.
 */
const legend = ["valid", "activated", "expired"] as const;

function row(table: Wildcards, wildcard: Wildcard, index: number): VNode {
	const { currentRound, rounds, t } = table;
	// Without a current round there is nothing to play in, and the button stays disabled.
	const canPlay =
		currentRound !== undefined &&
		table.state(wildcard, currentRound) === "valid";
	return $("kv-row", { key: wildcard }, [
		$("kv-col", { header: t("wildcard") }, [
			$(
				"kv-button",
				{
					warning: true,
					disabled: !canPlay,
					"(click)": () => table.activate(wildcard),
				},
				[t("activate", { n: index + 1 })],
			),
		]),
		$(
			"kv-col",
			{ class: "rounds" },
			rounds.map((round) => {
				// Undefined where the wildcard doesn't count: the dot then has neither role nor
				// label, and only the number of the round is read.
				const state = table.state(wildcard, round);
				return $(
					"span",
					{
						key: round,
						class: { round: true, current: round === currentRound },
					},
					[
						$("span", {
							class: ["dot", state],
							role: state && "img",
							"aria-label": state && t(state),
						}),
						round,
					],
				);
			}),
		),
	]);
}

export default (table: Wildcards) => {
	const { t, wildcards } = table;
	return [
		$("style", {}, [css]),
		$("header", {}, [
			$("h3", { class: "title" }, [t("header")]),
			$(
				"ul",
				{ class: "legend" },
				legend.map((state) =>
					$("li", { key: state }, [
						$("span", { class: ["dot", state] }),
						t(state),
					]),
				),
			),
		]),
		$(
			"kv-table",
			{},
			wildcards.map((wildcard, index) => row(table, wildcard, index)),
		),
	];
};
