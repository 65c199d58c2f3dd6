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

/** The round's matches and the standings; on narrow screens they lie over the page when asked for. */
export function sidebar(dashboard: Dashboard, tournament: Tournament): Child {
	const { showGW, t } = dashboard;
	const { round } = dashboard.shown;
	// Without a field they have the page to themselves.
	const isSheet = screen.isDevice && dashboard.hasLineUp;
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
						"aria-label": t("close"),
						"(click)": () => dashboard.toggleGW(),
					},
					[$("kv-icon", { name: "ui--cross" })],
				),
			]),
			$("i-scroll", { native: true, disabled: !isSheet }, [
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
								dashboard.goto(
									dashboard.link("edit-tournament", { tournament }),
								),
						},
						[t("edit_tournament")],
					),
				dashboard.hasLineUp && standings(dashboard, tournament),
			]),
		],
	);
}
