/*
 * Draws a match as a head with its time, name, kind and round, and below it the line-ups before
 * the start or the statistics tables after it. Until the match and its season are known, nothing
 * but the styles is there.
 */
import { $, type Child } from "../../lib/template";
import type { RealMatch } from "../../models/real-match";
import { inFull } from "../../molecules/match-status/times";
import { sharedSlip } from "../../services/shared-slip";
import panel from "../results/style.css?inline";
import type { IndividualResults } from "./individual-results";
import css from "./style.css?inline";

/** A stage has its time apart from its day. */
function time({ sport, startTime }: RealMatch): Child {
	const isStage = sport === "cycling";
	return $("div", { class: "time" }, [
		$("kv-icon", { class: "clock", name: "ui--clock" }),
		$("span", { class: "datetime" }, [
			isStage ? startTime?.format("ll") : inFull(startTime),
		]),
		isStage && $("span", { class: "datetime" }, [startTime?.format("LT")]),
	]);
}

/** Which part of its event the match is. */
function kind({ t }: IndividualResults, match: RealMatch): string | undefined {
	const { bout, isGolf, isNormal, isSkiing, matchType, sport } = match;
	if (isSkiing) return undefined;
	// The type goes before the bout: a cycling sprint with bout 3 reads "Sprint", not its number.
	// Golf passes on to the bout, so bout 2 reads "Round 2".
	if (!isNormal && !isGolf) return t(`${matchType}.${sport}`, match);
	return bout ? t(`bout.${sport}`, match) : undefined;
}

/**
 * A gameweek of 0 counts as no round. In skiing the start location decides, whatever the gameweek
 * is.
 */
const hasRound = ({ details, gameweek, isSkiing }: RealMatch) =>
	Boolean(isSkiing ? details?.startLocation : gameweek);

function head(element: IndividualResults, match: RealMatch): Child {
	const { gameweek, name } = match;
	const which = kind(element, match);
	return $("header", {}, [
		time(match),
		name && $("span", { class: "name" }, [name]),
		which && $("span", { class: "kind" }, [which]),
		hasRound(match) &&
			$("span", { class: "round" }, [element.t("gw", { round: gameweek })]),
	]);
}

/**
 * Several batches get a table each, keyed by batch; one or none gives a single table without a
 * batch. Managers are kept out of these and have their own table, except in skiing.
 */
function tables(match: RealMatch): Child {
	const { batches, hasManager, isSkiing, season } = match;
	const players = { match, season, "exclude-position": "manager" };
	return [
		batches.length > 1
			? batches.map((batch) =>
					$("kv-player-stats-table", { ...players, batch, key: batch }),
				)
			: $("kv-player-stats-table", players),
		hasManager &&
			!isSkiing &&
			$("kv-player-stats-table", {
				match,
				season,
				position: "manager",
				key: "manager",
			}),
	];
}

export default (element: IndividualResults) => {
	const { match, season } = element;
	return [
		$("style", {}, [panel]),
		$("style", {}, [css]),
		match?.season && [
			head(element, match),
			match.isStarted
				? tables(match)
				: $("kv-lineups", { match, season, ...sharedSlip(element) }),
		],
	];
};
