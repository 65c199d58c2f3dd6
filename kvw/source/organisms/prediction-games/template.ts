import { $ } from "../../lib/template";
import { show } from "../../services/loading/task";
import type { PredictionGames } from "./prediction-games";
import css from "./style.css?inline";

export default (wizard: PredictionGames) => {
	const { activeStep, canSubmit, isSubmitting, predictionSteps, t } = wizard;
	return [
		$("style", {}, [css]),
		$("h1", {}, [t("predictions_game")]),
		show(wizard.start, () =>
			$(
				"ol",
				{ class: "steps" },
				predictionSteps.map(({ completed, title }, index) =>
					$(
						"li",
						{ class: { active: index === activeStep, done: completed } },
						[
							$("button", { "(click)": () => wizard.setActiveStep(index) }, [
								t(title),
							]),
						],
					),
				),
			),
		),
		$(
			"kv-button",
			{
				disabled: !canSubmit || isSubmitting,
				"(click)": () => wizard.submit(),
			},
			[wizard.participateBtnTitle],
		),
	];
};
