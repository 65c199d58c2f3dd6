/*
 * Draws a placed slip: its facts on top, then one item per bet with the rows picked and the locked
 * price. Nothing of it is drawn until the slip has loaded. A bet's odds are turned into rows, of
 * which the first is the pick and the others its opponents, and `outcome` words them by what the
 * odds are about.
 */
import { $, type Child, type VNode } from "../../lib/template";
import type { Bet, BetStatus } from "../../models/bet";
import type { BetSlip } from "../../models/bet-slip";
import type { Odds } from "../../models/odds";
import type { RealTeam } from "../../models/real-team";
import { round } from "../../models/rounding";
import { show } from "../../services/loading/task";
import { pickedRows } from "../../services/picked-rows";
import { withCurrency } from "../../services/texts/money";
import { lineText, teamTexts } from "../../services/texts/picks";
import type { BetSlipDetails } from "./bet-slip-details";
import css from "./style.css?inline";

const TIME = "DD/MM LT";

/** Bets are placed and paid in the site's own currency. */
const amount = ({ t }: BetSlipDetails, sum: number) =>
	withCurrency(t, sum.toFixed(2));

/**
 * A missing status counts as pending. The colours exclude one another, as each compares the same
 * status.
 */
const badge = (status: BetStatus = "pending", text: Child): VNode =>
	$(
		"kv-bubble",
		{
			warning: status === "pending",
			success: status === "won",
			danger: status === "lost",
			info: status === "draw",
		},
		[text],
	);

const state = ({ t }: BetSlipDetails, status: BetStatus = "pending"): VNode =>
	$("span", { class: ["state", status] }, [t(`statuses.${status}`)]);

function facts(view: BetSlipDetails, slip: BetSlip): VNode {
	const { bets, createdAt, maxWin, possibleWin, stake, status, totalOdds } =
		slip;
	// A bet that has given its stake back lowers what there is to win.
	const isLower = bets.some((one) => one.status === "draw");
	// The order here is the order on the page, and each key is both the text's key and the class.
	// With a drawn bet the lower amount counts: 640 at most and 320 possible show 320, and the
	// maximum still caps it.
	const values: Record<string, Child> = {
		date: createdAt?.format(TIME),
		stake: amount(view, stake),
		status: state(view, status),
		possible_win: amount(
			view,
			isLower ? Math.min(maxWin, possibleWin) : maxWin,
		),
		odds: badge(status, round(totalOdds, 2).toFixed(2)),
	};
	return $(
		"dl",
		{},
		Object.entries(values).map(([name, value]) =>
			$("div", { key: name, class: name }, [
				$("dt", {}, [view.t(name)]),
				$("dd", {}, [value]),
			]),
		),
	);
}

/** Who has to do it, or which team has to win. A line about nobody speaks for itself. */
function outcome(view: BetSlipDetails, odds: Odds, isOwn: boolean): Child {
	const { t } = view;
	// The order of the checks matters: a player comes before a line, and a line before a team.
	// Odds with none of these are taken for a draw.
	const { book, realMatch, realPlayer, realTeam, result } = odds;
	// A result of 0 is shown as well, which a plain check for truth would drop.
	if (realPlayer)
		return [
			!isOwn && $("span", { class: "soft" }, [t("to_win_duel")]),
			$("span", { class: "name" }, [
				realPlayer.fullName,
				result !== undefined &&
					result !== null &&
					$("kv-bubble", { class: realMatch?.status, subtle: true }, [result]),
			]),
		];
	if (book?.isOverUnder)
		return realTeam && $("span", { class: "name" }, [realTeam.name]);
	const [name, label] = realTeam
		? teamTexts(t, odds, realTeam.name, "win")
		: [t("draw_team"), t("draw")];
	return [
		$("span", { class: "name" }, [name]),
		$("span", { class: "label" }, [label]),
	];
}

function match({ t }: BetSlipDetails, { realMatch, realTeam }: Odds): Child {
	if (!realMatch) return undefined;
	const { awayTeam, gameweek, homeTeam, startTime } = realMatch;
	// Without the first check, a side with no team would equal the missing team of a draw and be
	// marked as picked.
	const side = (team?: RealTeam) =>
		$("span", { class: { own: team && team === realTeam } }, [team?.name]);
	return $("span", { class: "match" }, [
		side(homeTeam),
		` ${t("vs")} `,
		side(awayTeam),
		` (${t("gw", { gw: gameweek })} - ${startTime?.format(TIME) ?? ""})`,
	]);
}

/**
 * The index alone tells the pick from its opponents, so `pickedRows` has to put the pick first.
 */
function row(view: BetSlipDetails, odds: Odds, index: number): VNode {
	return $("div", { key: odds.id, class: { row: true, own: index === 0 } }, [
		outcome(view, odds, index === 0),
		odds.book?.isOverUnder &&
			$("span", { class: "label" }, [lineText(view.t, odds)]),
		match(view, odds),
	]);
}

/**
 * A bet whose odds are not there draws nothing.
 */
const bet = (view: BetSlipDetails, { id, lockedOdds, odds, status }: Bet) =>
	odds &&
	$("li", { key: id }, [
		$("div", { class: "rows" }, [
			$("span", { class: "section-title" }, [
				odds.realMatch?.season?.displayName,
			]),
			pickedRows(odds).map((one, index) => row(view, one, index)),
		]),
		$("div", { class: "price" }, [
			badge(status, lockedOdds.toFixed(2)),
			state(view, status),
		]),
	]);

/**
 * The slip can be set before its data is there, so its creation date tells whether there is
 * something to draw.
 */
export default (view: BetSlipDetails) => [
	$("style", {}, [css]),
	show(
		view.loading,
		() =>
			view.slip?.createdAt && [
				facts(view, view.slip),
				$(
					"ul",
					{},
					view.slip.bets.map((one) => bet(view, one)),
				),
			],
		{ text: "failed", waiting: () => $("kv-loader") },
	),
];
