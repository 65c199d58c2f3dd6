/*
 * Draws a list for the captain and, if the tournament has more than one, another for the vice
 * captain. Both offer the same players on the field, and a choice goes to `changeSelected`, which
 * sets it, tells the host and draws again.
 */
import { $, type Child } from "../../lib/template";
import type { FantasyPlayer } from "../../models/fantasy-player";
import type { CaptaincySelector } from "./captaincy-selector";
import css from "./style.css?inline";

interface Row {
	/**
	 * Both the property of the selector that holds the player and the end of the event's name.
	 */
	position: "captain" | "vcaptain";
	/** Its texts begin with this. */
	name: "captain_short" | "vice_captain_short";
}

function option(
	{ t }: CaptaincySelector,
	player: FantasyPlayer,
	hasPosition: boolean,
): Child {
	const { fullName, id } = player;
	// May be false, which the `||` below turns into no text at all.
	const position = hasPosition && ` (${t(player.positionKey() ?? "")})`;
	return $("option", { key: id, value: id }, [`${fullName}${position || ""}`]);
}

function row(selector: CaptaincySelector, { name, position }: Row): Child {
	const { sortedFantasyPlayers, t } = selector;
	const chosen = selector[position];
	const isVice = position === "vcaptain";
	return $("div", { class: "row" }, [
		$("span", { class: "label", "aria-hidden": "true" }, [t(name)]),
		$(
			"kv-select",
			{
				placeholder: t(`${name}_placeholder`),
				"aria-label": t(`${name}_placeholder`),
				value: chosen?.id,
				label: chosen?.fullName,
				"(change)": ({ value }: { value: string }) =>
					selector.changeSelected(value, position),
			},
			sortedFantasyPlayers
				.filter(({ benchPosition }) => benchPosition === "field")
				.map((player) =>
					option(selector, player, isVice || Boolean(player.position)),
				),
		),
	]);
}

export default (selector: CaptaincySelector) => {
	// Until the tournament is known there are 0 captains and no list; 1 gives one list, 2 or more
	// give two.
	const { captains = 0 } = selector.tournament ?? {};
	return [
		$("style", {}, [css]),
		captains > 0 &&
			$("div", { class: "captaincy-selector" }, [
				row(selector, { position: "captain", name: "captain_short" }),
				captains > 1 &&
					row(selector, { position: "vcaptain", name: "vice_captain_short" }),
			]),
	];
};
