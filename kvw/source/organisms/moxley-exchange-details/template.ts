/*
 * Turns the answer about an order into the content of its dialog: the figures first, then a
 * section for each book. Books of the type duel go to `duel` and the rest to `other`, and both
 * find the order's own outcome by comparing ids with `order.oddsId`. The outcomes come from
 * `view.odds`, which puts the own one first, while match and players come from `view.data`. As
 * long as the answer holds no order, there is nothing but the style.
 */
import { $, type Child } from "../../lib/template";
import type { Book } from "../../models/book";
import type { Odds } from "../../models/odds";
import type { OddsExchange } from "../../models/odds-exchange";
import type { RealMatch } from "../../models/real-match";
import { withCurrency } from "../../services/texts/money";
import { lineText } from "../../services/texts/picks";
import type { MoxleyExchangeDetails } from "./moxley-exchange-details";
import css from "./style.css?inline";

/**
 * Shared by the date of the order and the start of a match, so that both read alike.
 */
const MOMENT = "DD/MM LT";

/** With a blank between the two, on whichever side the currency stands. */
const amount = ({ t }: MoxleyExchangeDetails, sum: number): string =>
	withCurrency(t, ` ${(Number(sum) || 0).toFixed(2)}`).trimStart();

/** A figure in the colour of how things stand. */
const bubble = (content: Child, status?: string): Child =>
	$(
		"kv-bubble",
		{
			subtle: !status,
			warning: status === "pending",
			success: status === "won" || status === "confirmed",
			danger: status === "lost",
		},
		[content],
	);

/** As the ladder calls it. */
const side = ({ t }: MoxleyExchangeDetails, { type }: OddsExchange): Child =>
	$("span", { class: ["side", type] }, [
		t(`@exchange_book.${type}-short-header`),
	]);

function figures(view: MoxleyExchangeDetails, order: OddsExchange): Child {
	const { t } = view;
	// Each name serves three times: as the key of the text above the figure, as the key of its
	// row, and by its place here as the position on screen.
	const facts: Record<string, Child> = {
		date: order.createdAt?.format(MOMENT),
		stake: amount(view, order.stake),
		matched: amount(view, order.matchedAmount),
		status: $("span", { class: order.status }, [t(`statuses.${order.status}`)]),
		payout: amount(view, order.payout),
		liability: amount(view, order.liability),
		odds: bubble(order.odds, order.status),
	};
	// An order that is no longer pending says nothing of an unmatched rest. A pending one with
	// 12.5 staked and 5 matched says that 7.50 waits.
	const isWaiting = order.status === "pending" && order.openStake > 0;
	return [
		$(
			"dl",
			{ class: "figures" },
			Object.entries(facts).map(([name, value]) =>
				$("div", { key: name }, [
					$("dt", { class: "section-title" }, [t(name)]),
					$("dd", {}, [value]),
				]),
			),
		),
		isWaiting &&
			$("p", { class: "waiting" }, [
				t("waiting", { open: amount(view, order.openStake) }),
			]),
	];
}

/**
 * Gives an empty text without a match. If just the start is unknown, the gameweek still shows,
 * with nothing after the dash.
 */
const moment = ({ t }: MoxleyExchangeDetails, match?: RealMatch): string =>
	match
		? `( ${t("gw", { gw: match.gameweek })} - ${match.startTime?.format(MOMENT) ?? ""} )`
		: "";

