/*
 * Turns entries and months into the rows of the list, in two shapes: table rows for wide screens
 * and captioned cards for narrow ones. The two exported row functions pick the shape and hand the
 * list on to the builder, which reads the currency, the texts and the months' sums from it. Both
 * lists of columns also serve the template's heads, so heads and cells follow one order. A wide
 * row first prepares its contents by column name and then lays them out in that order.
 */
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
import type { Month } from "./months";
import type { MyGames } from "./my-games";

export const columns = [
	"start_time",
	"end_time",
	"fantasy_teams_count",
	"rank",
	"status",
] as const;

/**
 * The first three columns stay in front and the amounts go around the rank: start_time, end_time,
 * fantasy_teams_count, buy_in, rank, payout, status. A column inserted among the first three of
 * the shorter list shifts what the slice takes.
 */
export const financialColumns = [
	...columns.slice(0, 3),
	"buy_in",
	"rank",
	"payout",
	"status",
] as const;

/**
 * The union of both lists' names. Since a wide row's contents are a full record of it, a new
 * column doesn't compile until it has a content there.
 */
type Column = (typeof financialColumns)[number];

export const columnsOf = ({ financial }: MyGames): readonly Column[] =>
	financial ? financialColumns : columns;

/**
 * Without a time the cell stays empty. The attribute holds the moment in UTC, while the visible
 * day and hour are in the zone of the given Dayjs.
 */
const moment = (time?: Dayjs): Child =>
	time &&
	$("time", { datetime: time.toISOString() }, [
		$("span", {}, [time.format("DD.MM.YYYY")]),
		$("span", { class: "clock" }, [
			$("kv-icon", { name: "ui--clock" }),
			time.format("HH:mm"),
		]),
	]);

/**
 * Rank 2 with the ordinal "nd" among 40 teams reads 2nd/40, with "nd" raised. An entry without a
 * rank shows nothing, not even the number of teams.
 */
function place(team: FantasyTeam, { fantasyTeamsCount }: Tournament): Child {
	const rank = rankOf(team);
	if (!rank) return undefined;
	const ending = team.rankOrdinal;
	return $("span", { class: "place" }, [
		cupOf(rank),
		// Letters are raised, a full stop is not.
		$("b", {}, [rank, ending === "." ? ending : $("sup", {}, [ending])]),
		$("span", { class: "soft" }, [`/${fantasyTeamsCount}`]),
	]);
}

const way = (list: MyGames, team: FantasyTeam, tournament: Tournament) =>
	$(
		"kv-link",
		{
			class: "way",
			href: list.link("gameweek", {
				tournament,
				fantasyTeam: team,
				round: tournament.currentGameweek,
			}),
		},
		[
			$("span", { class: "visually-hidden" }, [tournament.name]),
			$("kv-icon", { name: "ui--arrow_right" }),
		],
	);

// --- wide screens ----------------------------------------------------------------------------

function wideRow(list: MyGames, team: FantasyTeam, tournament: Tournament) {
	// Undefined and 0 differ here: undefined leaves the cell empty, while 0 is written as an
	// amount.
	const won = wonBy(team);
	const content: Record<Column, Child> = {
		start_time: moment(tournament.matchCollection?.startTime),
		end_time: moment(tournament.endTime),
		fantasy_teams_count: tournament.fantasyTeamsCount,
		buy_in: list.money(tournament.cost),
		rank: place(team, tournament),
		payout: won !== undefined && list.money(won),
		status: $("kv-tournament-status", { tournament }),
	};
	return $("kv-row", { key: team, role: "row" }, [
		$("kv-col", { class: "name", role: "rowheader", header: list.t("name") }, [
			playedTournament(tournament, `#${tournament.id}`),
		]),
		columnsOf(list).map((column) =>
			$(
				"kv-col",
				{
					key: column,
					role: "cell",
					header: list.t(column),
					class: [column, column === "payout" && team.payout > 0 && "accent"],
				},
				[content[column]],
			),
		),
		$("kv-col", { class: "action", role: "cell" }, [
			way(list, team, tournament),
		]),
	]);
}

function wideMonth(list: MyGames, month: Month) {
	// Sums come from the server under the month's key. Until they are there, or if this month has
	// none, the amounts stay empty and the divider still shows.
	const sums = list.groups?.[month.key];
	// Only the amounts have a content. The other columns still get their empty cells, so the
	// divider lines up with the rows below it.
	const content: { [C in Column]?: Child } = {
		buy_in: sums && list.money(sums.buyIn),
		payout: sums && list.money(sums.payout),
	};
	const properties = { key: month.key, class: "tournaments-divider" };
	return $("kv-row", { ...properties, role: "row" }, [
		$("kv-col", { class: "name", role: "rowheader" }, [titleOf(month)]),
		columnsOf(list).map((column) =>
			$("kv-col", { key: column, class: column, role: "cell" }, [
				content[column],
			]),
		),
		$("kv-col", { class: "action", role: "cell" }),
	]);
}

// --- narrow screens --------------------------------------------------------------------------

const item = (name: string, caption: string, content: Child) =>
	$("div", { class: ["item", name] }, [
		$("span", { class: "caption" }, [caption]),
		content,
	]);

function narrowRow(list: MyGames, team: FantasyTeam, tournament: Tournament) {
	// Here t is called without its list, so it can't rely on "this".
	const { financial, t } = list;
	// If undefined, an empty div takes the item's place below, so the summary keeps four children.
	const won = wonBy(team);
	const times = [
		["start_time", tournament.matchCollection?.startTime],
		["end_time", tournament.endTime],
	] as const;
	return $("kv-row", { key: team, class: "narrow" }, [
		$("kv-col", { class: "status" }, [
			$("kv-tournament-status", { tournament }),
		]),
		$("kv-col", { class: "name" }, [playedTournament(tournament)]),
		$("kv-col", { class: "times" }, [
			times.map(([name, time]) =>
				$("div", { key: name, class: "line" }, [
					$("span", { class: "caption" }, [t(name)]),
					moment(time),
				]),
			),
		]),
		$("kv-col", { class: "summary" }, [
			item("buy_in", t("buy_in"), financial && list.money(tournament.cost)),
			item("rank", t("status"), place(team, tournament)),
			won === undefined
				? $("div")
				: item(
						won > 0 ? "payout accent" : "payout",
						t("payout"),
						financial && list.money(won),
					),
			way(list, team, tournament),
		]),
	]);
}

function narrowMonth(list: MyGames, month: Month) {
	// Without a currency the divider is the title alone, whereas an entry's card keeps the
	// captions and leaves out the amounts.
	const { financial, groups, t } = list;
	const sums = groups?.[month.key];
	return $("kv-row", { key: month.key, class: "narrow tournaments-divider" }, [
		$("kv-col", { class: "name" }, [titleOf(month)]),
		financial && [
			item("buy_in", t("buy_in"), sums && list.money(sums.buyIn)),
			item("payout", t("payout"), sums && list.money(sums.payout)),
		],
	]);
}

// --- both ------------------------------------------------------------------------------------

const titleOf = ({ end }: Month) => end?.format("MMMM, YYYY");

export const row = (
	list: MyGames,
	team: FantasyTeam,
	isNarrow: boolean,
): VNode | undefined => {
	const { tournament } = team;
	// An entry whose tournament isn't there gets no row, so fewer rows than entries can show.
	if (!tournament) return undefined;
	return (isNarrow ? narrowRow : wideRow)(list, team, tournament);
};

export const monthRow = (
	list: MyGames,
	month: Month,
	isNarrow: boolean,
): VNode => (isNarrow ? narrowMonth : wideMonth)(list, month);
