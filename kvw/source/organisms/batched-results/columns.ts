/*
 * Decides which columns a heat has before and after its start, and what value stands in each of
 * them. The table draws these values and the sorting compares them, so both see the same. Two
 * lookups tell whose name or points a column is about.
 */
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import type { Translate } from "../../services/texts/translation";
import type { RaceDay, Role } from "./race-day";

/** Of a heat's horses: whether any of them has started. */
export type HeatStatus = "pending" | "confirmed";

const pending = [
	"position",
	"name",
	"lane",
	"trainerName",
	"riderName",
] as const;
const confirmed = [
	"rank",
	"position",
	"name",
	"totalPoints",
	"trainerName",
	"trainerPoints",
	"riderName",
	"riderPoints",
	"kmTime",
] as const;

export type Column = (typeof pending)[number] | (typeof confirmed)[number];

/**
 * The order of the lists is the order on the page, for header and cells alike.
 */
export const columns: Readonly<Record<HeatStatus, readonly Column[]>> = {
	pending,
	confirmed,
};

/** Whose name stands in a column. */
export const names: { readonly [C in Column]?: Role } = {
	name: "horse",
	trainerName: "trainer",
	riderName: "rider",
};

/** Whose points stand in a column. */
export const earnings: { readonly [C in Column]?: Role } = {
	totalPoints: "horse",
	trainerPoints: "trainer",
	riderPoints: "rider",
};

const SHARE = 0.04;
const DISQUALIFIED = -100;
const GALLOP = -20;

/** What trainer and rider earn with a horse, each. */
export function shareOf({ stats, totalPoints }: RealPlayerMatchStat): number {
	// Only the share is rounded, and deductions are taken off whole: 500 points with a gallop give
	// 20 - 20 = 0. Both deductions can apply to one horse.
	return (
		Math.round(totalPoints * SHARE) +
		(stats.disqualified ? DISQUALIFIED : 0) +
		(stats.gallop ? GALLOP : 0)
	);
}

export type Value = string | number | undefined;

export function valueIn(
	day: RaceDay,
	horse: RealPlayerMatchStat,
	column: Column,
	t: Translate,
): Value {
	const { stats } = horse;
	switch (column) {
		case "rank":
			// A disqualified horse shows "d" even if it has a rank.
			return stats.disqualified ? "d" : (stats.rank as Value);
		case "position":
			return t(horse.positionKey());
		case "name":
		case "trainerName":
		case "riderName":
			return day.playerOf(horse, names[column] ?? "horse")?.name;
		case "totalPoints":
			return horse.totalPoints;
		case "trainerPoints":
		case "riderPoints":
			return shareOf(horse);
		case "lane":
			return (stats.lane as Value) ?? 0;
		case "kmTime":
			return (stats.kmTime as Value) ?? "-";
	}
}
