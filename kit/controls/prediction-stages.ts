/*
 * Shows a bar of stages in two views, with a listener that makes the chosen stage the active one.
 */
import stages, {
	type Stage,
} from "../../kvw/source/molecules/prediction-stages/prediction-stages";
import type { Control } from "../control";

const way: Stage[] = [
	{ title: "groupstage", completed: true },
	{ title: "qualifications", completed: true },
	{ title: "playoff", active: true },
	{ title: "bonus_questions" },
];

/** A host that goes wherever it is told. */
const bar = (dashboardView: boolean) => () => {
	const element = stages({ stages: way, dashboardView });
	// Each event starts again from way, which is never changed, so only the flag moves: after
	// choosing "groupstage", "playoff" is inactive and the completed flags stay.
	element.addEventListener("stageChanged", ({ nextStage }) => {
		element.stages = way.map(({ active, ...stage }) => ({
			...stage,
			active: stage.title === nextStage.title,
		}));
	});
	return element;
};

export default {
	title: "Stages of a forecast",
	examples: {
		"While somebody enters": bar(false),
		"On a dashboard": bar(true),
	},
} satisfies Control;
