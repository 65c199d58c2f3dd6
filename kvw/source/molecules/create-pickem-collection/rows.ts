import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";

/** The players of one row, each with the match that he is picked for, in the order of their choice. */
export type PlayerRow = readonly RealPlayerMatchStat[];

/** Puts a player into the first row with room, else into a new one. No row has him twice for a match. */
export function withPlayer(
	rows: readonly PlayerRow[],
	player: RealPlayerMatchStat,
	size: number,
): readonly PlayerRow[] {
	const place = rows.findIndex(({ length }) => length < size);
	const row = rows[place];
	if (!row) return [...rows, [player]];
	return row.includes(player) ? rows : rows.with(place, [...row, player]);
}

/** Takes a player out of one row, which keeps its place: the next one chosen fills it. */
export const withoutPlayer = (
	rows: readonly PlayerRow[],
	row: PlayerRow,
	player: RealPlayerMatchStat,
): readonly PlayerRow[] =>
	rows.map((one) => (one === row ? row.filter((it) => it !== player) : one));
