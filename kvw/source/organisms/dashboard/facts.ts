import { $, type Child } from "../../lib/template";
import type { Tournament } from "../../models/tournament";
import type { Dashboard } from "./dashboard";

/** The facts about the entry, and about its tournament. */
export function facts(dashboard: Dashboard, tournament: Tournament): Child {
	const { noPeeking, shown } = dashboard;
	const { gameweek, round, team, transferTotal } = shown;
	return $("div", { class: "facts" }, [
		gameweek &&
			!noPeeking &&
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
	]);
}

/** Cash by place, or a list of things; never both. */
function prizes({ financial }: Dashboard, tournament: Tournament): Child {
	const hasFixed = Boolean(tournament.prizes?.length);
	if (financial && !hasFixed)
		return $("kv-dashboard-prize-distribution", {
			class: "card",
			tournament,
			financial,
		});
	return $("kv-prizes", { class: "card fixed-prizes", tournament });
}

/** What the field's colours mean, and what there is to win. */
export function legends(dashboard: Dashboard, tournament: Tournament): Child {
	const { sport } = tournament;
	const hasField = dashboard.shown.team !== undefined;
	return $("div", { class: "legends" }, [
		prizes(dashboard, tournament),
		hasField && $("kv-player-score-bubble", { class: "card", sport }),
		hasField &&
			sport !== "horses" &&
			$("kv-player-status-info", { class: "card", sport }),
	]);
}
