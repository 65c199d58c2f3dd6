/*
 * Draws the event list, or what stands in for it: a loader, a failure or a notice that there is no
 * news. `rowsOf` picks and orders the events, then `list` gives each one a row, drawn as a
 * milestone, a race event or a duel event.
 */
import { $ } from "../../lib/template";
import type { RealMatch } from "../../models/real-match";
import type { RealMatchEvent } from "../../models/real-match-event";
import { matchFailure } from "../../services/tournaments/match-parts";
import { duelEvent } from "./duel-event";
import type { LiveEvents } from "./live-events";
import { raceEvent } from "./race-event";
import { isHidden, rowsOf } from "./rows";
import css from "./style.css?inline";

/** The start or the end of something, for both sides alike. */
function milestone({ t }: LiveEvents, match: RealMatch, event: RealMatchEvent) {
	const { matchType, sport } = match;
	const isPart =
		sport === "cycling" &&
		event.mainType === "match" &&
		(matchType === "climb" || matchType === "sprint");
	// In a climb or a sprint, an event named `match` takes the text `match_climb` or
	// `match_sprint`.
	const key = isPart ? `${event.name}_${matchType}` : event.name;
	return $("span", { class: ["milestone", event.name] }, [t(key, event)]);
}

function list(timeline: LiveEvents, match: RealMatch, rows: RealMatchEvent[]) {
	const isRace = match.isCycling || match.isSkiing;
	let minute: number | undefined;
	return $(
		"ol",
		{ class: isRace ? "race" : "duel" },
		rows.map((event, index) => {
			// Rows at 70, 12 and 12 give true, true and false, so the callback depends on running
			// in order. A milestone shows no minute and must not set it, or an event of the same
			// minute below it would count as a repeat.
			const isFirst = event.minute !== minute;
			if (event.realTeam) minute = event.minute;
			const content = !event.realTeam
				? milestone(timeline, match, event)
				: isRace
					? raceEvent(timeline, match, event)
					: duelEvent(timeline, event, isFirst);
			// `isHidden` asks for the event before this one in time. Outside skiing the newest
			// comes first, so that is the next row, and undefined for the last.
			return $(
				"li",
				{
					key: event.id,
					class: { odd: index % 2 },
					hidden: isHidden(match, event, rows[index + 1]),
				},
				[content],
			);
		}),
	);
}

export default (timeline: LiveEvents) => {
	const { loading, match, realMatchEvents, slice, t } = timeline;
	const style = $("style", {}, [css]);
	if (!match) return [style];
	if (!realMatchEvents)
		return [
			style,
			loading.state === "failed" ? matchFailure(timeline) : $("kv-loader"),
		];
	const rows = rowsOf(match, realMatchEvents, slice);
	return [
		style,
		rows.length
			? list(timeline, match, rows)
			: $("p", { class: "none" }, [t("noNewsGW")]),
	];
};
