/*
 * Draws the forecast part of the predictions dashboard: a head with actions, the entry's name,
 * tabs and points, and under it the forecast itself. All of it is read from the dashboard at each
 * drawing, and no state is kept here. A press on a tab calls selectStep, which sets activeStep and
 * renders again; the points and the panel both follow from activeStep.
 */
import { withModule } from "../../atoms/module-loader/module-loader";
import { e } from "../../lib/e";
import { $, type Child } from "../../lib/template";
import type { Tournament } from "../../models/tournament";
import { show } from "../../services/loading/task";
import { modal } from "../../services/overlays/modal";
import screen from "../../services/page/screen";
import { action } from "../dashboard/action";
import type { Step } from "./followed-forecast";
import type { PredictionsDashboard } from "./predictions-dashboard";

/** Most visits don't look at it, so its module comes with the press. */
function showRulesModal({ t, tournament }: PredictionsDashboard) {
	const sheet = e("kv-sport-rules-predictions", { tournament, showTabs: true });
	const load = () =>
		import("../../molecules/sport-rules-predictions/sport-rules-predictions");
	const header = t("scoring_system");
	modal(withModule(sheet, load), { class: "small", header });
}

const actions = (dashboard: PredictionsDashboard): Child => {
	// The edit button is left out for somebody else's entry, and for one's own once the status is
	// no longer "waiting". The address is worked out at drawing, not at the press.
	const { canEditFantasyTeam, linkEditPrediction, t } = dashboard;
	return $("div", { class: "actions" }, [
		action("standings", "ui--hamburger", t("show_ranking"), () =>
			dashboard.toggleRanking(),
		),
		canEditFantasyTeam &&
			action("edit", "ui--swap", t("edit_prediction"), () =>
				dashboard.goto(linkEditPrediction),
			),
		action("scoring", "ui--info", t("scoring_system"), () =>
			showRulesModal(dashboard),
		),
	]);
};

function nameOf({ hasTables, t }: PredictionsDashboard, step: Step): string {
	// Without tables the first part bears the quarterfinal's name, and this returns before the
	// mobile suffix is added. Otherwise "playoff" becomes "playoff_device" on mobile.
	if (step === "groupstage" && !hasTables) return t("quarterfinal");
	return t(screen.isMobile ? `${step}_device` : step);
}

const tabs = (dashboard: PredictionsDashboard): Child => {
	const { activeStep, steps } = dashboard;
	return $(
		"ol",
		{ class: "steps" },
		steps.map((step, index) =>
			$("li", { key: step, class: { active: step === activeStep } }, [
				$(
					"button",
					{
						class: "plain step",
						type: "button",
						"aria-current": step === activeStep && "step",
						"(click)": () => dashboard.selectStep(step),
					},
					[
						$("span", { class: "disc", "aria-hidden": "true" }, [index + 1]),
						nameOf(dashboard, step),
					],
				),
			]),
		),
	);
};

const earned = ({ predictionRulesList, t }: PredictionsDashboard): Child =>
	$(
		"dl",
		{ class: "earned" },
		predictionRulesList.map(({ title, totalTeamPoints: points }) =>
			$("div", { key: title }, [
				$("dt", {}, [t(title)]),
				$("dd", {}, [`${points} ${t("pts")}`]),
			]),
		),
	);

/**
 * A new Step needs its element here too, as forecast looks the tag up by activeStep.
 */
const panels = {
	groupstage: "kv-dashboard-group-stage",
	playoff: "kv-dashboard-playoff-stage",
	bonus_questions: "kv-dashboard-question-stage",
} as const;

const nothing = ({ t }: PredictionsDashboard, why: string): Child =>
	$("div", { class: "card empty" }, [
		$("kv-icon", { name: "ui--no-team" }),
		$("p", {}, [t(why)]),
	]);

function forecast(
	dashboard: PredictionsDashboard,
	tournament: Tournament,
): Child {
	const { activeStep, isHidden, showUserPredictions, team } = dashboard;
	if (!team) return nothing(dashboard, "without_entry");
	// The status may move on after loading: somebody else's entry loaded at "waiting" and drawn at
	// "in_progress" passes showUserPredictions, yet isHidden holds until the forecast is loaded
	// again.
	if (isHidden || !showUserPredictions)
		return $("kv-no-peeking", {
			class: ["card", tournament.sport],
			tournament,
			team,
		});
	// An answer with neither predictions nor answers leaves activeStep undefined, so such an entry
	// gets the card for empty ones.
	return show(
		dashboard.forecast,
		() =>
			activeStep
				? $(panels[activeStep], { key: activeStep, team })
				: nothing(dashboard, "empty_entry"),
		{ waiting: () => $("kv-loader", { class: "waiting" }) },
	);
}

/** What can be done with the entry, what it has earned, and the part of it that is chosen. */
export const forecastSection = (
	dashboard: PredictionsDashboard,
	tournament: Tournament,
): Child => {
	// Until the forecast has its answer both lists are empty, so tabs and points are missing; a
	// single part gets no tabs either.
	const { predictionRulesList, steps, team } = dashboard;
	return $("div", { class: "forecast" }, [
		$("section", { class: "card head" }, [
			actions(dashboard),
			team && $("h2", { class: "title", dir: "auto" }, [team.displayName]),
			steps.length > 1 && tabs(dashboard),
			predictionRulesList.length > 0 && earned(dashboard),
		]),
		forecast(dashboard, tournament),
	]);
};
