/*
 * Draws the wizard in which a user makes forecasts, as a list of nodes built from the state of a
 * PredictionGames element. An unknown game ends in a dead end at once; otherwise come header, main
 * part and sidebar, with content filling the main part through show and the task wizard.start.
 * There an obstacle goes before score guessing, and that before the steps. A press on a step goes
 * back to the wizard, which holds the active one.
 */
import { $, type Child, type VNode } from "../../lib/template";
import { show } from "../../services/loading/task";
import { withCurrency } from "../../services/texts/money";
import { deadEnd, isUnknownGame } from "../../services/tournaments/dead-end";
import type { StepTitle } from "./forecast-builder";
import type { PredictionGames } from "./prediction-games";
import { groupStage } from "./screen/group-stage";
import { playOff } from "./screen/play-off";
import { qualifications } from "./screen/qualifications";
import { bonusQuestions, guessScore } from "./screen/questions";
import { sidebar } from "./screen/sidebar";
import { amount } from "./screen/step-head";
import css from "./style.css?inline";

function header({ questions, t, tournament }: PredictionGames): VNode {
	// A tournament that isn't there yet gets the general words, so prizePool further down is read
	// from one that exists.
	if (!tournament?.isGuessScore)
		return $("header", { class: "intro" }, [
			$("h1", {}, [t("predictions_game")]),
			$("p", {}, [t("make_choice")]),
		]);
	return $("header", { class: "intro" }, [
		$("h1", {}, [t("prediction-questions")]),
		$("p", {}, [
			`${t("make_choice-questions", { answers: questions.length })} `,
			$("b", {}, [withCurrency(t, amount(tournament.prizePool))]),
		]),
		$("kv-icon", { name: "ui--guess_score" }),
	]);
}

const steps = (wizard: PredictionGames): VNode =>
	$(
		"ol",
		{ class: "steps" },
		wizard.predictionSteps.map(({ completed, title }, index) => {
			// The active step is told by title, but a press sets it by index, so the index must be
			// that of predictionSteps.
			const active = wizard.isActiveStep(title);
			return $("li", { key: title, class: { active, done: completed } }, [
				$(
					"button",
					{
						class: "plain step",
						type: "button",
						"aria-current": active && "step",
						"(click)": () => wizard.setActiveStep(index),
					},
					[
						$("span", { class: "disc" }, [
							completed ? $("kv-icon", { name: "ui--check-ic" }) : index + 1,
						]),
						$("span", { class: "wide" }, [wizard.t(title)]),
						$("span", { class: "short" }, [wizard.t(`${title}_device`)]),
					],
				),
			]);
		}),
	);

/**
 * The Record type demands a screen for each StepTitle; group stage and quarterfinal share one.
 */
const screens: Record<StepTitle, (wizard: PredictionGames) => Child> = {
	groupstage: groupStage,
	quarterfinal: groupStage,
	qualifications,
	playoff: playOff,
	bonus_questions: bonusQuestions,
};

/** Whoever has an entry can follow it. */
function wayOn(wizard: PredictionGames) {
	const { isNew, team, tournament } = wizard;
	if (isNew) return undefined;
	const address = wizard.link("predictions-dashboard", { team, tournament });
	return ["to_dashboard", address] as const;
}

function content(wizard: PredictionGames): Child {
	const { obstacle } = wizard;
	if (obstacle) return deadEnd(wizard, obstacle, wayOn(wizard));
	if (wizard.tournament?.isGuessScore) return guessScore(wizard);
	// An index outside predictionSteps gives undefined, and then the step bar stands without a
	// screen.
	const step = wizard.predictionSteps[wizard.activeStep];
	return [
		steps(wizard),
		step && $("div", { class: "screen" }, [screens[step.title](wizard)]),
	];
}

export default (wizard: PredictionGames) => {
	const style = $("style", {}, [css]);
	// Tested outside show, so that header and sidebar give way too.
	if (isUnknownGame(wizard.start.failure))
		return [style, deadEnd(wizard, "no_such_game")];
	return [
		style,
		header(wizard),
		$("main", { class: { questions: wizard.tournament?.isGuessScore } }, [
			show(wizard.start, () => content(wizard)),
		]),
		sidebar(wizard),
	];
};
