import { $, type VNode } from "../../lib/template";
import type { Tournament } from "../../models/tournament";
import type { DashboardPrizeDistribution } from "./dashboard-prize-distribution";
import css from "./style.css?inline";

/** Here the ratio says nothing about who is paid. */
const withoutRatio = ["winner_takes_all", "double_or_nothing", "satellite"];

type Prize = readonly [rank: number, amount: number];

/** What the winners got; until the tournament is closed, what the places are to get. */
function prizes(
	{ cups, payouts, winners }: DashboardPrizeDistribution,
	{ status }: Tournament,
): Prize[] {
	if (status === "closed")
		return winners.map(({ payout, rank }) => [rank ?? 0, payout]);
	return (payouts?.prizes ?? [])
		.slice(0, cups.length)
		.map((amount, index): Prize => [index + 1, amount])
		.filter(([, amount]) => amount);
}

const place = (
	{ cups, money }: DashboardPrizeDistribution,
	[rank, amount]: Prize,
): VNode =>
	$("li", { class: cups[rank - 1] }, [
		$("kv-icon", { class: "default-col", name: `cups--${rank}` }),
		$("span", { class: "amount" }, [money(amount)]),
	]);

export default (panel: DashboardPrizeDistribution) => {
	const { cupsClass, financial, payouts, t, tournament } = panel;
	const style = $("style", {}, [css]);
	if (!tournament?.status || !payouts?.pool)
		return [style, $("h3", { class: "section-title" }, [t("no_payouts")])];

	const { prizeDistributionRatio: ratio, prizeDistributionType: type } =
		tournament;
	return [
		style,
		$("h3", { class: "title" }, [
			t("paid_places", { n: payouts.prizes?.length ?? 0 }),
		]),
		ratio &&
			!withoutRatio.includes(type ?? "") &&
			$("p", { class: "soft" }, [
				t("distribution", { distribution: `${ratio}%` }),
			]),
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
			prizes(panel, tournament).map((prize) => place(panel, prize)),
		),
	];
};
