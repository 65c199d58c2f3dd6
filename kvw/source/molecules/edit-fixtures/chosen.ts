/*
 * Draws the gameweeks chosen for a tournament, each with its matches and the controls to fold,
 * move and remove them. `chosen` draws the list, `gameweek` one group in it and `matches` the rows
 * inside. Nothing is changed here: every control and drag event calls the picker, which holds the
 * groups, the drop target and the open round. With `isSingle` the bar, the folding and the removal
 * of gameweeks fall away.
 */
import { $ } from "../../lib/template";
import type { RealMatch } from "../../models/real-match";
import { stageName } from "../match-status/stage";
import type { EditFixtures } from "./edit-fixtures";
import { type MatchGroup, matchesOf } from "./match-groups";
import { foldButton, matchRow } from "./match-row";

/**
 * An undecided match goes by its stage, before any name is tried; otherwise the names of its teams
 * stand in for a missing name.
 */
function nameOf({ t }: EditFixtures, match: RealMatch): string {
	if (match.isUndecided) return stageName(t, match);
	return match.name || match.teams.map(({ name }) => name).join(" – ");
}

/**
 * The button holds nothing but an icon, so the label is what a screen reader tells; it should name
 * the thing to be removed.
 */
const cross = (label: string, remove: () => void) =>
	$(
		"button",
		{
			class: "plain square",
			type: "button",
			"aria-label": label,
			"(click)": remove,
		},
		[$("kv-icon", { name: "ui--cross" })],
	);

/** Takes a match to another gameweek where nothing can be dragged. */
function mover(picker: EditFixtures, match: RealMatch, source: MatchGroup) {
	const { customGws, groups, t } = picker;
	const move = ({ target }: Event) => {
		// The options are drawn from `customGws` one to one, so the selected index is also the
		// index of the group. Filtering or sorting the options alone would move matches to the
		// wrong gameweek.
		const group = customGws[(target as HTMLSelectElement).selectedIndex];
		if (group) picker.move(match, group);
	};
	// The match's own gameweek is selected and stays enabled without asking `canMove`; others that
	// can't take the match are disabled.
	return $("div", { class: "square mover" }, [
		$("kv-icon", { name: "ui--transfer" }),
		$(
			"select",
			{
				"aria-label": t("move", { match: nameOf(picker, match) }),
				"(change)": move,
			},
			customGws.map((group) =>
				$(
					"option",
					{
						selected: group === source,
						disabled: group !== source && !groups.canMove(match, group),
					},
					[t("gameweek", { gameweek: group.gameweek })],
				),
			),
		),
	]);
}

function matches(picker: EditFixtures, group: MatchGroup) {
	const { customGws, t } = picker;
	// Sorted by start time, earliest first, whatever the order in which the matches were added.
	const inOrder = matchesOf(group).sort(
		(a, b) => Number(a.startTime) - Number(b.startTime),
	);
	// The control for moving needs a second gameweek to move to, so it appears only from two
	// groups on.
	return $("ul", {}, [
		inOrder.length === 0 &&
			$("li", { class: "nothing" }, [t("choose_matches")]),
		inOrder.map((match) =>
			$("li", { class: "match", key: match.id }, [
				matchRow(picker, match),
				customGws.length > 1 && mover(picker, match, group),
				cross(t("remove", { name: nameOf(picker, match) }), () =>
					picker.takeOut(match, group),
				),
			]),
		),
	]);
}

function gameweek(picker: EditFixtures, group: MatchGroup) {
	const { isSingle, t } = picker;
	const number = group.gameweek;
	const label = t("gameweek", { gameweek: number });
	// A single group is always open, as it has no button to unfold it. Otherwise only the group
	// whose number equals `editedRound` is open.
	const isOpen = isSingle || number === picker.editedRound;
	const count = t("selected", { count: matchesOf(group).length });
	// The whole item takes the drop, head included, so a match can also be dropped on a folded
	// gameweek. The class "target" marks the group that the picker is aiming at.
	return $(
		"li",
		{
			class: { target: group === picker.target },
			key: number,
			"(kv-enter)": (event) => picker.aim(event, group),
			"(kv-leave)": () => picker.leave(group),
			"(kv-drop)": (event) => picker.drop(event, group),
		},
		[
			isSingle
				? number !== "" && $("div", { class: "head label" }, [label])
				: $("div", { class: "head" }, [
						foldButton(label, count, isOpen, () => picker.fold(group)),
						cross(t("remove", { name: label }), () =>
							picker.removeGameweek(group),
						),
					]),
			isOpen && matches(picker, group),
		],
	);
}

/** The gameweeks that the tournament will have. */
export function chosen(picker: EditFixtures) {
	// With no gameweeks the list shows a hint instead, and the button to clear them all is
	// disabled.
	const { customGws, isSingle, t } = picker;
	return $("section", {}, [
		!isSingle &&
			$("div", { class: "bar" }, [
				$("h3", { class: "section-title" }, [
					t("custom_count", { count: customGws.length }),
				]),
				$(
					"kv-button",
					{
						bordered: true,
						disabled: customGws.length === 0,
						"(click)": () => picker.clearAll(),
					},
					[t("clear_all")],
				),
			]),
		$("ul", { class: "list" }, [
			customGws.length === 0 &&
				$("li", { class: "nothing" }, [t("choose_matches")]),
			customGws.map((group) => gameweek(picker, group)),
		]),
	]);
}
