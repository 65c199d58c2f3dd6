/*
 * Draws a row of outcome cards and, below it, a table of the bets on the selected outcome. A click
 * on a card calls `showBets`, which stores the outcome and renders again, so the pressed card and
 * the table both follow `selected`. The table's header and cells are built from the one `columns`
 * record.
 */
import { $, type Child } from "../../lib/template";
import type { Bet } from "../../models/bet";
import type { Odds } from "../../models/odds";
import { teamOf } from "../../services/bookmaking/lines";
import { money } from "../../services/texts/money";
import css from "./style.css?inline";
import type { UserDetails } from "./user-details";

/**
 * Undefined when the outcome is neither a draw nor about a player; a card then falls back on the
 * name of the team.
 */
const nameOf = ({ draw, realPlayer }: Odds) =>
	draw ? "Draw" : realPlayer?.fullName;

/**
 * Odds that are missing or 0 leave the bubble empty instead of showing 0.00.
 */
const price = (odds = 0) => (odds ? odds.toFixed(2) : "");

function card(details: UserDetails, odds: Odds, index: number) {
	const { match, selected, t } = details;
	const { realMatch, stats } = odds;
	// Compared by identity with the teams of the real match below, to mark the one this outcome is
	// about.
	const own = teamOf(odds);
	const start = match?.startTime?.format("DD/MM/YYYY  HH:mm");
	return $(
		"button",
		{
			class: ["plain", "card", { selected: odds === selected }],
			type: "button",
			key: odds.id,
			"aria-pressed": String(odds === selected),
			"(click)": () => details.showBets(index, odds),
		},
		[
			$("kv-bubble", { primary: true }, [price(odds.odds)]),
			$("strong", {}, [
				stats?.position && `( ${t(stats.position)} ) `,
				nameOf(odds) ?? own?.name,
			]),
			$("span", {}, [match?.season?.displayName]),
			realMatch &&
				$(
					"span",
					{},
					realMatch.teams.map((team, index) => [
						index > 0 && " - ",
						$("span", { class: { active: team === own } }, [team.name]),
					]),
				),
			$("span", {}, [`GW ${match?.gameweek} - ${start}`]),
		],
	);
}

/**
 * The order of the keys is the order of the columns, and each key is also the text key of its
 * heading. A new entry needs a text as well.
 */
const columns: Record<string, (bet: Bet, index: number) => Child> = {
	// The position in the list, counted from 0, and not the id of the bet.
	id: (_, index) => index,
	outcome: ({ odds }) => odds && nameOf(odds),
	date: ({ createdAt }) => createdAt?.format("DD/MM/YYYY  HH:mm"),
	user_id: ({ betSlip }) => betSlip?.user?.id,
	user_name: ({ betSlip }) => betSlip?.user?.displayName,
	stake: ({ betSlip }) => money(betSlip?.stake),
	placement_odds: ({ lockedOdds }) =>
		$("kv-bubble", { warning: true }, [price(lockedOdds)]),
	current_odd: ({ odds }) =>
		$("kv-bubble", { success: true }, [price(odds?.odds)]),
	// The stake times the odds less 1, at the odds locked with the bet: 10 at 2.5 gives 15.00. A
	// missing stake counts as 0.
	loss: ({ betSlip, lockedOdds }) =>
		((betSlip?.stake ?? 0) * (lockedOdds - 1)).toFixed(2),
};

const names = Object.keys(columns);

function bets({ selected, t }: UserDetails): Child {
	// Without a selection there is no table at all; an outcome without bets gets the message
	// below.
	if (!selected) return undefined;
	if (!selected.bets.length)
		return $("div", { class: "empty" }, [
			$("kv-icon", { name: "ui--no-team" }),
			$("h3", {}, [t("no_user")]),
		]);
	return $("kv-table", { role: "table" }, [
		$(
			"header",
			{ role: "row" },
			names.map((name) =>
				$("kv-col", { key: name, role: "columnheader" }, [t(name)]),
			),
		),
		selected.bets.map((bet, index) =>
			$(
				"kv-row",
				{ key: bet.id, role: "row", "data-private": "" },
				names.map((name) =>
					$("kv-col", { key: name, role: "cell", header: t(name) }, [
						columns[name]?.(bet, index),
					]),
				),
			),
		),
	]);
}

export default (details: UserDetails) => [
	$("style", {}, [css]),
	$(
		"div",
		{ class: "outcomes" },
		details.row?.odds.map((odds, index) => card(details, odds, index)),
	),
	bets(details),
];
