/*
 * Draws one pick of a bet slip as a list item: its rows, its price and, unless the slip is
 * read-only, a button that removes it. One pick can cover several outcomes, so `pick` takes them
 * from `pickedRows` and hands each to `row` with its index; index 0 is the pick itself, and later
 * rows leave out what they would repeat. `row` words a player through `player` and anything else
 * through `statement`, then adds season and match. Nothing here changes the slip except the remove
 * button, which ignores the second click of a double click.
 */
import { $, type Child, type VNode } from "../../lib/template";
import type { Bet } from "../../models/bet";
import type { Book } from "../../models/book";
import type { Odds } from "../../models/odds";
import type { RealTeam } from "../../models/real-team";
import { isSecond } from "../../services/page/double-click";
import { pickedRows } from "../../services/picked-rows";
import { isClosed } from "../../services/still-offered";
import { lineText, teamTexts } from "../../services/texts/picks";
import type { BetSlip } from "./bet-slip";

/** Whether nobody can bet on it any more: it was closed, or its match has begun since it was picked. */
export const isOver = (odds: Odds): boolean =>
	isClosed(odds) || Boolean(odds.realMatch?.status && odds.realMatch.isStarted);

/** The match's team at the pick's place in the book. */
function teamAt(odds: Odds): RealTeam | undefined {
	// The draw is left out so that positions line up with the match's teams: in home, draw, away
	// the away side is third, but second once filtered, which gives index 1. The draw itself, or
	// odds without a book, gives -1 and so no team.
	const sides = odds.book?.odds.filter((one) => !one.draw) ?? [];
	return odds.realMatch?.teams[sides.indexOf(odds)];
}

/** What a row is about, and what has to come true. */
function statement({ t }: BetSlip, book: Book, odds: Odds): string[] {
	if (book.isOverUnder) {
		const line = lineText(t, odds);
		const name = odds.realTeam?.name;
		return [name ? `${name}: ${line}` : line, t("over_under_x_amount")];
	}
	// The draw is tested first, so it never borrows a team. An outcome for which no team is found
	// is worded as a draw, too.
	const team = odds.draw ? undefined : (odds.realTeam ?? teamAt(odds));
	return team ? teamTexts(t, odds, team.name) : [t("draw")];
}

function player(slip: BetSlip, odds: Odds, index: number): Child {
	const { t } = slip;
	const { book, realPlayer, stats } = odds;
	// The words between rows depend on the index: the first player has none before the name, the
	// second gets "to_win_duel", and from the third on it is "and". So A, B and C read as A to win
	// the duel against B and C.
	return [
		index > 0 &&
			$("span", { class: "soft" }, [t(index > 1 ? "and" : "to_win_duel")]),
		$("span", { class: "name" }, [
			realPlayer?.fullName,
			stats && $("span", { class: "position" }, [t(stats.positionKey())]),
		]),
		book?.isOverUnder &&
			$("span", { class: "soft" }, [
				odds.event === "goals" && odds.over && odds.displayValue === 0.5
					? t("to_score")
					: lineText(t, odds),
			]),
	];
}

function season(
	{ season: own }: BetSlip,
	book: Book,
	odds: Odds,
	index: number,
): string | undefined {
	// Later rows repeat the season only in a duel, where the players' matches may differ.
	const isDuel = book.game === "duel" && book.bookType === "duel";
	if (index > 0 && !isDuel) return undefined;
	const isDraw = book.game === "match" && odds.draw;
	// For a draw in a match the slip's own season goes first, and the match's fills in when the
	// slip has none.
	return ((isDraw && own) || odds.realMatch?.season)?.displayName;
}

/** Where it is decided; the team that is bet on stands out. */
function match({ t }: BetSlip, book: Book, odds: Odds, index: number): Child {
	const { bookType, gameType } = book;
	// In these kinds the rows are about one match, so the first row alone names it.
	const isShared =
		gameType === "match" ||
		["handicap", "team_to_win_against", "total"].includes(bookType ?? "");
	if (index > 0 && isShared) return undefined;
	const { realMatch } = odds;
	// The match's teams come first; the book's own sides stand in while the match doesn't give
	// them.
	const home = realMatch?.homeTeam ?? book.home?.realTeam;
	const away = realMatch?.awayTeam ?? book.away?.realTeam;
	if (!home && !away) return undefined;
	// A draw or a total belongs to neither team, so none is highlighted.
	const isAboutBoth =
		odds.draw || bookType === "over_under_x_amount" || bookType === "total";
	const own = isAboutBoth ? undefined : (odds.realTeam ?? teamAt(odds));
	// Teams are compared by identity. Without the check for a team, a missing one would equal a
	// missing `own` and be marked.
	const name = (team?: RealTeam) =>
		$("span", { class: { own: team && team === own } }, [team?.name]);
	const date = realMatch?.startTime?.format("l") ?? "";
	return $("span", { class: "more" }, [
		name(home),
		` ${t("vs")} `,
		name(away),
		realMatch && ` (${t("gw", realMatch)} ${date})`,
	]);
}

function row(slip: BetSlip, book: Book, odds: Odds, index: number): VNode {
	// A player's row is worded by `player`, so the statement isn't worked out for it.
	const [name, market] = odds.realPlayer ? [] : statement(slip, book, odds);
	const where = season(slip, book, odds, index);
	return $("div", { key: odds.id, class: { row: true, own: index === 0 } }, [
		odds.realPlayer
			? player(slip, odds, index)
			: [
					$("span", { class: "name" }, [name]),
					market && $("span", { class: "soft" }, [market]),
				],
		where && $("span", { class: "more" }, [where]),
		match(slip, book, odds, index),
	]);
}

function price(slip: BetSlip, bet: Bet): Child {
	// A pick that is over shows a lock in place of its price, so no figure suggests that it can
	// still be had.
	if (bet.odds && isOver(bet.odds))
		return $("span", { class: "price closed" }, [
			$("kv-icon", { name: "ui--lock" }),
			slip.t("pick_closed"),
		]);
	// Undefined means there is no earlier price to show. Otherwise the old one is struck through:
	// with 1.80 before and 2.00 now the arrow points up.
	const before = slip.priceBefore(bet);
	return $("span", { class: "price" }, [
		before !== undefined && $("s", {}, [before.toFixed(2)]),
		$("b", {}, [bet.oddsValue.toFixed(2)]),
		before !== undefined &&
			$("span", { class: "arrow", "aria-hidden": true }, [
				bet.oddsValue > before ? "▴" : "▾",
			]),
	]);
}

/** Whom or what it is about. */
const nameOf = (slip: BetSlip, book: Book, odds: Odds) =>
	odds.realPlayer?.fullName ?? statement(slip, book, odds)[0];

/** One pick with its price, and the way to take it back. */
export function pick(slip: BetSlip, bet: Bet): Child {
	// A bet whose odds or book are missing draws nothing, since every row needs both.
	const { odds } = bet;
	const book = odds?.book;
	if (!odds || !book) return undefined;
	return $("li", { key: odds.id }, [
		$(
			"div",
			{ class: "rows" },
			pickedRows(odds).map((one, index) => row(slip, book, one, index)),
		),
		price(slip, bet),
		!slip.readonly &&
			$(
				"button",
				{
					class: "plain square remove",
					type: "button",
					disabled: slip.isBusy,
					"aria-label": `${slip.t("remove")}: ${nameOf(slip, book, odds)}`,
					"(click)": (event) => isSecond(event) || slip.removePick(bet),
				},
				[$("kv-icon", { name: "ui--cross" })],
			),
	]);
}
