/*
 * Draws what the unsaved changes to a line-up amount to: first the players exchanged, with prices,
 * marks and a sum, then the places that change hands within the team. Both lists come from the
 * transfer tracker through the preview's changes, as pairs of the one who leaves and the one who
 * comes. Either part is left out when it has no pairs. Whether the tournament limits transfers in
 * all decides much of the first part: the marks, the tax and the form of the sum.
 */
import { $, type Child, type VNode } from "../../lib/template";
import type { Gameweek } from "../../models/gameweek";
import type { Tournament } from "../../models/tournament";
import { priceOf, saleOf } from "../../services/teams/transfer-costs";
import { format } from "../../services/texts/number";
import type { TrackedPlayer } from "../../services/track-transfers";
import css from "./style.css?inline";
import type { TransferPreview } from "./transfer-preview";

/** One side of an exchange. */
const player = (
	side: "out" | "in",
	{ player, team }: TrackedPlayer,
	below: Child,
): VNode =>
	$("span", { class: ["player", side] }, [
		$("img", { class: "shirt", src: team?.shirt, alt: "" }),
		$("span", { class: "texts" }, [
			$("b", { class: "name" }, [player?.fullName.trim()]),
			$("span", { class: "below" }, [below]),
		]),
	]);

/** Points that are lost. */
const loss = (points: number): string =>
	points ? `−${format(points)}` : format(0);

/** What the two players of a transfer bring and cost. */
function prices(
	{ hasMaxTransfers, t }: TransferPreview,
	gameweek: Gameweek,
	{ seasons: [season] = [], sport }: Tournament,
) {
	// Horses have text keys of their own and show the full price on a sale, where other sports
	// show the price after tax.
	const isHorses = sport === "horses";
	const text = (key: string, amount: number) => {
		const price = season?.formatPrice(amount);
		return $("span", { class: "price" }, [
			isHorses
				? t(`value_${key}`, { price, noTruncate: true })
				: t(key, { price }),
		]);
	};
	return {
		sale(sold: TrackedPlayer): Child {
			// A player bought at 9 and worth 10 now sells for 9.5, shown as "9.5M − 0.5 tax". The
			// tax is left out when transfers are limited in all.
			const { price, tax } = saleOf(gameweek, sold);
			return [
				text("price_out", isHorses ? priceOf(gameweek, sold) : price),
				!hasMaxTransfers &&
					tax > 0 && [
						" − ",
						$("span", { class: "tax" }, [tax]),
						` ${t("tax")}`,
					],
			];
		},
		purchase: (bought: TrackedPlayer): Child =>
			text("price_in", priceOf(gameweek, bought)),
	};
}

function summary(preview: TransferPreview): VNode {
	// With a limit the sum tells transfers used and remaining; otherwise it tells their number and
	// the points lost.
	const { changes, hasMaxTransfers, t, total } = preview;
	if (hasMaxTransfers)
		return $("p", { class: "summary" }, [
			$("span", {}, [`${t("transfers_used_remaining")}: `]),
			$("span", {}, [
				$("kv-bubble", { primary: true }, [preview.usedTransfers]),
				"/",
				$("kv-bubble", { subtle: true }, [preview.remainingTransfers]),
			]),
		]);
	return $("p", { class: "summary" }, [
		$("span", {}, [
			`${changes.transfers.length} ${t(changes.transfers.length === 1 ? "transfer" : "transfers")}`,
		]),
		$("span", { class: ["result", { bad: total !== 0 }] }, [
			`${loss(total)} ${t("points")}`,
		]),
	]);
}

function transfers(preview: TransferPreview): VNode | undefined {
	const { changes, free = 0, gameweek, penalty = 0, t, tournament } = preview;
	// Prices need both the round and its tournament, so without them not even tracked transfers
	// are listed.
	if (!changes.transfers.length || !gameweek || !tournament) return undefined;
	const { purchase, sale } = prices(preview, gameweek, tournament);
	return $("div", { class: "transfers" }, [
		$("header", {}, [
			$("span", { class: "out" }, [t("sold")]),
			$("span", { class: "in" }, [t("bought")]),
		]),
		$(
			"ol",
			{},
			changes.transfers.map(([sold, bought], index) => {
				// The first transfers in the list are the free ones. With free 1, penalty 4 and
				// three transfers, the marks are Free, −4 and −4, which must agree with the total
				// of −8. An infinite free covers every index.
				const isFree = preview.hasMaxTransfers || index < free;
				return $("li", {}, [
					player("out", sold, sale(sold)),
					$("span", { class: "between" }, [
						$("kv-icon", { name: "uic--transfer" }),
						$("span", { class: ["mark", { bad: !isFree }] }, [
							isFree ? t("free") : loss(penalty),
						]),
					]),
					player("in", bought, purchase(bought)),
				]);
			}),
		),
		summary(preview),
	]);
}

/** The bench places and captaincies that change hands. */
function places({
	changes,
	t,
	tournament,
}: TransferPreview): VNode | undefined {
	if (!changes.internal.length) return undefined;
	// Without a round there is no tournament to name positions, and the line below the name stays
	// empty.
	const position = (player: TrackedPlayer) =>
		tournament && t(tournament.positionKey(player.position));
	// The word between the two players names what the first of them gives up, a captaincy or else
	// a bench place.
	return $("div", { class: "places" }, [
		$("h3", { class: "section-title" }, [t("internal")]),
		$(
			"ol",
			{},
			changes.internal.map(([before, now]) =>
				$("li", {}, [
					player("out", before, position(before)),
					$("span", { class: "between" }, [
						$("kv-icon", { name: "ui--transfer" }),
						t(before.c ? `captaincy.${before.c}` : `bench.${before.bench}`),
					]),
					player("in", now, position(now)),
				]),
			),
		),
	]);
}

export default (preview: TransferPreview) => [
	$("style", {}, [css]),
	$("section", {}, [transfers(preview), places(preview)]),
];
