/*
 * Draws the table of teams from which some are chosen for the play-off. `qualifications` compares
 * the number of chosen teams with the places and tells each `row` whether all are taken; a press
 * on a row goes to `wizard.toggleQualification`. Before there are teams, rows of placeholders keep
 * the table's shape.
 */
import { $, type Child, type VNode } from "../../../lib/template";
import { isSecond } from "../../../services/page/double-click";
import type { PredictionGames } from "../prediction-games";
import type { Qualifier } from "../qualification";
import { crest } from "./group-stage";
import { difference, hint, stepHead } from "./step-head";

/**
 * `row` and `placeholder` both write their cells in this order, so a new column needs a cell in
 * each. The names complete the text keys that begin with `qtable.`.
 */
const columns = [
	"total_position",
	"group",
	"team",
	"goals",
	"difference",
	"pts",
	"qualified",
];

/**
 * The number of rows drawn while the list of teams is empty.
 */
const PLACEHOLDERS = 8;

function row(wizard: PredictionGames, one: Qualifier, isFull: boolean): VNode {
	const { t } = wizard;
	const { diff, group, qualified, rank, team } = one;
	const [sign, text] = difference(diff);
	// Teams that are chosen stay enabled when all places are taken, as releasing one is the way to
	// make room for another.
	const disabled = isFull && !qualified;
	const looks = { "goes-on": qualified, active: qualified, disabled };
	// The listener belongs to the row, and a press on the toggle inside bubbles up to it. The
	// toggle has `prevent-toggle` and shows `qualified` as the wizard has it, so the state changes
	// in one place. The second press of a double click is dropped.
	const press = (event: MouseEvent) =>
		isSecond(event) || wizard.toggleQualification(one);
	return $("tr", { key: team, class: looks, "(click)": press }, [
		$("td", {}, [one.totalPos]),
		$("td", {}, [t("qtable.group_pos", { group, rank })]),
		$("td", { class: "team" }, [crest(team), team.name]),
		$("td", {}, [`${one.goals} - ${one.against}`]),
		$("td", { class: sign }, [text]),
		$("td", {}, [one.points]),
		$("td", {}, [
			$("kv-toggle", {
				"aria-label": team.name,
				checked: qualified,
				disabled,
				"prevent-toggle": true,
			}),
		]),
	]);
}

/**
 * There is no team yet to serve as a key, so the index does; the first column counts from 1.
 */
const placeholder = ({ t }: PredictionGames, index: number): VNode =>
	$("tr", { key: index, class: "disabled" }, [
		$("td", {}, [index + 1]),
		$("td", {}, [t("qtable.group_val")]),
		$("td", { class: "team" }, [
			$("kv-icon", { class: "crest", name: "ui--logo-placeholder" }),
			t("qtable.team_val"),
		]),
		$("td", {}, [t("qtable.goals_val")]),
		$("td", {}, [t("qtable.difference_val")]),
		$("td", {}, [0]),
		$("td", {}, [$("kv-toggle", { disabled: true })]),
	]);

function hintOf({ qualification, t, validateQualifications }: PredictionGames) {
	// The empty list is checked first: without teams the hint points to the previous step,
	// whatever `validateQualifications` says.
	if (!qualification.length)
		return hint(false, t("previous_stage_not_completed"));
	return validateQualifications
		? hint(true, t("qualification_stage_completed"))
		: hint(false, t("qualification_not_completed"));
}

/** All teams, of which some go on to the play-off. */
export function qualifications(wizard: PredictionGames): Child {
	const { predictedQualifications: count, qualification, t } = wizard;
	const places = wizard.requiredQualifications;
	// With 4 places, 4 chosen teams lock the others, and releasing one makes it 3 and opens them
	// again. The same value colours the counter in the head.
	const isFull = count === places;
	return [
		stepHead(wizard, {
			marker: "qualifications",
			title: t("qualifications"),
			progress: $("b", { class: ["counter", { correct: isFull }] }, [
				`${count}/${places}`,
			]),
			canFill: qualification.length > 0,
		}),
		hintOf(wizard),
		$("div", { class: "card" }, [
			$("table", { class: "standings qualification" }, [
				$("thead", {}, [
					$(
						"tr",
						{ class: { placeholder: !qualification.length } },
						columns.map((name) =>
							$("th", { class: { team: name === "team" } }, [
								t(`qtable.${name}`),
							]),
						),
					),
				]),
				$(
					"tbody",
					{},
					qualification.length
						? qualification.map((one) => row(wizard, one, isFull))
						: Array.from({ length: PLACEHOLDERS }, (_, index) =>
								placeholder(wizard, index),
							),
				),
			]),
		]),
	];
}
