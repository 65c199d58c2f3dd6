/*
 * Draws the column of matches that can still be picked, grouped by gameweek, with buttons that
 * select many at once. The functions hold no state: they read everything from the picker and hand
 * each click back to its methods. `offered` puts the bar above whatever `show` makes of the
 * picker's `offer`, and the list goes down from there through `rounds`, `round` and `choice`.
 */
import { $, type Child } from "../../lib/template";
import type { RealMatch } from "../../models/real-match";
import { show } from "../../services/loading/task";
import type { EditFixtures } from "./edit-fixtures";
import { foldButton, matchRow } from "./match-row";

/** Sports whose rounds hold events as a whole and their days, to be played apart. */
const WITH_DAYS = ["golf", "cycling"];

/**
 * A selected match counts as neither conflicting nor in use, so it can be taken out again. Both
 * other states lock the toggle, and a conflict wins over being in use.
 */
function choice(picker: EditFixtures, match: RealMatch) {
	const { groups, selected } = picker;
	const active = match.id in selected.matches;
	const disabled = !active && groups.conflicts(match, selected);
	const added = !active && !disabled && groups.isInUse(match);
	return $("li", { key: match.id }, [
		$(
			"kv-toggle",
			{
				class: { match: true, active, disabled, added },
				checked: active,
				disabled: disabled || added,
				preventToggle: true,
				"(toggle)": () => picker.toggle(match),
			},
			[matchRow(picker, match)],
		),
	]);
}

function round(
	picker: EditFixtures,
	gameweek: number,
	matches: readonly RealMatch[],
) {
	const { selected, t } = picker;
	const isOpen = gameweek === picker.selectedRound;
	// With 2 of 3 matches selected the label counts 2 while the round's toggle stays unchecked; it
	// is checked at 3 of 3.
	const count = matches.filter(({ id }) => id in selected.matches).length;
	const label = t("gameweek", { gameweek });
	return $("li", { key: gameweek }, [
		$("div", { class: "head" }, [
			$("kv-toggle", {
				"aria-label": label,
				checked: count === matches.length,
				preventToggle: true,
				"(toggle)": () => picker.toggle(...matches),
			}),
			foldButton(label, count > 0 && t("selected", { count }), isOpen, () =>
				picker.foldRound(gameweek),
			),
		]),
		isOpen &&
			$(
				"ul",
				{},
				matches.map((match) => choice(picker, match)),
			),
	]);
}

function rounds(picker: EditFixtures): Child {
	const { matchesByGameweek, t } = picker;
	return $("ul", { class: "list" }, [
		matchesByGameweek.size === 0 &&
			$("li", { class: "nothing" }, [t("no_gameweek")]),
		[...matchesByGameweek].map(([gameweek, matches]) =>
			round(picker, gameweek, matches),
		),
	]);
}

function selectAll(
	picker: EditFixtures,
	key: string,
	isWanted?: (match: RealMatch) => boolean,
) {
	const select = () => picker.selectAll(isWanted);
	const disabled = picker.realMatches.length === 0;
	return $("kv-button", { bordered: true, disabled, "(click)": select }, [
		picker.t(key),
	]);
}

/** The matches to come, by the rounds of their season. */
export function offered(picker: EditFixtures) {
	// The two extra buttons split by `bout`: 0 goes to the first, 1 and above to the second. A
	// match without a bout is in neither, since null is not 0 and `Number(undefined)` is not above
	// 0.
	const { isSingle, offer, season, t } = picker;
	return $("section", {}, [
		!isSingle &&
			$("div", { class: "bar" }, [
				$("h3", { class: "section-title" }, [t("choose_gameweek")]),
				selectAll(picker, "select_rest"),
				WITH_DAYS.includes(season?.sport ?? "") && [
					selectAll(picker, "select_weeklies", ({ bout }) => bout === 0),
					selectAll(picker, "select_dailies", ({ bout }) => Number(bout) > 0),
				],
			]),
		show(offer, () => rounds(picker), {
			waiting: () => $("div", { class: "list" }, [$("kv-loader")]),
		}),
	]);
}
