/*
 * Draws the play-off, one section for each code in `playoffList`, with a button for each team that
 * can be picked there. A press goes to `wizard.togglePlayoff`, and the picks, the counts and the
 * completed stages are read back from the wizard at the next drawing. As long as the first stage
 * has no teams, a message may tell which earlier step is unfinished.
 */
import { $, type Child, type VNode } from "../../../lib/template";
import { isSecond } from "../../../services/page/double-click";
import type { PlayoffEntry } from "../play-off";
import type { PredictionGames } from "../prediction-games";
import { crest } from "./group-stage";
import { about, hint, progress, stepHead } from "./step-head";

function card(
	wizard: PredictionGames,
	code: string,
	entry: PlayoffEntry,
	isFull: boolean,
): VNode {
	const { qualified, team } = entry;
	// With 2 of 2 picked, the remaining teams are marked as disabled while the picked ones can
	// still be released. Only `aria-disabled` is set, so the button keeps its focus and its
	// listener, and a press still reaches `togglePlayoff`.
	const disabled = isFull && !qualified ? "true" : undefined;
	// `isSecond` comes first so that the second press of a double click doesn't take back what the
	// first one did.
	return $(
		"button",
		{
			key: team,
			class: ["plain pick", { active: qualified, disabled }],
			type: "button",
			"aria-pressed": String(qualified),
			"aria-disabled": disabled,
			"(click)": (event) =>
				isSecond(event) || wizard.togglePlayoff(entry, code),
		},
		[
			crest(team),
			$("span", { class: "who" }, [
				$("span", { class: "name" }, [
					team.id > 0 ? team.name : wizard.t("team"),
				]),
			]),
			qualified &&
				$("span", { class: "mark" }, [$("kv-icon", { name: "ui--tick" })]),
		],
	);
}

function stage(wizard: PredictionGames, code: string): VNode {
	const { t } = wizard;
	const entries = wizard.getPlayoffPredictions(code);
	const count = wizard.getQualified(code).length;
	// A stage without a number of its own asks for one winner.
	const required = wizard.playoffRequired[code] ?? 1;
	const isComplete = Boolean(wizard.isStageCompleted[code]);
	// Where only one wins, a press on the other team takes the pick there.
	const isFull = required > 1 && count === required;
	// The id is what the bubbles in `playOff` lead to. The counter reads "1 / 2" after one of two
	// picks.
	return $(
		"section",
		{ key: code, class: { stage: true, empty: !entries.length } },
		[
			about(
				$("h3", { id: code, class: "title" }, [
					t(`choose_winners_${code}`),
					$("span", { class: "counter" }, [`${count} / ${required}`]),
				]),
				hint(isComplete, t(isComplete ? "stage_completed" : "not_completed")),
			),
			$(
				"div",
				{ class: "picks teams" },
				entries.map((entry) => card(wizard, code, entry, isFull)),
			),
		],
	);
}

/** Until it is known who goes on, there is nobody to pick. */
function missing({ qualification, t }: PredictionGames): VNode {
	// Teams in the qualification list mean that only the choice among them is open; an empty list
	// means that the step before it isn't finished.
	const isUndecided = qualification.length > 0;
	const text = isUndecided
		? "qualification_not_completed"
		: "previous_stage_not_completed";
	return hint(false, t(text));
}

/** Who wins in each stage, down to the champion. */
export function playOff(wizard: PredictionGames): Child {
	const { isStageCompleted, playoffList, t } = wizard;
	const [first = ""] = playoffList;
	// The first stage alone decides about the message, which also needs `isPossible`.
	const hasTeams = wizard.getPlayoffPredictions(first).length > 0;
	return [
		stepHead(wizard, {
			marker: "playoff",
			title: `${t("stages")}:`,
			progress: progress(
				wizard,
				playoffList.map((code) => ({
					id: code,
					label: code,
					isComplete: Boolean(isStageCompleted[code]),
				})),
			),
			canFill: wizard.validateQualifications,
		}),
		!hasTeams && wizard.isPossible && missing(wizard),
		playoffList.map((code) => stage(wizard, code)),
	];
}
