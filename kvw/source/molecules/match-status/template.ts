import { $, type VNode } from "../../lib/template";
import type { RealMatch } from "../../models/real-match";
import duel from "./duel";
import { individual, named, part, undecided } from "./event";
import type { MatchStatus } from "./match-status";
import css from "./style.css?inline";

type Layout = (card: MatchStatus, match: RealMatch) => VNode;

/** Where the sport isn't known yet, two sides are the usual thing. */
function layoutOf(match: RealMatch): Layout | undefined {
	const { bout, homeTeam, isDuel = true, isNormal, isSkiing, name } = match;
	if (match.isUndecided) return undecided;
	if (isDuel && homeTeam) return duel;
	if (!isDuel && name && (!bout || isSkiing)) return named;
	if (!isNormal) return part;
	return isDuel ? undefined : individual;
}

export default (card: MatchStatus) => {
	const { match } = card;
	return [
		$("style", {}, [css]),
		// A new match brings new nodes: its score is no change of the last one's.
		match &&
			$("div", { class: ["match", match.sport], key: match.id }, [
				layoutOf(match)?.(card, match),
			]),
	];
};
