/*
 * Draws the facts about an entry as a list of labels and values. `facts` gathers the rows in
 * display order, with `value` writing what the team is worth and `reserve` choosing the one row on
 * what can still change. The key of each label also serves as the class and the key of its row, so
 * renaming one affects styles and tests as well as texts.
 */
import { $, type Child, type VNode } from "../../lib/template";
import { round } from "../../models/rounding";
import type { DashboardTeamInfo } from "./dashboard-team-info";
import css from "./style.css?inline";

function value({ t, teamCost, tournament }: DashboardTeamInfo): Child {
	const [season] = tournament?.seasons ?? [];
	if (!season) return undefined;
	if (season.isHorses)
		return t("team_price_value", { price: season.formatPrice(teamCost, true) });
	// A cost that is missing, not a number or 0 gives an empty amount.
	const amount = Number(teamCost) ? season.formatPrice(teamCost) : "";
	return t("@fantasy.currency", { amount });
}

/** What the entry can still change: by transfers where they are limited, else by what it has left. */
function reserve(panel: DashboardTeamInfo): [string, Child] | undefined {
	const { t, team, tournament, transferTotal } = panel;
	const most = tournament?.maxTransfersTotal ?? 0;
	// A count of 0 is still a count, so only undefined rules transfers out. A limit of null or 0
	// means that there is none, and the funds are told instead.
	if (transferTotal !== undefined && most > 0)
		return ["transfers", `${transferTotal}/${most}`];
	// Of others' teams nobody tells what is left.
	const funds = Number(team?.funds ?? Number.NaN);
	// Leftover funds matter only where another round follows. NaN stands for unknown, which keeps
	// real funds of 0 apart: they show as "0.0M".
	if ((tournament?.gameweeks?.length ?? 0) < 2 || Number.isNaN(funds))
		return undefined;
	// One decimal stays even for whole numbers: 12.345 becomes "12.3" and 5 becomes "5.0".
	const amount = round(funds, 1).toFixed(1);
	return ["remaining_funds", `${t("@fantasy.currency", { amount })}M`];
}

function facts(panel: DashboardTeamInfo): VNode[] {
	const { dates, gameweek, remainingPlayers, t, team } = panel;
	// This tournament is the entry's own, used for the number of entries beside the rank; `value`
	// and `reserve` read the one set on the panel.
	const { createdAt, rank, rankOrdinal, tournament, user } = team ?? {};
	const { displayName: name, uid: id, whiteLabel } = user ?? {};
	const rows: ([string, Child] | undefined)[] = [
		[
			"team_owner",
			user && t("id", { name, id, client: whiteLabel?.name ?? "" }),
		],
		["team_name", team?.displayName],
		["team_value", value(panel)],
		reserve(panel),
		["finished_players", gameweek?.finishedPlayers.length ?? 0],
		["active_players", gameweek?.activePlayers.length ?? 0],
		["remaining_players", remainingPlayers],
		["current_points", gameweek?.totalScore],
		[
			"current_position",
			// Nobody has a rank before the first point.
			rank && [
				rank,
				$("sup", {}, [rankOrdinal]),
				`/ ${tournament?.fantasyTeamsCount ?? ""}`,
			],
		],
		["created_at", createdAt && dates(createdAt.valueOf()).format("lll")],
	];
	// Only rows that are undefined as a whole are dropped. A row whose content is undefined keeps
	// its label with an empty value.
	return rows
		.filter((row) => row !== undefined)
		.map(([label, content]) =>
			$("div", { key: label, class: label }, [
				$("dt", {}, [t(label)]),
				$("dd", {}, [content]),
			]),
		);
}

export default (panel: DashboardTeamInfo) => [
	$("style", {}, [css]),
	$("h3", { class: "section-title" }, [panel.t("team_info")]),
	$("dl", {}, facts(panel)),
];
