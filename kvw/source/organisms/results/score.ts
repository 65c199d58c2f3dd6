/*
 * Draws how a match stands: two figures, or two innings in cricket, then the status and for some
 * games the playing time. Each figure carries a `Glow` with its value, which is compared with that
 * of the draw before and starts the tint when they differ.
 */
import { $, type Child } from "../../lib/template";
import type { Hook } from "../../lib/vnode";
import type { RealMatch } from "../../models/real-match";
import type { Results } from "./results";

const GLOW = 2000;

/** Tints a figure for a moment when it has changed while somebody looks. */
class Glow implements Hook<HTMLElement> {
	constructor(readonly value: unknown) {}

	hook(element: HTMLElement, _name: string, previous?: this): void {
		// The first draw has nothing to compare with and stays plain, as does a redraw with the
		// same value. The comparison is by identity, so values should be primitives: "145/3"
		// turning into "145/4" glows.
		if (!previous || previous.value === this.value) return;
		element.animate(
			{ backgroundColor: ["var(--live-soft)", "transparent"] },
			GLOW,
		);
	}
}

const figure = (value: string | number | undefined): Child =>
	$("span", { class: "figure", "*glow": new Glow(value) }, [value]);

/** Runs and wickets, and outside of tests the overs: "145/3 (18/20)". */
function innings(match: RealMatch, place: 0 | 1): Child {
	const runs = match.score?.[place] ?? 0;
	// A side without an entry counts as 0, so one that has not batted reads "0/0".
	const wickets = match.subScore?.[place] ?? 0;
	const overs = (match.phases as readonly number[] | undefined)?.[place] ?? 0;
	return $("span", { class: "innings" }, [
		figure(`${runs}/${wickets}`),
		match.matchType !== "test" &&
			$("span", { class: "overs" }, [`(${overs}/${match.periods ?? 0})`]),
	]);
}

/** The playing time; in added time it stands at the regular end of the period. */
function clock({ duration, durationDisplay, gameLength }: RealMatch): string {
	// Both lengths are in milliseconds: 2,700,000 / 60,000 gives 45'00" for as long as the
	// duration lies beyond it.
	return duration > gameLength ? `${gameLength / 60_000}'00"` : durationDisplay;
}

export function score({ t }: Results, match: RealMatch): Child {
	const { awayGoals, gameType, homeGoals, isLive, sport, status } = match;
	const isCricket = sport === "cricket";
	const hasClock = gameType === "football" || gameType === "hockey";
	return $("div", { key: match.id, class: "standing" }, [
		$("div", { class: { score: true, cricket: isCricket } }, [
			isCricket ? innings(match, 0) : figure(homeGoals),
			$("span", {}, ["-"]),
			isCricket ? innings(match, 1) : figure(awayGoals),
		]),
		$("div", { class: "state" }, [
			isLive
				? $("span", { class: "live-pill" }, [
						$("kv-icon", { name: "ui--live" }),
						t(status),
					])
				: t(status),
			hasClock &&
				$("span", { class: "playing-time" }, [
					$("kv-icon", { name: "ui--clock" }),
					clock(match),
				]),
		]),
	]);
}
