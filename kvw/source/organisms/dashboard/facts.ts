import { $, type Child } from "../../lib/template";
import type { Tournament } from "../../models/tournament";
import type { Dashboard } from "./dashboard";

/** Cash by place, or a list of things; never both. */
function prizes({ financial }: Dashboard, tournament: Tournament): Child {
	if (financial && !tournament.prizes?.length)
		return $("kv-dashboard-prize-distribution", {
			class: "card",
			tournament,
			financial,
		});
	return $("kv-prizes", { class: "card fixed-prizes", tournament });
}

/** What there is to know about the entry and its tournament. */
export function facts(dashboard: Dashboard, tournament: Tournament): Child {
	const { gameweek, round, team, transferTotal } = dashboard.shown;
	return $("div", { class: "facts" }, [
		gameweek &&
			$("kv-dashboard-team-info", {
				class: "card",
				team,
				gameweek,
				tournament,
				price: gameweek.totalCost,
				"transfer-total": transferTotal,
			}),
		$("kv-dashboard-tournament-info", {
			class: "card",
			tournament,
			round,
			financial: dashboard.financial ?? dashboard.kvwConfig.currency,
		}),
		prizes(dashboard, tournament),
	]);
}

/** What the colours and marks on the field mean. */
export function legends(
	{ failure, shown }: Dashboard,
	{ sport }: Tournament,
): Child {
	return (
		shown.team &&
		!failure &&
		$("div", { class: "legends" }, [
			$("kv-player-score-bubble", { class: "card", sport }),
			sport !== "horses" &&
				$("kv-player-status-info", { class: "card", sport }),
		])
	);
}
