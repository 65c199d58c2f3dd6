import type { SportName } from "../../../../kelvane-rules";
import type { RealMatch } from "../../models/real-match";
import type { RealMatchEvent } from "../../models/real-match-event";

/** Events that only count for points, or say nothing new. */
const leftOut: { readonly [S in SportName]?: readonly string[] } = {
	football: ["clean_sheet", "bonus", "bonus1", "bonus2", "bonus3"],
	hockey: ["shootout", "shootout_won"],
	cc_ski: ["match_start", "match_end"],
};

/** The events to list, in their order. */
export function rowsOf(
	{ isSkiing, sport }: RealMatch,
	events: readonly RealMatchEvent[],
	limit?: number,
): RealMatchEvent[] {
	const names = (sport && leftOut[sport]) ?? [];
	const direction = isSkiing ? 1 : -1;
	return events
		.filter(({ name }) => !names.includes(name))
		.map((event) => ({ event, time: Date.parse(event.eventTime) || 0 }))
		.sort((a, b) => direction * (a.time - b.time))
		.slice(0, limit || undefined)
		.map(({ event }) => event);
}

/** Whether a row keeps its place, but doesn't show. `before` is the event before it in time. */
export function isHidden(
	{ gameType, status }: RealMatch,
	{ mainType }: RealMatchEvent,
	before?: RealMatchEvent,
): boolean {
	if (gameType !== "hockey") return false;
	switch (mainType) {
		case "substitution":
		case "timeout":
			return true;
		case "round_start":
			return before?.mainType !== "round_end";
		case "clean_sheet":
		case "team_victory":
			return status !== "confirmed";
		default:
			return false;
	}
}
