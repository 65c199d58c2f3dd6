/*
 * Draws the standings, and the side panel that holds them with the round's matches. The field
 * section uses standings too, in tournaments without line-ups; the last entry of the sidebar is
 * left out then. The panel's frame and its opening and closing belong to dashboard.side, which
 * gets only the content from here.
 */
import { $, type Child, type VNode } from "../../lib/template";
import type { Tournament } from "../../models/tournament";
import screen from "../../services/page/screen";
import type { Dashboard } from "./dashboard";

/** The entries by rank. */
export const standings = (
	dashboard: Dashboard,
	tournament: Tournament,
): VNode =>
	$("kv-participants", {
		team: dashboard.shown.team,
		gameweek: dashboard.shown.round,
		tournament,
		"show-real-name": dashboard.showRealName,
		"(select:team)": (event) => dashboard.setTeam(event.team, screen.isDevice),
		"(load)": () => dashboard.render(),
	});

/** The round's matches and the standings. */
export function sidebar(dashboard: Dashboard, tournament: Tournament): Child {
	const { t } = dashboard;
	const { round } = dashboard.shown;
	// Without a field they have the page to themselves.
	const isSheet = screen.isDevice && dashboard.hasLineUp;
	// isSheet turns on the panel's own scrolling. The host's two slots stand around the fixtures:
	// "sidebar-top" above them, "sidebar" below.
	return dashboard.side.draw(tournament, t("close"), isSheet, [
		$("slot", { name: "sidebar-top" }),
		!dashboard.hideFixtures &&
			$("kv-fixtures", {
				"disable-select": true,
				tournament,
				round,
				sport: tournament.sport,
			}),
		$("slot", { name: "sidebar" }),
		dashboard.canEditTournament &&
			$(
				"kv-button",
				{
					class: "edit-tournament",
					bordered: true,
					"(click)": () =>
						dashboard.goto(dashboard.link("edit-tournament", { tournament })),
				},
				[t("edit_tournament")],
			),
		dashboard.hasLineUp && standings(dashboard, tournament),
	]);
}
