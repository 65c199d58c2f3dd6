/*
 * Draws the rows of a new pick'em game with buttons to remove one player, remove all, or save.
 * Clicks call the collection, which replaces its `playerRows` and renders again. The hint about
 * the number of rows appears exactly when saving is disabled, be it for too few rows or too many.
 */
import { pickem } from "../../../../kelvane-rules";
import { $ } from "../../lib/template";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import type { CreatePickemCollection } from "./create-pickem-collection";
import type { PlayerRow } from "./rows";
import css from "./style.css?inline";

/**
 * `row` has to be the very array from `playerRows`: `withoutPlayer` finds it by identity, and a
 * copy would remove nobody.
 */
function player(
	collection: CreatePickemCollection,
	row: PlayerRow,
	entry: RealPlayerMatchStat,
) {
	const { realMatch, realPlayer } = entry;
	const name = realPlayer?.fullName;
	return $("span", { class: "player", key: entry.id }, [
		$("span", { class: "name" }, [
			name,
			$("span", { class: "soft" }, [` (${realMatch?.startTime?.format("l")})`]),
		]),
		$(
			"button",
			{
				class: "plain square",
				type: "button",
				"aria-label": collection.t("remove", { name }),
				"(click)": () => collection.removePlayer(row, entry),
			},
			[$("kv-icon", { name: "ui--cross" })],
		),
	]);
}

export default (collection: CreatePickemCollection) => {
	// Emptied rows count, too: after the only player is removed, `[[]]` has length 1 and the card
	// stays until `clear()`.
	const { notEnoughRows, playerRows, t } = collection;
	return [
		$("style", {}, [css]),
		playerRows.length > 0 &&
			$("section", { class: "card", "aria-label": t("duel-exchange") }, [
				$("header", {}, [
					$("h3", { class: "title" }, [t("duel-exchange")]),
					$(
						"button",
						{
							class: "plain square",
							type: "button",
							"aria-label": t("remove_all"),
							"(click)": () => collection.clear(),
						},
						[$("kv-icon", { name: "ui--cross" })],
					),
				]),
				$(
					"ol",
					{ class: "rows", tabindex: "0" },
					playerRows.map((row) =>
						$(
							"li",
							{},
							row.map((entry) => player(collection, row, entry)),
						),
					),
				),
				$("footer", {}, [
					notEnoughRows && $("p", { class: "soft" }, [t("rows", pickem.rows)]),
					$(
						"kv-button",
						{
							success: true,
							disabled: notEnoughRows,
							"(click)": () => collection.save(),
						},
						[t("save")],
					),
				]),
			]),
	];
};
