/*
 * Draws the tab in which results are chosen: a row for each match, and a button that leads on to
 * the team. It keeps no state: toggles show what the quiz has selected, and presses call methods
 * of the quiz, which changes its selection and renders again. Rows of football matches also have a
 * part for options, whose markup the quiz relies on when a result is taken back.
 */
import { $, type Child, type VNode } from "../../lib/template";
import type { RealMatch } from "../../models/real-match";
import type { RealTeam } from "../../models/real-team";
import { loadFailure } from "../../services/loading/load-failure";
import type { Option, Side } from "./outlook";
import type { Quizard } from "./quizard";

/** By this attribute a match's row is found. */
const row = ({ id }: RealMatch): object => ({ match: id });

const emblem = (src?: string): VNode =>
	$("img", { class: "emblem", src, alt: "" });

/**
 * The three possible results as toggles. Whether one is checked comes from isSide, which is false
 * for a result that is leaving, so the toggle goes out at once while the details still slide.
 */
function sides(quiz: Quizard, match: RealMatch): VNode {
	const toggle = (side: Side, content: readonly Child[]) =>
		$(
			"kv-toggle",
			{
				class: side,
				"radio-text": true,
				"prevent-toggle": true,
				checked: quiz.isSide(match, side),
				"(toggle)": () => quiz.selectMatch(match, side),
			},
			[$("span", { class: "side" }, content)],
		);
	const name = (team?: RealTeam) => $("span", { class: "name" }, [team?.name]);
	const { awayTeam, homeTeam } = match;
	return $(
		"div",
		{
			class: "sides",
			role: "group",
			"aria-label": `${homeTeam?.name} – ${awayTeam.name}`,
		},
		[
			toggle("homeTeam", [name(homeTeam), emblem(homeTeam?.icon)]),
			toggle("draw", [quiz.t("draw")]),
			toggle("awayTeam", [emblem(awayTeam.icon), name(awayTeam)]),
		],
	);
}

/** How it comes to the result. */
function details(quiz: Quizard, match: RealMatch): VNode {
	const { selected, t } = quiz;
	const choice = selected[match.id];
	const isLeaving = quiz.isLeaving(match);
	// An option may be a word or a list of one. String(["chaos"]) is "chaos", so key and check
	// work alike for both, while selectOptions gets the original and treats the two differently.
	const toggle = (text: string, icon: string, option: Option | Option[]) =>
		$(
			"kv-toggle",
			{
				key: String(option),
				"radio-text": true,
				"prevent-toggle": true,
				checked: choice?.options.includes(String(option) as Option),
				"(toggle)": () => quiz.selectOptions(match, option),
			},
			[
				$("span", { class: "option" }, [
					$("kv-icon", { name: icon }),
					$("span", {}, [t(text)]),
				]),
			],
		);
	// A result that is being taken back still has its choice here, so this text comes only after
	// the slide.
	if (!choice) return $("span", { class: "disregard soft" }, [t("disregard")]);
	// Draws pass lists, so "stalemate" replaces "chaos": a draw can't have both. Winners pass
	// single words, which add up to "many" and "clean" together.
	const isDraw = choice.side === "draw";
	// The quiz finds this panel by its class "details" inside the row and waits for its animations
	// before it drops the choice. Inert keeps the options from being pressed meanwhile.
	return $(
		"div",
		{
			class: {
				details: true,
				show_details: !isLeaving,
				hide_details: isLeaving,
			},
			inert: isLeaving,
		},
		[
			$(
				"span",
				{ class: "emblems" },
				isDraw
					? [emblem(match.homeTeam?.icon), emblem(match.awayTeam.icon)]
					: [emblem(quiz.matchIcon(match))],
			),
			isDraw
				? toggle("score_many", "ui--score_many", ["chaos"])
				: toggle("win_big", "ui--win_big", "many"),
			isDraw
				? toggle("keep_clean", "ui--keep_clean_sheet", ["stalemate"])
				: toggle("keep_clean", "ui--keep_clean_sheet", "clean"),
		],
	);
}

const step = (title: string, subtitle: string): VNode =>
	$("div", { class: "step" }, [
		$("h3", {}, [title]),
		$("span", { class: "soft" }, [subtitle]),
	]);

function matches(quiz: Quizard, isFootball: boolean): VNode {
	const { realMatches, t } = quiz;
	// Failure comes before the missing list, as a failed first load leaves no list either and
	// would otherwise look like one that is still running.
	if (quiz.loading.state === "failed")
		return loadFailure(quiz, () => quiz.loadAgain());
	// No list means that the answer is still awaited, whereas an empty one means a round without
	// matches. The text only gives the placeholder bars their width.
	if (!realMatches)
		return $(
			"div",
			{ class: "list", "aria-busy": "true" },
			[1, 2, 3, 4, 5].map(() =>
				$("div", { class: "match", "aria-hidden": "true" }, [
					$("span", { class: "skeleton" }, ["Home team draw away team"]),
				]),
			),
		);
	if (!realMatches.length)
		return $("div", { class: "empty" }, [
			$("kv-icon", { name: "ui--calendar" }),
			t("no_matches"),
		]);
	return $(
		"div",
		{ class: "list" },
		realMatches.map((match) =>
			$("div", { key: match.id, class: "match", ...row(match) }, [
				sides(quiz, match),
				isFootball && details(quiz, match),
			]),
		),
	);
}

/** The round's matches, and what is expected of them. */
export default (quiz: Quizard): VNode => {
	const { canGenerate, t, tournament } = quiz;
	// Without a tournament this is false, and the options and their step are left out.
	const isFootball = tournament?.sport === "football";
	return $(
		"section",
		{
			class: { panel: true, resultsTab: true, detailed: isFootball },
			tabindex: -1,
			"aria-label": t("select_results"),
		},
		[
			$("div", { class: "steps" }, [
				step(t("select_teams"), t("time_span", quiz.timespan())),
				isFootball && step(t("priority"), t("advanced")),
			]),
			matches(quiz, isFootball),
			$("footer", { class: "next" }, [
				$(
					"kv-button",
					{
						accent: true,
						bloat: true,
						disabled: !canGenerate,
						"(click)": () => quiz.clickBtn(),
					},
					[t("generate")],
				),
			]),
		],
	);
};
