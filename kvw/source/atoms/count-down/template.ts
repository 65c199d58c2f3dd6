/*
 * Draws a box for each unit, with colons between them, from the figures that `count` has stored.
 * Before the first count only the style is there.
 */
import { $ } from "../../lib/template";
import type { CountDown } from "./count-down";
import css from "./style.css?inline";

const units = ["days", "hours", "minutes", "seconds"] as const;

/** The last stretch before the instant is marked. */
const LAST_STRETCH = 300_000;

/**
 * Figures are undefined once the time is over and NaN when `time` is no number; both show as "00".
 */
const figure = (value: number | string | undefined) =>
	!value || Number.isNaN(Number(value)) ? "00" : value;

export default ({ countdown, minimal, t }: CountDown) => {
	const style = $("style", {}, [css]);
	if (!countdown) return [style];
	const shown = minimal ? units.slice(1) : units;
	// A count-down that is over has no `remaining`. Infinity keeps it from being marked as the
	// last stretch, which covers 300,000 ms or less.
	const { remaining = Number.POSITIVE_INFINITY } = countdown;
	const isLast = remaining <= LAST_STRETCH;
	return [
		style,
		shown.map((unit, index) => [
			index > 0 && $("span", { class: ["divider", shown[index - 1]] }, [":"]),
			$("div", { class: { box: true, danger: isLast } }, [
				$("div", { class: ["unit", unit] }, [figure(countdown[unit])]),
				!minimal && $("div", { class: "text" }, [t(unit)]),
			]),
		]),
	];
};
