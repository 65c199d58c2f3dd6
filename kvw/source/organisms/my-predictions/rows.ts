/*
 * Draws the table of prediction entries: its head, and one row for each entry whose tournament is
 * known. A single record of columns feeds both, so titles, sort buttons and cells keep the same
 * order, while the tournament's name stands before them and the action after them, neither
 * sortable here. Each cell gets the entry, its tournament and the list component, which lends its
 * texts, its money format and its links.
 */
import "../../atoms/button/button";
import "../../atoms/table/table";
import "../../molecules/tournament-status/tournament-status";
import type { Dayjs } from "dayjs";
import { $, type Child, type VNode } from "../../lib/template";
import type { FantasyTeam } from "../../models/fantasy-team";
import type { Tournament } from "../../models/tournament";
import {
	cupOf,
	playedTournament,
	rankOf,
	wonBy,
} from "../../services/histories/cells";
import { columnHead } from "../../services/histories/sorting";
import { ordinal } from "../../services/texts/ordinal";
import type { MyPredictions } from "./my-predictions";

interface Column {
	/** Its title where phones stack the cells, when that is another one than the head's. */
	label?: string;
	content(
		team: FantasyTeam,
		tournament: Tournament,
		list: MyPredictions,
	): Child;
}

const moment = (time?: Dayjs): Child =>
	time &&
	$("time", { datetime: time.toISOString() }, [
		time.format("DD/MM/YYYY HH:mm"),
	]);

/**
 * An entry without a rank gets an empty cell. The accent goes with the cup, so a rank for which
 * cupOf gives nothing stands plain.
 */
const place = (team: FantasyTeam): Child => {
	const rank = rankOf(team);
	if (!rank) return undefined;
	const cup = cupOf(rank);
	return $("span", { class: ["place", { accent: cup }] }, [cup, ordinal(rank)]);
};

const won = (team: FantasyTeam, list: MyPredictions): Child => {
	const payout = wonBy(team);
	// Compared with undefined and not merely tested, because a payout of 0 must still be shown. It
	// only lacks the accent.
	return (
		payout !== undefined &&
		$("span", { class: { accent: payout > 0 } }, [list.money(payout)])
	);
};

/** In the order of the head. */
const columns: Record<string, Column> = {
	tournament_id: { content: (_, { id }) => `#${id}` },
	prediction_id: { label: "team_id", content: ({ id }) => `#${id}` },
	status: {
		content: (_, tournament) => $("kv-tournament-status", { tournament }),
	},
	start_time: {
		content: (_, { matchCollection }) => moment(matchCollection?.startTime),
	},
	end_time: { content: (_, { endTime }) => moment(endTime) },
	predictions_amount: {
		label: "fantasy_teams_count",
		content: (_, { fantasyTeamsCount }) => fantasyTeamsCount,
	},
	rank: { content: place },
	buy_in: { content: (_, { cost }, list) => list.money(cost) },
	payout: { content: (team, _, list) => won(team, list) },
};

/**
 * Each key is at once the name to sort by, the cell's class and the key of the column's title. The
 * sorting panel on phones offers these too, so a new column turns up there by itself.
 */
export const sortColumns = Object.keys(columns);

export const head = (list: MyPredictions): VNode =>
	$("header", { role: "row" }, [
		$("kv-col", { class: "name", role: "columnheader" }, [
			list.t("tournament"),
		]),
		sortColumns.map((column) =>
			columnHead(list, column, list.t(column), () => list.sortBy(column)),
		),
		$("kv-col", { class: "action", role: "columnheader" }, [list.t("action")]),
	]);

/**
 * Without a tournament there is no row at all, since nearly every cell reads from it.
 */
export function row(list: MyPredictions, team: FantasyTeam): VNode | undefined {
	const { tournament } = team;
	const { t } = list;
	return (
		tournament &&
		$("kv-row", { key: team.id, role: "row" }, [
			$(
				"kv-col",
				{ class: "name hide-label", role: "rowheader", header: t("name") },
				[playedTournament(tournament, `(#${tournament.id})`)],
			),
			Object.entries(columns).map(([name, { content, label = name }]) =>
				$(
					"kv-col",
					{
						key: name,
						role: "cell",
						class: [name, { "hide-label": name === "status" }],
						header: t(label),
					},
					[content(team, tournament, list)],
				),
			),
			$("kv-col", { class: "action", role: "cell" }, [
				$(
					"kv-button",
					{
						class: "small",
						bordered: true,
						href: list.link("predictions-dashboard", { tournament, team }),
					},
					[t("view")],
				),
			]),
		])
	);
}
