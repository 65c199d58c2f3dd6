/*
 * Draws the stages as a numbered list of buttons, whose presses are emitted for the host to act
 * on.
 */
import { $ } from "../../lib/template";
import screen from "../../services/page/screen";
import type { PredictionStages } from "./prediction-stages";
import css from "./style.css?inline";

export default (bar: PredictionStages) => {
	const { dashboardView, stages = [], t } = bar;
	// Without an active stage this is -1: no step is highlighted and `currentStage` is undefined.
	const current = stages.findIndex(({ active }) => active);
	const currentStage = stages[current];
	return [
		$("style", {}, [css]),
		$(
			"ol",
			{ class: { steps: true, apart: dashboardView } },
			stages.map((stage, index) => {
				const { completed, title } = stage;
				// A repeated title takes the place of its first occurrence, so a later step lights
				// up along with the earlier one. `aria-current` goes by the index instead, and so
				// marks one step at most.
				const place = stages.findIndex((one) => one.title === title);
				const isActive = dashboardView ? place === current : place <= current;
				return $("li", { class: { active: isActive, done: completed } }, [
					$(
						"button",
						{
							class: "plain step",
							type: "button",
							"aria-current": index === current && "step",
							"(click)": () =>
								bar.emit("stageChanged", { currentStage, nextStage: stage }),
						},
						[
							$("span", { class: "disc" }, [
								completed ? $("kv-icon", { name: "ui--check-ic" }) : index + 1,
							]),
							t(screen.isMobile ? `${title}_device` : title),
						],
					),
				]);
			}),
		),
	];
};
