/*
 * Turns the table element and one forecast of its pool and prizes into markup. An open tournament
 * lists prizes by place or by jackpot; a closed one lists the winners that were loaded, or a
 * notice with a way to load again if that failed. Input goes back to the element: the header's
 * field and slider try other numbers of entries, and scrolling tells it which places are in view.
 */
import { $, type VNode } from "../../lib/template";
import type { FantasyTeam } from "../../models/fantasy-team";
import { loadFailure } from "../../services/loading/load-failure";
import { money } from "../../services/texts/money";
import { format } from "../../services/texts/number";
import { cell, share } from "./places";
import type { Payouts, PrizeDistribution } from "./prize-distribution";
import css from "./style.css?inline";

/**
 * Keys have to differ within the table, so a line of changes gets `details 7` beside the winner's
 * own 7.
 */
const row = (key: unknown, cells: VNode[], name?: string): VNode =>
	$("kv-row", { key, class: name, role: "row" }, cells);

function header(table: PrizeDistribution, { prizes }: Payouts) {
	// The paid places are counted from the whole list of prizes, not from the shortened one, and
	// are left out where there are jackpots.
	const { entries, mostEntries, preview, sliderEnd, t } = table;
	const count = (label: string, value: number) =>
		$("div", { class: "count" }, [
			$("span", { class: "soft" }, [t(label)]),
			$("b", {}, [format(value)]),
		]);
	return $("header", { class: "header" }, [
		$("kv-icon", { class: "large default-col", name: "cups--1" }),
		count("teams", entries),
		!table.jackpots.length && count("paid_places_2", prizes?.length ?? 0),
		// Between two there is nothing to try.
		preview &&
			mostEntries > 2 && [
				$("kv-form-control", {
					class: "entries",
					type: "number",
					min: 2,
					max: mostEntries,
					"aria-label": t("teams"),
					"[value]": entries,
					"(valueChanged)": ({ value }) => table.enter(value),
				}),
				sliderEnd > 0 &&
					$("kv-slider", {
						single: true,
						min: 0,
						max: sliderEnd,
						step: 0.001,
						"aria-label": t("teams"),
						"[value]": table.slid,
						"(update:slider)": ({ slider }) => table.adjustCount(slider),
					}),
			],
	]);
}

/** How an entry's score and rank stood at the last payout, and how the score is now. */
function scores({ extra, factor, totalScore }: FantasyTeam): string {
	if (!extra) return String(totalScore);
	// A former score of 240 with the factor 2, the former rank 3 and a total of 135 now give `120
	// (3) ->  135`. A former score or rank that is missing or 0 becomes a question mark.
	const { last_payout_rank: rank, last_payout_score: before } = extra;
	return `${before ? before / factor : "?"} (${rank || "?"}) ->  ${totalScore}`;
}

function details(winner: FantasyTeam) {
	const { payoutDiff, user } = winner;
	// A difference of 0 ends as false, so the amount gets neither class.
	const direction = payoutDiff > 0 ? "positive" : payoutDiff < 0 && "negative";
	return row(
		`details ${winner.id}`,
		[
			cell("place", ""),
			cell("name", `${user?.whiteLabel?.name ?? ""} #${user?.uid ?? ""}`),
			cell("ratio", scores(winner)),
			$("span", { class: ["prize", direction], role: "cell" }, [
				money(payoutDiff),
			]),
		],
		"details",
	);
}

function winners(table: PrizeDistribution, { pool }: Payouts) {
	return table.winners.map((winner) => [
		row(winner.id, [
			cell("place", winner.rank),
			cell("name", winner.displayName),
			cell("ratio", share(winner.payout, pool)),
			cell("prize", money(winner.payout)),
		]),
		table.isDetailed && table.isChanged(winner) && details(winner),
	]);
}

function places(table: PrizeDistribution, { pool, prizes }: Payouts) {
	// The amounts in the rows are written with this text. It is handed over so that groups are
	// drawn again when it changes while the prizes stay the same.
	const form = table.t("@currency.amount");
	return table.places.draw(table.shown(prizes), pool, form);
}

/** What has to be right for each prize of a jackpot. */
function jackpots(table: PrizeDistribution, { pool }: Payouts) {
	const unit = table.tournament?.type === "pickem" ? "right_rows" : "points";
	return table.jackpots.map(({ amount, count }) =>
		row(count, [
			cell("place", table.t(unit, { count })),
			cell("ratio", share(amount, pool)),
			cell("prize", money(amount)),
		]),
	);
}

function head({ jackpots, t }: PrizeDistribution) {
	// Jackpots change just the title of the first column; its class stays `place`, which the cells
	// below it have, too.
	const place = jackpots.length ? "jackpot" : "place";
	const column = (name: string, label = name) =>
		$("span", { class: name, role: "columnheader" }, [t(label)]);
	return $("div", { class: "head", role: "row" }, [
		column("place", place),
		column("ratio"),
		column("prize"),
	]);
}

export default (table: PrizeDistribution) => {
	const { t, tournament } = table;
	const style = $("style", {}, [css]);
	if (!tournament) return [style];
	const payouts = table.payouts(tournament);
	const isClosed = tournament.status === "closed";
	// Loaded winners are listed for closed tournaments alone, so a failed load doesn't keep an
	// open one from showing its prizes, which come from the forecast.
	if (isClosed && table.hasFailed)
		return [style, loadFailure(table, () => table.loadAgain())];
	return [
		style,
		!table.withoutHeader && header(table, payouts),
		$(
			"kv-table",
			{
				class: ["values-table", { closed: isClosed }],
				role: "table",
				tabindex: 0,
				"aria-label": t("prize"),
				"(scroll)": (event) =>
					table.places.onScroll(event.currentTarget as Element),
			},
			isClosed
				? winners(table, payouts)
				: [head(table), places(table, payouts), jackpots(table, payouts)],
		),
		!isClosed &&
			table.jackpots.length > 0 &&
			$("p", { class: "soft rules" }, [t("jackpot_rules")]),
		table.preview &&
			!isClosed &&
			table.canToggle(payouts.prizes) &&
			$(
				"kv-button",
				{ accent: true, class: "all", "(click)": () => table.showAll() },
				[t("show_all")],
			),
	];
};
