/*
 * Draws a match between two sides: home on the left, away on the right, and a box between them.
 * The box holds the start time while the match is pending and the score from then on, with its
 * state below. Cricket takes a path of its own, since its score has runs, wickets and overs.
 */
import { $, type Child } from "../../lib/template";
import type { RealMatch } from "../../models/real-match";
import type { RealTeam } from "../../models/real-team";
import { live } from "./live";
import type { MatchStatus } from "./match-status";
import { clock, day, inFull } from "./times";

const name = (team: RealTeam) =>
	$("span", { class: "name", title: team.name }, [team.name]);

/**
 * The name stands beside it, so the empty `alt` keeps screen readers from announcing the picture.
 */
const crest = (team: RealTeam) =>
	$("img", { class: "crest", src: team.icon, alt: "", draggable: "false" });

const time = ({ startTime }: RealMatch): Child => [
	$("span", { class: "clock" }, [clock(startTime)]),
	$("span", { class: "day" }, [day(startTime)]),
];

/** Runs and wickets, with the overs below: "147/2-146/7". */
function cricketScore(match: RealMatch): Child {
	const { awayGoals, awaySubScore, homeGoals, homeSubScore } = match;
	// A side that hasn't batted has no figures and reads 0/0.
	const innings = (runs = 0, wickets = 0): Child => [
		$("span", {}, [runs]),
		$("span", { class: "wickets" }, [`/${wickets}`]),
	];
	// Overs by side, home at 0 and away at 1. With phases `[20]` and 20 periods the line reads
	// "(20/20) (0/20)", as the missing side counts as 0.
	const phases = (match.phases ?? []) as readonly number[];
	const overs = (side: number) =>
		`(${phases[side] ?? 0}/${match.periods ?? 0})`;
	return [
		$("span", { class: "score" }, [
			innings(homeGoals, homeSubScore),
			$("span", {}, ["-"]),
			innings(awayGoals, awaySubScore),
		]),
		match.matchType !== "test" &&
			$("span", { class: "overs" }, [`${overs(0)} ${overs(1)}`]),
	];
}

/**
 * Goals go through the card's `valueTransition`, which lets a changed one move; cricket figures
 * are written plainly and change at once.
 */
function score({ valueTransition }: MatchStatus, match: RealMatch): Child {
	if (match.sport === "cricket") return cricketScore(match);
	const { awayGoals, homeGoals } = match;
	return $("span", { class: "score" }, [
		$("span", { "*score": valueTransition(homeGoals, "pos") }),
		"-",
		$("span", { "*score": valueTransition(awayGoals, "pos") }),
	]);
}

/** Below the score; how a match stands that is to come or final is told by its box alone. */
function state({ t }: MatchStatus, { status }: RealMatch): Child {
	// The word is still there for screen readers.
	if (status === "pending" || status === "confirmed")
		return $("span", { class: "visually-hidden" }, [t(status)]);
	if (status === "live") return live(t(status));
	// The status is part of the icon's name, "paused" giving "ui--paused", so a new status needs
	// an icon and a text of its own.
	return $("span", { class: "state" }, [
		$("kv-icon", { name: `ui--${status}` }),
		t(status),
	]);
}

/** Two sides, and between them the time or the score. */
export default (card: MatchStatus, match: RealMatch) => {
	const { awayTeam, homeTeam, sport, startTime, status } = match;
	// The series label needs a bout of exactly 0; a match without a bout doesn't get it.
	return $("div", { class: "duel" }, [
		sport === "dota2" &&
			match.bout === 0 &&
			$("div", { class: "series" }, [card.t("series", match)]),
		homeTeam && $("div", { class: "side" }, [name(homeTeam), crest(homeTeam)]),
		$("div", { class: ["time", status], title: inFull(startTime) }, [
			status === "pending" ? time(match) : score(card, match),
			state(card, match),
		]),
		$("div", { class: "side away" }, [crest(awayTeam), name(awayTeam)]),
	]);
};
