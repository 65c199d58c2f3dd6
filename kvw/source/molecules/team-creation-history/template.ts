/*
 * Draws the unsaved changes as a list, with the sum of their cost below. The tracker's state comes
 * in three lists: open sales, transfers as pairs of sold and bought, and changes within the
 * line-up. Each list has its own drawer from rows, and all three drawers build on item. The
 * buttons call undo on the element with either the record or the index of the change, so an index
 * must match the tracker's list.
 */
import { $, type Child, type VNode } from "../../lib/template";
import type { Gameweek } from "../../models/gameweek";
import type { Tournament } from "../../models/tournament";
import { priceOf, saleOf } from "../../services/teams/transfer-costs";
import { format } from "../../services/texts/number";
import type { TrackedPlayer } from "../../services/track-transfers";
import css from "./style.css?inline";
import type { TeamCreationHistory } from "./team-creation-history";

/**
 * False means that the change can't be taken back now; an empty span then takes the place of the
 * button.
 */
type Undo = (() => void) | false;

/** Draws the rows of the changes of a round. */
function rows(
	history: TeamCreationHistory,
	gameweek: Gameweek,
	tournament: Tournament,
) {
	const { collection, t } = history;
	const [season] = tournament.seasons ?? [];
	const isHorses = collection?.gameType === "horses";

	const item = (
		record: TrackedPlayer,
		event: Child,
		undo: Undo,
		hasTeam = true,
	): VNode => {
		const { player, position, team } = record;
		const name = player?.name;
		return $("div", { class: "item" }, [
			$("img", { class: "shirt", src: team?.shirt, alt: "" }),
			$("span", { class: "texts" }, [
				$("b", { class: "name" }, [name]),
				$("span", { class: "about" }, [
					$("span", { class: "position" }, [
						t(
							`positions.${position}`,
							{},
							t(tournament.positionKey(position, "long")),
						),
					]),
					hasTeam && $("span", { class: "team" }, [team?.name]),
				]),
			]),
			$("span", { class: "event" }, [event]),
			undo
				? $(
						"button",
						{
							class: "plain undo",
							type: "button",
							"aria-label": t("undo", { name }),
							"(click)": undo,
						},
						[$("kv-icon", { name: "ui--del" })],
					)
				: $("span", { class: "undo" }),
		]);
	};

	const kind = (icon: string, text: string): VNode =>
		$("span", { class: "kind" }, [$("kv-icon", { name: icon }), t(text)]);

	const price = (amount: number): VNode =>
		$("b", { class: "price" }, [season?.formatPrice(amount)]);

	// If hasTeam is left out, undefined reaches item, whose default of true applies.
	const sold = (record: TrackedPlayer, undo: Undo, hasTeam?: boolean) => {
		// For a player priced 8 with a tax of 0.5 this shows the tax and then 7.5; a tax of 0 is
		// left out.
		const sale = saleOf(gameweek, record);
		const event = [
			kind("ui--arrow_red", "sold"),
			sale.tax > 0 && $("span", { class: "tax" }, [`${t("tax")}: ${sale.tax}`]),
			price(sale.price),
		];
		return item(record, event, undo, hasTeam);
	};

	/**
	 * Once a purchase was undone, the tracker may see its sale made up for by another purchase: then,
	 * too, the sale can be taken back.
	 */
	const returning = (record: TrackedPlayer): Undo =>
		history.changes.incompletes.length > 0 &&
		history.canReturn(record) &&
		(() => history.undo(record, "incomplete"));

	return {
		incomplete: (record: TrackedPlayer): VNode =>
			$("li", {}, [sold(record, returning(record))]),

		// A pair with a missing half draws nothing, yet the others keep their index, because map
		// passes the place in the full list.
		transfer: ([before, now]: readonly TrackedPlayer[], index: number) =>
			before &&
			now &&
			$("li", {}, [
				sold(before, returning(before), !isHorses),
				item(
					now,
					[kind("ui--arrow_green", "bought"), price(priceOf(gameweek, now))],
					() => history.undo(index, "transfer"),
					!isHorses,
				),
			]),

		/** A captaincy or a bench place that has changed hands, as long as the former holder is there. */
		place([before, now]: readonly TrackedPlayer[], index: number) {
			if (!before || !now || !history.pickOf(before)) return undefined;
			// The former holder's c tells the two kinds apart: with one it was a captaincy,
			// without one a bench place.
			const { c } = before;
			const undo = () => history.undo(index, c ? "captaincy" : "sub");
			const [left, came] = c
				? [
						kind("ui--x_red", `captaincy.${c}`),
						kind("ui--tick", `captaincy.${c}`),
					]
				: [kind("ui--arrow_red", "sub"), kind("ui--arrow_green", "sub")];
			// Both halves get the same undo, as one call gives both players back what they had.
			return $("li", {}, [item(before, left, undo), item(now, came, undo)]);
		},
	};
}

function total({ changes, t, total }: TeamCreationHistory): VNode {
	// The total is a positive cost, so it gets its minus sign here: 4 becomes −4, while 0 stays
	// without a sign.
	const points = total ? `−${format(total)}` : format(0);
	const { length } = changes.transfers;
	return $("p", { class: "total" }, [
		`${length} ${t(length === 1 ? "transfer_made" : "transfers_made")}: `,
		$("b", { class: ["points", { penalized: total > 0 }] }, [
			`${points} ${t("points")}`,
		]),
	]);
}

export default (history: TeamCreationHistory) => {
	const { changes, gameweek, t, tournament } = history;
	if (!gameweek || !tournament) return [];
	const { incompletes, internal, transfers } = changes;
	const { incomplete, place, transfer } = rows(history, gameweek, tournament);
	// Open sales don't count here: an entry with nothing but sales shows its list without a sum.
	// With a single round there is no sum either.
	const isChanged = transfers.length + internal.length > 0;
	return [
		$("style", {}, [css]),
		$("i-scroll", { class: "history", direction: "vertical" }, [
			isChanged || incompletes.length
				? $("ul", {}, [
						...incompletes.map(incomplete),
						...transfers.map(transfer),
						...internal.map(place),
					])
				: $("div", { class: "empty" }, [
						$("kv-icon", { name: "ui--transfer" }),
						t("no_history"),
					]),
		]),
		isChanged && (tournament.gameweeks?.length ?? 0) > 1 && total(history),
	];
};
