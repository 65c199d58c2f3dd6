/*
 * Draws a duel as a list with one item for each outcome, in the order that `outcomes` gives. An
 * item names the player or the draw, tells the gameweek and start of the match, and ends with the
 * ladder of orders. Clicks only reach the host as events: the shirt asks for the player, and the
 * cross, drawn in edit mode, asks for removal.
 */
import { $, type Child } from "../../lib/template";
import type { Odds } from "../../models/odds";
import { tool } from "../../services/bookmaking/fields";
import { teamOf } from "../../services/bookmaking/lines";
import type { DuelExchangeDetails } from "./duel-exchange-details";
import { ladder } from "./ladder";
import css from "./style.css?inline";

function outcome(duel: DuelExchangeDetails, odds: Odds): Child {
	const { edit, match, t } = duel;
	// A draw has no player to show, so it gets an icon in place of the shirt button and no team
	// name.
	const { draw, realPlayer } = odds;
	const team = teamOf(odds);
	const name = draw ? "Draw" : realPlayer?.allNames;
	const start = match?.startTime?.format("DD/MM HH:mm");
	return $("li", { key: odds.id }, [
		$("div", { class: "who" }, [
			draw
				? $("kv-icon", { name: "ui--cross" })
				: $(
						"button",
						{
							class: "plain shirt",
							type: "button",
							"aria-label": `${t("info")}: ${name}`,
							"(click)": () => duel.showFantasyPlayer(odds),
						},
						[$("img", { src: team?.shirt, alt: "" })],
					),
			$("div", { class: "name" }, [
				$("strong", {}, [name]),
				$("span", { class: "soft" }, [
					!draw && team?.name,
					` (GW ${match?.gameweek} - ${start})`,
				]),
			]),
			edit &&
				tool("ui--cross", `${t("@book.remove")}: ${name}`, () =>
					duel.emit("remove:exchange-odds", { odds }),
				),
		]),
		ladder(duel, odds),
	]);
}

export default (duel: DuelExchangeDetails) => [
	$("style", {}, [css]),
	$(
		"ul",
		{},
		duel.outcomes.map((odds) => outcome(duel, odds)),
	),
];
