import { $, type Child } from "../../lib/template";
import type { RealMatch } from "../../models/real-match";
import type { Tournament } from "../../models/tournament";
import screen from "../../services/page/screen";
import type { PredictionsDashboard } from "./predictions-dashboard";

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
	return undefined;
}

/** Matches and ranking; on narrow screens they lie over the page when asked for. */
export function sidebar(
	dashboard: PredictionsDashboard,
	tournament: Tournament,
): Child {
	const { showGW, t, team } = dashboard;
	return $(
		"aside",
		{
			class: { sidebar: true, card: true, open: showGW },
			tabindex: showGW && -1,
		},
		[
			$("header", {}, [
				$("h2", { class: "title", dir: "auto" }, [tournament.name]),
				$(
					"kv-button",
					{
						class: "close",
						transparent: true,
						"aria-label": t("@modal.close"),
						"(click)": () => dashboard.toggleRanking(),
					},
					[$("kv-icon", { name: "ui--cross" })],
				),
			]),
			$("i-scroll", { native: true, disabled: !screen.isDevice }, [
				$("slot", { name: "sidebar" }, [
					matches(dashboard),
					$("kv-participants", {
						team,
						tournament,
						"(select:team)": (event) => dashboard.setTeam(event.team),
					}),
				]),
			]),
		],
	);
}
