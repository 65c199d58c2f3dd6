/*
 * Draws the step in which people forecast the scores of the group matches, with the table that
 * follows from them. `groupStage` hands each group to `wizard.drawings.of` with a function that
 * calls `group`, and this puts together the list of matches, the standings and the teams that go
 * on. Nothing is kept here: scores, tables and the chosen tab are read from the wizard, and input
 * goes back to it through `setScore` and `selectTab`. The play-off and the qualifications borrow
 * `crest`.
 */
import { $, type Child, type VNode } from "../../../lib/template";
import type { RealTeam } from "../../../models/real-team";
import {
	goalDifference,
	type Standing,
} from "../../../services/forecasts/standings";
import dates from "../../../services/texts/dates";
import type { Group } from "../groups";
import type { ForecastMatch } from "../matches";
import type { PredictionGames } from "../prediction-games";
import { about, difference, hint, progress, stepHead } from "./step-head";

/**
 * The empty `alt` keeps screen readers from announcing the picture, as the callers here write a
 * name beside it.
 */
export const crest = ({ icon }: RealTeam): VNode =>
	$("img", { class: "crest", src: icon, alt: "", loading: "lazy" });

/** A point, a sign or a letter would stand in the field, and not in the forecast. */
function onlyDigits(event: InputEvent): void {
	// One character that isn't a digit refuses the whole input, so "12" passes and "1a" doesn't. A
	// deletion carries null as its data and passes as an empty text.
	if (/\D/.test(event.data ?? "")) event.preventDefault();
}

/** The next digit takes the place of a score, and isn't added to it. */
function selectScore({ target }: Event): void {
	// The listener sits on the whole list of matches, so a press may land on a name or a crest,
	// which can't be selected.
	if (target instanceof HTMLInputElement) target.select();
}

function match(wizard: PredictionGames, one: ForecastMatch): VNode {
	const { awayTeam, homeTeam, isPredicted, score, startTime } = one;
	const pairing = `${homeTeam?.name} – ${awayTeam.name}`;
	// `score` holds the home goals at 0 and the away goals at 1. With `??` a forecast of 0 stays a
	// 0, and only a missing score empties the field, which then shows the placeholder.
	const field = (side: "home" | "away", team?: RealTeam) =>
		$("kv-form-control", {
			class: ["score-field", { empty: !isPredicted }],
			placeholder: "0",
			maxlength: 2,
			inputmode: "numeric",
			"aria-label": `${team?.name}: ${pairing}`,
			"[value]": score[side === "home" ? 0 : 1] ?? "",
			"(valueChanged)": (event) => wizard.setScore(event, one, side),
		});
	const share = (side: "homeTeam" | "draw" | "awayTeam") => {
		const { className, value } = wizard.matchStatisticBySide(one, side);
		return $("span", { class: className }, [value]);
	};
	// The match object itself is the key, and a match without a start time simply lacks the `time`
	// element. That element carries the ISO time for machines and the local time for readers.
	return $("li", { key: one, class: "forecast" }, [
		startTime &&
			$("time", { class: "when", datetime: startTime.toISOString() }, [
				$("kv-icon", { name: "ui--clock" }),
				startTime.local().format("DD MMM YYYY HH:mm"),
			]),
		$("span", { class: "home" }, [
			$("span", { class: "name" }, [homeTeam?.name]),
			homeTeam && crest(homeTeam),
		]),
		$("span", { class: "fields" }, [
			field("home", homeTeam),
			"–",
			field("away", awayTeam),
		]),
		$("span", { class: "away" }, [
			crest(awayTeam),
			$("span", { class: "name" }, [awayTeam.name]),
		]),
		$("span", { class: "shares" }, [
			share("homeTeam"),
			share("draw"),
			share("awayTeam"),
		]),
	]);
}

/**
 * `index` counts from 0, so rows 0 and 1 are marked as going on and carry a medal, while the third
 * row, with index 2, prints 3.
 */
function standing(
	wizard: PredictionGames,
	row: Standing,
	index: number,
): VNode {
	const { lostGoals, matchesPlayed, points, team, winGoals } = row;
	// A difference of 2 gives the class "positive" and the text "+2"; 0 gives no class and a plain
	// "0".
	const [sign, text] = difference(goalDifference(row));
	return $("tr", { key: team, class: { "goes-on": index < 2 } }, [
		$("td", {}, [
			index < 2
				? $("kv-icon", {
						class: "medal default-col",
						name: wizard.getMedalIcon(index),
					})
				: index + 1,
		]),
		$("td", { class: "team" }, [crest(team), team.name]),
		$("td", {}, [matchesPlayed]),
		$("td", {}, [`${winGoals} - ${lostGoals}`]),
		$("td", { class: sign }, [text]),
		$("td", {}, [points]),
	]);
}

/**
 * The order must match that of the cells in `standing`. Each name is also the key of its heading's
 * text.
 */
