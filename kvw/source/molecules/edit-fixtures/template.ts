/*
 * Lays out the whole picker: a header with the kind of gameweek, the safeties toggle and the add
 * button, above the two columns of offered and chosen matches. Input goes straight back to the
 * picker, which holds all the state drawn here.
 */
import { $ } from "../../lib/template";
import { chosen } from "./chosen";
import type { EditFixtures } from "./edit-fixtures";
import { isEmpty, matchesOf } from "./match-groups";
import { offered } from "./offered";
import css from "./style.css?inline";

function contexts(picker: EditFixtures) {
	const { priceContext, t } = picker;
	return $(
		"kv-chip-collection",
		{ noLogic: true },
		picker.contexts.map((context) =>
			$(
				"kv-chip",
				{
					type: "radio",
					name: "gameweek-type",
					value: context,
					checked: context === priceContext,
					"(toggle)": () => picker.chooseContext(context),
				},
				[t(`context_${context}`)],
			),
		),
	);
}

function addButton(picker: EditFixtures) {
	const { selected, t } = picker;
	const matches = matchesOf(selected).length;
	return $(
		"kv-button",
		{
			primary: true,
			disabled: isEmpty(selected),
			"(click)": () => picker.addGameweek(),
		},
		[t("add_matches", { gameweek: selected.gameweek, matches })],
	);
}

/**
 * Two different flags thin out the header: `singleOnly` removes the choice of context, while
 * `isSingle` removes the button that adds a gameweek.
 */
export default (picker: EditFixtures) => [
	$("style", {}, [css]),
	$("header", {}, [
		!picker.singleOnly && contexts(picker),
		$(
			"kv-toggle",
			{
				checked: picker.unsafe,
				"(toggle)": ({ checked }) => {
					picker.unsafe = checked;
				},
			},
			[picker.t("safeties_off")],
		),
		!picker.isSingle && addButton(picker),
	]),
	$("div", { class: "columns" }, [offered(picker), chosen(picker)]),
];
