/*
 * Draws the saved-teams picker from its current fields and keeps no state of its own. The default
 * export lays out the dialog's head, the tabs, the table and, when there are more teams than fit a
 * page, the pagination. The table's content comes from list, which puts a row for each team under
 * the head, or else shows a notice, placeholders or nothing, depending on the load state. Clicks
 * go back to the picker's methods, which change its fields and load or draw anew.
 */
import { each } from "../../lib/each";
import { $, type Child, type VNode } from "../../lib/template";
import type { SavedTeam } from "../../models/saved-team";
import { loadFailure } from "../../services/loading/load-failure";
import { dialogCross } from "../../services/overlays/dialog-cross";
import dates from "../../services/texts/dates";
import { type SavedTeams, tabs } from "./saved-teams";
import css from "./style.css?inline";

/**
 * Sample text in the place of what is awaited. The placeholder lines are hidden from assistive
 * technology, so it isn't read out.
 */
const skeleton = (text: string) => $("span", { class: "skeleton" }, [text]);

/** The shape of the teams that are on their way. */
const expected = [1, 2, 3].map((key) =>
	$("div", { key, class: "line shape", "aria-hidden": "true" }, [
		$("span", { class: "add" }),
		$("span", { class: "name" }, [skeleton("A team of mine")]),
		$("span", { class: "players" }, [skeleton("11")]),
		$("span", { class: "time" }, [skeleton("1 March 2027 12:00")]),
	]),
);

/** A button that is nothing but its icon. */
const iconButton = (icon: string, properties: object): VNode =>
	$("button", { type: "button", ...properties }, [
		$("kv-icon", { name: icon }),
	]);

/**
 * With the picker's first order, "updated_at" and reverse set, this gives "ui--table_sorted_up". A
 * click on that column turns reverse off, and the icon becomes "ui--table_sorted_down". A column
 * that isn't sorted by gets the neutral icon.
 */
const sortIcon = ({ reverse, sort }: SavedTeams, column: string) => {
	if (sort !== column) return "ui--table_sort";
	return reverse ? "ui--table_sorted_up" : "ui--table_sorted_down";
};

/**
 * The edit button is there only in the list of all teams, the one in which isDeleting can hold.
 * Changing tabs leaves editMode as it is, so on the way back the button is still pressed.
 */
function head(picker: SavedTeams): VNode {
	const { editMode, t, tab } = picker;
	return $("div", { class: "line head" }, [
		$("span", { class: "add" }),
		$("span", { class: "name" }, [t("name")]),
		$("span", { class: "players" }, [t("players")]),
		$(
			"button",
			{
				class: "plain time",
				type: "button",
				"(click)": () => picker.sortBy("updated_at"),
			},
			[t("updated_at"), $("kv-icon", { name: sortIcon(picker, "updated_at") })],
		),
		$("span", { class: "edit" }, [
			tab === "all_my_teams" &&
				iconButton("ui--edit", {
					class: { plain: true, round: true, active: editMode },
					"aria-label": t("edit"),
					"aria-pressed": String(editMode),
					"(click)": () => picker.changeEditMode(),
				}),
		]),
	]);
}

/** Some have none. */
const nameOf = ({ t }: SavedTeams, { name }: SavedTeam): string =>
	name?.trim() || t("nameless");

/** In the list of all teams the bin takes the star's place while somebody clears up. */
function action(picker: SavedTeams, team: SavedTeam): VNode {
	const { isDeleting, t } = picker;
	const { favourite } = team;
	const name = nameOf(picker, team);
	// A busy button is marked by aria-disabled alone and still takes clicks; the picker ignores
	// those as long as the team is in its busy set.
	const isBusy = picker.busy.has(team);
	// Separate keys tell the bin and the star apart as two buttons, though they take the same
	// place.
	return isDeleting
		? iconButton("ui--trash", {
				key: "trash",
				class: "plain trash",
				"aria-label": t("delete", { name }),
				"aria-disabled": isBusy && "true",
				"(click)": () => picker.removeTeam(team),
			})
		: iconButton(favourite ? "ui--rate_solid" : "ui--rate", {
				key: "star",
				class: "plain star",
				"aria-label": t("star", { name }),
				"aria-pressed": String(favourite),
				"aria-disabled": isBusy && "true",
				"(click)": () => picker.toggle(team),
			});
}

