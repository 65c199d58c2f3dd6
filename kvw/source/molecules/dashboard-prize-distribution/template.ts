/*
 * Draws the short payout panel: a title, an optional line on how the money is shared, a button for
 * the full table and a list of cups. The default export first turns away a cancelled tournament
 * and one without a status or a pool, so the code after that can rely on both the tournament and
 * its payouts. `podium` then picks pairs of rank and amount, and `place` turns each pair into a
 * list item.
 */
import { $, type VNode } from "../../lib/template";
import type { Tournament } from "../../models/tournament";
import type { DashboardPrizeDistribution } from "./dashboard-prize-distribution";
import css from "./style.css?inline";

/** Here the ratio says nothing about who is paid. */
const withoutRatio = ["winner_takes_all", "double_or_nothing", "satellite"];

type Prize = readonly [rank: number, amount: number];

/** What the winners got; until the tournament is closed, what the places are to get. */
function podium(
	{ cups, prizes, winners }: DashboardPrizeDistribution,
	{ status }: Tournament,
): Prize[] {
	// `winners` holds only entries ranked 1 to 3, so the fallback to 0 just satisfies the type.
	if (status === "closed")
		return winners.map(({ payout, rank }) => [rank ?? 0, payout]);
	// Ranks are given before empty amounts are dropped, so a gap doesn't move later places up:
	// prizes of 50, 0 and 20 give [1, 50] and [3, 20].
	return prizes
		.slice(0, cups.length)
		.map((amount, index): Prize => [index + 1, amount])
		.filter(([, amount]) => amount);
}

/**
 * Ranks count from 1 and `cups` from 0: rank 1 gets the class "first" and the icon "cups--1".
 */
const place = (
	{ cups, money }: DashboardPrizeDistribution,
	[rank, amount]: Prize,
): VNode =>
	$("li", { class: cups[rank - 1] }, [
		$("kv-icon", { class: "default-col", name: `cups--${rank}` }),
		$("span", { class: "amount" }, [money(amount)]),
	]);

export default (panel: DashboardPrizeDistribution) => {
	const { cupsClass, financial, jackpot, payouts, t, tournament } = panel;
	const style = $("style", {}, [css]);
	const none = (why: string) => [
		style,
		$("h3", { class: "section-title" }, [t(why)]),
	];
	if (tournament?.status === "cancelled") return none("called_off");
	if (!tournament?.status || !payouts?.pool) return none("no_payouts");

	const { prizeDistributionRatio: ratio, prizeDistributionType: type } =
		tournament;
	const title = jackpot
		? t("jackpot")
		: t("paid_places", { n: payouts.prizes?.length ?? 0 });
	const share = jackpot
		? t("jackpot_for_best")
		: ratio &&
			!withoutRatio.includes(type ?? "") &&
			t("distribution", { distribution: `${ratio}%` });
	return [
		style,
		$("h3", { class: "title" }, [title]),
		share && $("p", { class: "soft" }, [share]),
		$(
			"kv-button",
			{
				primary: true,
				"(click)": () => panel.openModal(tournament, financial),
			},
			[t("check_payout")],
		),
		$(
			"ol",
			{ class: cupsClass },
			podium(panel, tournament).map((prize) => place(panel, prize)),
		),
	];
};
