import { $, type VNode } from "../../lib/template";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import type { BatchedResults } from "./batched-results";
import { type Column, earnings, valueIn } from "./columns";
import type { RaceDay } from "./race-day";

/** What horse, trainer or rider earned; nothing for those who can't be picked for teams. */
export function earned(
	{ t }: BatchedResults,
	day: RaceDay,
	horse: RealPlayerMatchStat,
	column: Column,
): VNode {
	const isInGame = day.entryOf(horse, earnings[column] ?? "horse")?.isPriced;
	return isInGame
		? $("kv-bubble", { info: true }, [valueIn(day, horse, column, t)])
		: $("kv-bubble", { class: "missed", subtle: true });
}
