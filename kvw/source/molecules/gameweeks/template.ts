/*
 * Draws the strip: an arrow and a slot on either side of a scroller with one button per round.
 * Rounds and arrows all end in the strip's `select`, so each way of choosing sends the same
 * events.
 */
import { $ } from "../../lib/template";
import screen from "../../services/page/screen";
import type { Gameweeks } from "./gameweeks";
import { label } from "./label";
import css from "./style.css?inline";
import { wildcards } from "./wildcards";

/**
 * `next` is the following round in the list; the last has none and so shows no open wildcard.
 */
function cell(strip: Gameweeks, round: number, next?: number) {
	// Without a round in play, NaN fails all three comparisons and the cell is neither past,
	// present nor future.
	const { currentGameweek: current = Number.NaN, gameweek } = strip;
	const isActive = round === gameweek;
	// `center` finds the chosen cell by its `data-round`.
	return $(
		"button",
		{
			key: round,
			class: {
				plain: true,
				round: true,
				active: isActive,
				past: round < current,
				present: round === current,
				future: round > current,
			},
			type: "button",
			"data-round": round,
			"aria-current": isActive && "true",
			// The arrows lead from round to round; the keyboard needn't stop at each.
			tabindex: isActive ? "0" : "-1",
			"(click)": () => strip.select(round),
		},
		[
			$("span", { class: "status" }),
			$("span", { class: "label" }, [label(strip, round)]),
			wildcards(strip, round, next),
		],
	);
}

export default (strip: Gameweeks) => {
	const { gameweeks: rounds = [], t } = strip;
	const arrow = (name: "next" | "previous", icon: string) =>
		$(
			"kv-button",
			{
				class: "arrow",
				transparent: true,
				"aria-label": t(name),
				"(click)": () => strip[name](),
			},
			[$("kv-icon", { name: icon })],
		);
	return [
		$("style", {}, [css]),
		arrow("previous", "ui--left"),
		$("slot", { name: "left" }),
		$(
			"i-scroll",
			{ direction: "horizontal", native: screen.isDevice },
			rounds.map((round, index) => cell(strip, round, rounds[index + 1])),
		),
		$("slot", { name: "right" }),
		arrow("next", "ui--right"),
	];
};
