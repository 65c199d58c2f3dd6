import { $, type Child } from "../../lib/template";
import type { RealMatch } from "../../models/real-match";
import { show } from "../../services/loading/task";
import type { EditFixtures } from "./edit-fixtures";
import { isEmpty, type MatchGroup, matchesOf } from "./match-groups";
import css from "./style.css?inline";

const button = (
	label: string,
	act: () => void,
	more: { disabled?: boolean; primary?: boolean } = {},
) =>
	$(
		"kv-button",
		{ class: "small", bordered: !more.primary, ...more, "(click)": act },
		[label],
	);

function header(picker: EditFixtures) {
	const { contexts, isSingle, priceContext, selected, singleOnly, t } = picker;
	return $("header", {}, [
		!singleOnly &&
			$(
				"kv-chip-collection",
				{ noLogic: true },
				contexts.map((context) =>
					$(
						"kv-chip",
						{
							type: "radio",
							name: "gameweek-type",
							value: context,
							checked: context === priceContext,
							"(toggle)": () => {
								picker.priceContext = context;
							},
						},
						[t(`context_${context}`)],
					),
				),
			),
		$(
			"kv-toggle",
			{
				checked: picker.unsafe,
				"(toggle)": ({ checked }) => {
					picker.unsafe = checked;
				},
			},
			[t("safeties_off")],
		),
		!isSingle &&
			$(
				"kv-button",
				{
					class: "add",
					primary: true,
					disabled: isEmpty(selected),
					"(click)": () => picker.addGameweek(),
				},
				[
					t("add_matches", {
						gameweek: selected.gameweek,
						matches: matchesOf(selected).length,
					}),
				],
			),
	]);
}

/** A match with the league that it belongs to. It can be dragged onto a gameweek. */
const card = (picker: EditFixtures, match: RealMatch) => [
	$("kv-match-status", {
		match,
		"(kv-drag)": (event) => picker.drag(event, match),
	}),
	$("img", {
		class: "league",
		src: match.season?.icon,
		alt: match.season?.displayName,
	}),
];

const foldIcon = (isOpen: boolean) =>
	$("kv-icon", { name: isOpen ? "ui--collapse" : "ui--expand" });

/* --- the rounds on offer --- */

function choice(picker: EditFixtures, match: RealMatch) {
	const { groups, selected } = picker;
	const isActive = match.id in selected.matches;
	const isDisabled = !isActive && groups.conflicts(match, selected);
	const isAdded = !isActive && !isDisabled && groups.isInUse(match);
	return $("li", { key: match.id }, [
		$(
			"kv-toggle",
			{
				class: {
					match: true,
					active: isActive,
					disabled: isDisabled,
					added: isAdded,
				},
				checked: isActive,
				disabled: isDisabled || isAdded,
				preventToggle: true,
				"(toggle)": () => picker.toggle(match),
			},
			card(picker, match),
		),
	]);
}

function round(picker: EditFixtures, gameweek: number, matches: RealMatch[]) {
	const { selected, selectedRound, t } = picker;
	const isOpen = gameweek === selectedRound;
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
			$(
				"button",
				{
					class: "plain fold",
					type: "button",
					"aria-expanded": String(isOpen),
					"(click)": () => picker.foldRound(gameweek),
				},
				[
					$("span", { class: "name" }, [label]),
					count > 0 && $("span", { class: "soft" }, [t("selected", { count })]),
					foldIcon(isOpen),
				],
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
	if (matchesByGameweek.size === 0)
		return $("p", { class: "soft none" }, [t("no_gameweek")]);
	return $(
		"ul",
		{ class: "list" },
		[...matchesByGameweek].map(([gameweek, matches]) =>
			round(picker, gameweek, matches),
		),
	);
}

function offered(picker: EditFixtures) {
	const { isSingle, offer, season, t } = picker;
	const hasEvents = season?.sport === "golf" || season?.sport === "cycling";
	return $("section", { class: "offered" }, [
		!isSingle &&
			$("div", { class: "bar" }, [
				$("h3", { class: "section-title" }, [t("choose_gameweek")]),
				button(t("select_rest"), () => picker.selectAll()),
				hasEvents && [
					button(t("select_weeklies"), () =>
						picker.selectAll(({ bout }) => bout === 0),
					),
					button(t("select_dailies"), () =>
						picker.selectAll(({ bout }) => Number(bout) > 0),
					),
				],
			]),
		show(offer, () => rounds(picker), { waiting: () => $("kv-loader") }),
	]);
}

/* --- the tournament's gameweeks --- */

function mover(picker: EditFixtures, match: RealMatch, from: MatchGroup) {
	const { customGws, groups, t } = picker;
	return $("label", { class: "square move" }, [
		$("kv-icon", { name: "ui--swap" }),
		$(
			"select",
			{
				"aria-label": t("move"),
				"(change)": ({ target }) => {
					const group = customGws[(target as HTMLSelectElement).selectedIndex];
					if (group) picker.move(match, group);
				},
			},
			customGws.map((group) =>
				$(
					"option",
					{
						selected: group === from,
						disabled: group !== from && groups.conflicts(match, group),
					},
					[t("gameweek", { gameweek: group.gameweek })],
				),
			),
		),
	]);
}

const cross = (label: string, act: () => void) =>
	$(
		"button",
		{
			class: "plain square",
			type: "button",
			"aria-label": label,
			"(click)": act,
		},
		[$("kv-icon", { name: "ui--cross" })],
	);

function matches(picker: EditFixtures, group: MatchGroup) {
	const { customGws, t } = picker;
	const inOrder = matchesOf(group).sort(
		(a, b) => Number(a.startTime) - Number(b.startTime),
	);
	return $(
		"ul",
		{},
		inOrder.map((match) =>
			$("li", { class: "match", key: match.id }, [
				card(picker, match),
				customGws.length > 1 && mover(picker, match, group),
				cross(t("remove"), () => picker.takeOut(match, group)),
			]),
		),
	);
}

function gameweek(picker: EditFixtures, group: MatchGroup) {
	const { editedRound, isSingle, t } = picker;
	const isOpen = isSingle || group.gameweek === editedRound;
	const count = matchesOf(group).length;
	const label = $("span", { class: "name" }, [
		t("gameweek", { gameweek: group.gameweek }),
	]);
	return $(
		"li",
		{
			class: "gameweek",
			key: group.gameweek,
			"(kv-drop)": (event) => picker.drop(event, group),
		},
		[
			$("div", { class: "head" }, [
				isSingle
					? label
					: [
							$(
								"button",
								{
									class: "plain fold",
									type: "button",
									"aria-expanded": String(isOpen),
									"(click)": () => picker.fold(group),
								},
								[
									label,
									$("span", { class: "soft" }, [t("selected", { count })]),
									foldIcon(isOpen),
								],
							),
							cross(t("remove"), () => picker.removeGameweek(group)),
						],
			]),
			isOpen && matches(picker, group),
		],
	);
}

function chosen(picker: EditFixtures) {
	const { customGws, isSingle, t } = picker;
	return $("section", { class: "chosen" }, [
		!isSingle &&
			$("div", { class: "bar" }, [
				$("h3", { class: "section-title" }, [
					t("custom_count", { count: customGws.length }),
				]),
				button(t("clear_all"), () => picker.clearAll(), {
					disabled: customGws.length === 0,
				}),
			]),
		$(
			"ul",
			{ class: "list" },
			customGws.map((group) => gameweek(picker, group)),
		),
	]);
}

export default (picker: EditFixtures) => [
	$("style", {}, [css]),
	header(picker),
	$("div", { class: "columns" }, [offered(picker), chosen(picker)]),
];