const columns = ["pos", "team", "matches", "goals", "diff", "pts"];

/**
 * The rows take their position from their place in `teamsByRank`, so that list has to arrive in
 * the order of the ranks.
 */
const table = (wizard: PredictionGames, { teamsByRank }: Group): VNode =>
	$("table", { class: "standings" }, [
		$("thead", {}, [
			$(
				"tr",
				{},
				columns.map((name) =>
					$("th", { class: { team: name === "team" } }, [wizard.t(name)]),
				),
			),
		]),
		$(
			"tbody",
			{},
			teamsByRank.map((row, index) => standing(wizard, row, index)),
		),
	]);

/** The two teams that the table sends on. */
function winners(wizard: PredictionGames, { groupWinners }: Group): Child {
	const { t, tournament } = wizard;
	const isRanked = Boolean(wizard.pointsForTablePosition);
	// Other sports get no such block. A tournament that isn't there, or that names no sport,
	// counts as football.
	if ((tournament?.sport ?? "football") !== "football") return undefined;
	// The bubble with points appears only where the wizard has points for table positions; the
	// heading below changes its text by the same condition.
	const line = (key: unknown, icon: VNode, name: string, points: number) =>
		$("p", { key, class: "winner" }, [
			icon,
			name,
			isRanked && $("kv-bubble", { subtle: true }, [points]),
		]);
	const unknown = () =>
		$("kv-icon", { class: "crest", name: "ui--logo-placeholder" });
	// With fewer than two winners both lines are placeholders, even if one team is known already.
	return $("div", { class: "winners" }, [
		$("h4", {}, [t(isRanked ? "expected_to_playoff" : "expected_to_next")]),
		groupWinners.length < 2
			? ["group_first", "group_second"].map((key) =>
					line(key, unknown(), t(key), 0),
				)
			: groupWinners.map(({ points, team }) =>
					line(team, crest(team), team.name, points),
				),
	]);
}

/**
 * The tab's name also ends up in the class `shows-matches` or `shows-group` of the section, so
 * renaming one here affects that class too.
 */
const tabs = (wizard: PredictionGames, name: string, active: string): VNode =>
	$(
		"kv-tabs",
		{ class: "halves", "bottom-bordered": true },
		(["matches", "group"] as const).map((tab) =>
			$(
				"kv-tab",
				{
					key: tab,
					active: tab === active,
					"(click)": () => wizard.selectTab(name, tab),
				},
				[`${wizard.t(tab)} ${wizard.t("results")}`],
			),
		),
	);

function group(wizard: PredictionGames, one: Group): VNode {
	const { t } = wizard;
	const isRanked = Boolean(wizard.pointsForTablePosition);
	const { completed, matches, name } = one;
	// Until somebody chooses a tab for this group, its matches are shown.
	const active = wizard.activeTab[name] ?? "matches";
	// A function, because the hint is drawn twice in a ranked group, above the tabs and in the
	// card of results, and each place gets its own node.
	const state = () =>
		hint(completed, t(completed ? "group_completed" : "hint_complete_scores"));
	const looks = { unranked: !isRanked };
	// Both cards are drawn whichever tab is active; the choice shows only in the class of the
	// section. This is why `winners` is called in each card.
	return $(
		"section",
		{ key: name, class: ["group", `shows-${active}`, looks] },
		[
			about(
				$("h3", { id: name, class: "title" }, [`${t("group")} ${name}`]),
				state(),
			),
			isRanked && tabs(wizard, name, active),
			$("div", { class: "card matches" }, [
				$(
					"ul",
					{
						class: "forecasts",
						"(beforeinput)": onlyDigits,
						"(click)": selectScore,
					},
					matches.map((one) => match(wizard, one)),
				),
				winners(wizard, one),
			]),
			$("div", { class: "card results" }, [
				isRanked && [
					about($("h4", { class: "heading" }, [t("groups_results")]), state()),
					table(wizard, one),
				],
				winners(wizard, one),
			]),
		],
	);
}

/** The scores of all groups, each with its table. */
export function groupStage(wizard: PredictionGames): Child {
	const { groupStagePredicitons: groups, t } = wizard;
	// Texts and the names of teams come with the language's table.
	const shared = [wizard.predictionStats, dates.locale(), t("group")];
	// The bubbles of `progress` carry the group's name as their id, the same that `group` sets on
	// its `h3`, so both have to change together. The list for `drawings.of` ends with the tab of
	// that one group: choosing a tab alters the list of this group and not those of the others.
	return [
		stepHead(wizard, {
			marker: "groupstage",
			title: t("groups"),
			progress: progress(
				wizard,
				groups.map(({ completed, name }) => ({
					id: name,
					label: name,
					isComplete: completed,
				})),
			),
			canFill: true,
		}),
		groups.map((one) =>
			wizard.drawings.of(one, [...shared, wizard.activeTab[one.name]], () =>
				group(wizard, one),
			),
		),
	];
}
