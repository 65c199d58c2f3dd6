/*
 * Draws the content of a Quizard: styles, a tab bar, a heading and, once there is a gameweek, the
 * results and the team. Both panels are built whichever tab is selected; selectedTab only sets the
 * active tab and the team_visible class. Clicks go back to the quiz through selectTab and close.
 */
import { $, type VNode } from "../../lib/template";
import type { Quizard } from "./quizard";
import results from "./results";
import css from "./style.css?inline";
import team from "./team";

const cross = (quiz: Quizard): VNode =>
	$(
		"button",
		{
			class: "plain square close",
			type: "button",
			"aria-label": quiz.t("@modal.close"),
			"(click)": () => quiz.close(),
		},
		[$("kv-icon", { name: "ui--cross" })],
	);

/** On narrow screens one panel shows at a time. */
const tabBar = (quiz: Quizard): VNode => {
	const { selectedTab, t } = quiz;
	// Any value other than "teamTab", undefined included, counts as the results tab.
	const isTeam = selectedTab === "teamTab";
	return $("nav", {}, [
		$("kv-tabs", {}, [
			$(
				"kv-tab",
				{
					class: { active: !isTeam },
					"(click)": () => quiz.selectTab("resultsTab"),
				},
				[t("select_results")],
			),
			// A team has to be made first: the button below the results leads there.
			$("kv-tab", { class: { active: isTeam, disabled: !isTeam } }, [
				t("your_team"),
			]),
		]),
		cross(quiz),
	]);
};

export default (quiz: Quizard) => {
	const { gameweek, selectedTab, t } = quiz;
	return [
		$("style", {}, [css]),
		tabBar(quiz),
		$("header", {}, [$("h2", { class: "title" }, [t("results")]), cross(quiz)]),
		gameweek &&
			$(
				"div",
				{ class: { layout: true, team_visible: selectedTab === "teamTab" } },
				[results(quiz), team(quiz, gameweek)],
			),
	];
};