/**
 * The first cell shows a loader for the picked team, even while teams can be deleted; the others
 * show a plus, which goes away during deletion. The player list is drawn only for an open team.
 */
function row(picker: SavedTeams, team: SavedTeam): VNode {
	const { isDeleting, picked, playerCounts, t, tournament } = picker;
	const { id, open, updatedAt } = team;
	const name = nameOf(picker, team);
	// Counts come beside the teams, by team id; a team without one shows 0.
	const count = playerCounts[id] ?? 0;
	const select = () => picker.select(team);
	return $("li", { key: id }, [
		$("div", { class: { line: true, active: open } }, [
			// The name is the keyboard's way to the same.
			$("span", { class: "add", "aria-hidden": "true", "(click)": select }, [
				team === picked
					? $("kv-loader", { key: "loader" })
					: !isDeleting &&
						$("span", { key: "add", class: "mark" }, [
							$("kv-icon", { name: "ui--add-plus" }),
						]),
			]),
			$(
				"button",
				{
					class: "plain name",
					type: "button",
					title: name,
					"(click)": select,
				},
				// One that is written from the right stands beside its plus, too.
				[$("bdi", {}, [name])],
			),
			$(
				"button",
				{
					class: "plain players",
					type: "button",
					"aria-label": `${t("players")}: ${count}`,
					"aria-expanded": String(open),
					"(click)": (event) => {
						// Handlers on the elements around the button don't get this click.
						event.stopPropagation();
						// Whether a row is open is kept on the team, not in the picker, so several
						// can be open at once.
						picker.toggleAccordion(team);
					},
				},
				[$("kv-bubble", { primary: open, subtle: !open }, [count])],
			),
			$("time", { class: "time", datetime: updatedAt }, [
				dates(updatedAt).format("lll"),
			]),
			$("span", { class: "edit" }, [action(picker, team)]),
		]),
		open && $("kv-saved-team-players", { team, tournament }),
	]);
}

const nothing = ({ t }: SavedTeams) =>
	$("div", { class: "empty" }, [
		$("kv-icon", { name: "ui--ball" }),
		t("no_teams.content"),
	]);

function list(picker: SavedTeams): Child {
	const { hasMovedUp, savedTeams, state } = picker;
	// Teams of the last answer stay on screen while the next one is awaited, and after a failure
	// too. Only when another tab's load fails does reload empty the list.
	if (savedTeams.length)
		return [
			head(picker),
			$(
				"ul",
				{ class: { moved: hasMovedUp } },
				each(savedTeams, (team) => row(picker, team)),
			),
		];
	// Only an answer can say that there are none.
	if (state === "loaded") return nothing(picker);
	// The default export already shows the failure above the list, so nothing is added here;
	// before an answer the placeholders are drawn.
	return state !== "failed" && expected;
}

/**
 * The tabs are read here, during a drawing, and not at the top level: their module imports this
 * one, so they may not be set yet when this one is evaluated.
 */
export default (picker: SavedTeams) => {
	// Pages count from 0. With a size of 10, a total of 10 needs no pagination, and 11 does.
	const { page, size, state, t, tab, total } = picker;
	const isBusy = state === "loading" || state === "late";
	return [
		$("style", {}, [css]),
		$("header", { class: "dialog-head" }, [
			$("h2", { class: "title" }, [t("selected_players")]),
			dialogCross(t),
		]),
		$(
			"kv-tabs",
			{ "bottom-bordered": true },
			tabs.map((name) =>
				$(
					"kv-tab",
					{
						key: name,
						active: name === tab,
						"(click)": () => picker.selectTab(name),
					},
					[t(name)],
				),
			),
		),
		$("div", { class: "table", "aria-busy": String(isBusy) }, [
			state === "failed" &&
				loadFailure(picker, () => picker.reload({ $reload: true })),
			state === "late" && $("kv-loader", { class: "late" }),
			list(picker),
		]),
		total > size &&
			$("kv-pagination", {
				current: page,
				size,
				total,
				"(currentChanged)": ({ current }) => picker.selectPage(current),
			}),
	];
};
