/*
 * Draws what stands beside the forecast: the real matches that go with the active step, and the
 * ranking. The dashboard supplies names, choice and matches, and a press on a name or an entry
 * goes back to its setters, which bring about the next drawing.
 */
import { $, type Child } from "../../lib/template";
import type { RealMatch } from "../../models/real-match";
import type { Tournament } from "../../models/tournament";
import screen from "../../services/page/screen";
import type { PredictionsDashboard } from "./predictions-dashboard";

/**
 * What list needs to be the same for groups and stages. The title is a key for translation,
 * whereas names are shown as they are and also serve as keys, so they must be distinct.
 */
interface Choices {
	title: string;
	names: readonly string[];
	active: string | undefined;
	choose(name: string): void;
	matches: readonly RealMatch[];
}

/** The real matches of one group, or of one stage. */
const list = ({ t }: PredictionsDashboard, choices: Choices): Child =>
	$("section", { class: "matches" }, [
		$("h3", { class: "section-title" }, [t(choices.title)]),
		$("div", { class: "names" }, [
			choices.names.map((name) =>
				$(
					"button",
					{
						key: name,
						class: { plain: true, name: true, active: name === choices.active },
						type: "button",
						"aria-pressed": String(name === choices.active),
						"(click)": () => choices.choose(name),
					},
					[name],
				),
			),
		]),
		choices.matches.map((match) =>
			$("kv-match-status", { key: match.id, match }),
		),
	]);

function matches(dashboard: PredictionsDashboard): Child {
	// Unless one was chosen, group and stage are the first of their lists, or undefined where the
	// list is empty.
	const { activeGroup, activePlayoffStage, activeStep } = dashboard;
	if (activeStep === "groupstage")
		return list(dashboard, {
			title: "groupstage",
			names: dashboard.groupsList,
			active: activeGroup,
			choose: (group) => dashboard.setActiveGroup(group),
			matches: dashboard.groupMatches(activeGroup),
		});
	if (activeStep === "playoff")
		return list(dashboard, {
			title: "groups",
			names: dashboard.stagesList,
			active: activePlayoffStage,
			choose: (stage) => dashboard.setActivePlayoffStage(stage),
			matches: dashboard.playoffMatchesByStage(activePlayoffStage),
		});
	// Bonus questions have no matches, nor has an entry without steps; the ranking then stands
	// alone.
	return undefined;
}

/** Matches and ranking. */
export function sidebar(
	dashboard: PredictionsDashboard,
	tournament: Tournament,
): Child {
	const { side, t, team } = dashboard;
	return side.draw(tournament, t("@modal.close"), screen.isDevice, [
		$("slot", { name: "sidebar" }, [
			matches(dashboard),
			$("kv-participants", {
				team,
				tournament,
				"(select:team)": (event) => dashboard.setTeam(event.team),
			}),
		]),
	]);
}
