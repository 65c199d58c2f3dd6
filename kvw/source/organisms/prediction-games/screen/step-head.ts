import { $, type Child, type VNode } from "../../../lib/template";
import type { PredictionGames } from "../prediction-games";

interface Bubble {
	/** Of the element that a press leads to. */
	id: string | number;
	label: string | number;
	isComplete: boolean;
}

/** How far the parts of a step have come. A press leads to the part. */
export const progress = (
	wizard: PredictionGames,
	bubbles: readonly Bubble[],
): VNode =>
	$(
		"div",
		{ class: "progress" },
		bubbles.map(({ id, isComplete, label }) =>
			$(
				"button",
				{
					class: "plain",
					type: "button",
					key: id,
					"(click)": () => wizard.scrollToEl(id),
				},
				[
					$(
						"kv-bubble",
						{
							class: { completed: isComplete },
							danger: !isComplete,
							primary: isComplete,
						},
						[label],
					),
				],
			),
		),
	);

interface Head {
	/** Marks the head, which stays above the content that it leads to. */
	marker: string;
	title: Child;
	progress: Child;
	/** Whether the rest can be filled in: an earlier step may still keep everybody from it. */
	canFill: boolean;
}

/** The head of a step, with the way to the steps beside it. It stays the same element: so does the focus. */
export function stepHead(
	wizard: PredictionGames,
	{ canFill, marker, progress, title }: Head,
): VNode {
	const { activeStep, predictionSteps, t } = wizard;
	const isDone = predictionSteps[activeStep]?.completed;
	const button = (
		name: string,
		press: (() => void) | undefined,
		icon: string,
	) => {
		const isNext = name === "next";
		const drawing = $("kv-icon", { name: icon });
		return $(
			"kv-button",
			{
				key: name,
				class: name,
				bordered: true,
				primary: isNext && isDone,
				disabled: !press,
				"(click)": press,
			},
			[!isNext && drawing, t(name), isNext && drawing],
		);
	};
	return $("header", { class: ["step-head", `js-${marker}`] }, [
		$("h2", { class: "title" }, [title]),
		progress,
		$("div", { class: "buttons" }, [
			button("tournament_info", () => wizard.showTournamentInfo(), "ui--info"),
			button(
				"autocomplete",
				canFill && !isDone ? () => wizard.completeStep() : undefined,
				"ui--bolt",
			),
			!wizard.isStepFirst &&
				button("prev", () => wizard.prevStep(activeStep), "ui--left"),
			!wizard.isStepLast &&
				button("next", () => wizard.nextStep(activeStep), "ui--right"),
		]),
	]);
}

/** What a part is about, and whether it is complete. */
export const about = (title: VNode, hint: VNode): VNode =>
	$("div", { class: "about" }, [title, hint]);

/** Whether a part is complete, or what it lacks. */
export const hint = (isComplete: boolean, text: string): VNode =>
	$("p", { class: ["hint", { completed: isComplete }] }, [
		isComplete && $("kv-icon", { name: "ui--check-ic" }),
		text,
	]);

/** A difference with its sign. */
export const difference = (value: number): [string, string] => [
	value > 0 ? "positive" : value < 0 ? "negative" : "",
	value > 0 ? `+${value}` : String(value),
];

/** A sum of money, always with its small change. */
export const amount = (value = 0): string => value.toFixed(2);