/** One of the players in a duel. */
function contestant(
	view: MoxleyExchangeDetails,
	order: OddsExchange,
	book: Book,
	odds: Odds,
): Child {
	const { data, t } = view;
	// Decides on the check mark, the class and whether the side of the order is shown with this
	// player.
	const isOwn = odds.id === order.oddsId;
	// Players of several matches may meet.
	const match = odds.realMatch ?? data?.realMatches?.[0];
	// Puts the player's own team in bold. It is found by identity, so `odds.realTeam` has to be
	// the very instance that the match lists.
	const teams = (match?.teams ?? []).map((team, index) => [
		index > 0 && ` ${t("vs")} `,
		team === odds.realTeam ? $("b", {}, [team.name]) : team.name,
	]);
	// The bubble gets no status here and so stays subtle, whatever became of the order. The text
	// for the event needs a book with a value, as in `duel`.
	return $("div", { class: { contestant: true, own: isOwn } }, [
		$("p", { class: "player" }, [
			isOwn && $("kv-icon", { name: "ui--check-ic" }),
			odds.realPlayer?.fullName,
			Boolean(odds.result ?? false) && bubble(odds.result),
		]),
		$("p", { class: "soft" }, [match?.season?.name]),
		$("p", { class: "soft" }, [teams, " ", moment(view, match)]),
		isOwn && [
			side(view, order),
			Boolean(book.value) && t(`win_base_${book.event}`),
		],
	]);
}

/**
 * Shows the players one below the other, with the order's side either beside its own player or,
 * for a draw, above them all.
 */
function duel(
	view: MoxleyExchangeDetails,
	order: OddsExchange,
	book: Book,
): Child {
	const { odds, t } = view;
	// A draw has no contestant that could carry the side of the order, so it gets a line of its
	// own.
	const isOnDraw = odds.some(({ draw, id }) => draw && id === order.oddsId);
	// The draw is filtered out before the index is taken. If it stood first, as it does when the
	// order is on it, the first player would otherwise get a "vs" above him.
	return [
		isOnDraw &&
			$("p", { class: "choice" }, [
				side(view, order),
				Boolean(book.value) && t(`draw_base_${book.event}`),
			]),
		odds
			.filter(({ draw }) => !draw)
			.map((one, index) => [
				index > 0 && $("p", { class: "versus soft" }, [t("vs")]),
				contestant(view, order, book, one),
			]),
	];
}

/** A match, or the line of a player. */
function other(
	view: MoxleyExchangeDetails,
	order: OddsExchange,
	book: Book,
): Child {
	const { data, odds, t } = view;
	// Takes the first match of the answer. Without one, the line of teams is left out and no
	// result is known.
	const [match] = data?.realMatches ?? [];
	const own = odds.find(({ id }) => id === order.oddsId);
	// A result shows beside the player only once the match is confirmed, so a running score is not
	// taken for the final one.
	const isKnown = match?.status === "confirmed" && Boolean(match.result);
	// The choice always names the side. A book on a match adds the draw or the team, one with
	// lines adds the line. If the own outcome isn't in the answer, the side stands alone.
	return [
		(data?.realPlayers ?? []).map((player) =>
			$("p", { key: player, class: "player" }, [
				player.fullName,
				isKnown && bubble(match?.result, match?.status),
			]),
		),
		match &&
			$("p", { class: "soft" }, [
				`${match.homeTeam?.name ?? ""} ${t("vs")} ${match.awayTeam?.name ?? ""} ${moment(view, match)}`,
			]),
		$("p", { class: "choice" }, [
			side(view, order),
			book.game === "match" &&
				(own?.draw ? t("@create_odds_exchanges.draw") : own?.realTeam?.name),
			book.isOverUnder && own && lineText(t, own),
		]),
	];
}

export default (view: MoxleyExchangeDetails) => {
	const { data, t } = view;
	const order = data?.oddsExchanges;
	// The closing line repeats odds and status below a book, but just for books with a value.
	return [
		$("style", {}, [css]),
		order && figures(view, order),
		order &&
			(data?.books ?? []).map((book) => [
				$("section", { class: "book" }, [
					(book.bookType === "duel" ? duel : other)(view, order, book),
				]),
				Boolean(book.value) &&
					$("p", { class: "closing" }, [
						bubble(order.odds, order.status),
						`${t("status")}: `,
						$("span", { class: order.status }, [t(`statuses.${order.status}`)]),
					]),
			]),
	];
};
