/*
 * Draws the column beside the steps: the prize pool, a checklist of the steps, the bar with the
 * button that submits, and chapters of information about the tournament. `sidebar` puts these
 * together and leaves out the checklist and the bar when the wizard has an obstacle. All state is
 * the wizard's; presses go back to it through `submit`, `setActiveStep`, `setAccordion` and
 * `setFixtureRound`.
 */
import { $, type Child, type VNode } from "../../../lib/template";
import { notice } from "../../../services/payments/pay";
import { withCurrency } from "../../../services/texts/money";
import type { PredictionGames } from "../prediction-games";
import { amount } from "./step-head";

/**
 * The title of a step is both its key and the end of its text key, as in `complete_${title}`.
 */
const checklist = ({ predictionSteps, t }: PredictionGames): VNode =>
	$(
		"ul",
		{ class: "checklist" },
		predictionSteps.map(({ completed, title }) =>
			$("li", { key: title, class: { danger: !completed } }, [
				$("span", { class: "sign" }, [
					completed ? $("kv-icon", { name: "ui--tick" }) : "!",
				]),
				t(`complete_${title}`),
				$("span", { class: "why" }, [t("complete_stage")]),
			]),
		),
	);

function submit(wizard: PredictionGames): VNode {
	const { canSubmit, isSubmitting, predictionSteps, t } = wizard;
	const done = predictionSteps.filter(({ completed }) => completed).length;
	// A press on a disabled button meets the bar behind it: people want to know what is missing.
	const explain = ({ currentTarget, target }: Event) => {
		// Only a press that lands on the bar itself counts. One on the label or the number has
		// another target and does nothing here, and so does any press once the forecast can be
		// submitted.
		if (target !== currentTarget || canSubmit) return;
		// Leads to the first step that isn't complete: with the first of four done and the rest
		// open, that is index 1.
		wizard.setActiveStep(
			predictionSteps.findIndex(({ completed }) => !completed),
		);
	};
	// With three of four steps complete the number reads "3/4".
	return $("kv-action-bar", { "(click)": explain }, [
		$("span", { class: "value" }, [
			$("span", { class: "label" }, [t("steps_done")]),
			$("b", { class: "number" }, [`${done}/${predictionSteps.length}`]),
		]),
		$(
			"kv-button",
			{
				slot: "action",
				class: "submit",
				"super-accent": true,
				disabled: !canSubmit,
				loading: isSubmitting,
				"(click)": () => wizard.submit(),
			},
			[wizard.participateBtnTitle],
		),
	]);
}

function fixtures(wizard: PredictionGames): Child {
	const { fixtureRound: round, seasons, tournament } = wizard;
	// Without a tournament all three are missing, and `gameweeks` falls back to an empty list, so
	// its length can be read below.
	const { currentGameweek, gameweeks = [], sport } = tournament ?? {};
	// A choice of gameweek needs at least two of them. The chosen one goes to the wizard and comes
	// back as `fixtureRound`, which both the picker and the list of fixtures receive.
	return [
		gameweeks.length > 1 &&
			$("kv-gameweeks", {
				tournament,
				"current-gameweek": currentGameweek,
				"[gameweeks]": gameweeks,
				"[season]": seasons[0],
				gameweek: round,
				"(gameweekChanged)": ({ gameweek }) => wizard.setFixtureRound(gameweek),
			}),
		$("slot", { name: "fixtures-top" }),
		$("kv-fixtures", { round, tournament, sport }),
	];
}

/** What there is to know about the tournament, one chapter at a time. */
function information(wizard: PredictionGames): VNode {
	const { openAccordion, t, tournament } = wizard;
	// Each chapter is a function, so that its content is made only when it is open. The keys serve
	// as text key, class and name for `openAccordion`, and their order is the order on the page.
	// The fixtures join only for a tournament with `isGuessScore`, since spreading a falsy value
	// adds nothing.
	const panels: Record<string, () => Child> = {
		overview: () =>
			$("kv-dashboard-tournament-info", { tournament, "no-header": true }),
		rules: () => $("kv-rules", { tournament }),
		scoring: () => $("kv-sport-rules-predictions", { tournament }),
		...(tournament?.isGuessScore && { fixtures: () => fixtures(wizard) }),
	};
	// A closed chapter keeps its header, but its body is empty.
	return $(
		"div",
		{ class: "card information" },
		Object.entries(panels).map(([name, content]) =>
			$(
				"kv-accordion",
				{
					key: name,
					class: name,
					"[open]": openAccordion === name,
					"(openChanged)": (event) => wizard.setAccordion(name, event),
				},
				[
					$("div", { class: "head", slot: "header" }, [
						t(name),
						$("kv-icon", { class: "arrow", name: "ui--right" }),
					]),
					$("div", { class: "body" }, [openAccordion === name && content()]),
				],
			),
		),
	);
}

/** What is still missing, the way to the entry, and what there is to know about the tournament. */
export function sidebar(wizard: PredictionGames): VNode {
	const { isPossible, obstacle, t, tournament } = wizard;
	// A missing prize pool is shown as "0.00".
	const pool = withCurrency(t, amount(tournament?.prizePool));
	// The result of `notice` is placed whether or not there is an obstacle, while the warning that
	// the forecast can't be completed appears only without one.
	return $("aside", {}, [
		$("div", { class: "card finish" }, [
			$("h2", { class: "title" }, [
				$("kv-icon", { name: "cups--1" }),
				`${t("prize_pool", {}, "Current Prize pool")}: ${pool}`,
			]),
			!obstacle &&
				!isPossible &&
				$("p", { class: "notice" }, [t("cannot_complete")]),
			!obstacle && checklist(wizard),
			notice(wizard),
			!obstacle && submit(wizard),
		]),
		information(wizard),
	]);
}
