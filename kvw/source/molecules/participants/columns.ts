import type { FantasyTeam } from "../../models/fantasy-team";
import { Gameweek } from "../../models/gameweek";
import type { Tournament } from "../../models/tournament";

/** An entry in the round shown, or, where a game knows no rounds, the entry itself. */
export type Row = Gameweek | FantasyTeam;

type Value = number | string | undefined;

const inRound = (row: Row): Gameweek | undefined =>
	row instanceof Gameweek ? row : undefined;

export const entryOf = (row: Row): FantasyTeam | undefined =>
	row instanceof Gameweek ? row.fantasyTeam : row;

/** By which rank the entries stand: in all, in the round, in the stage. */
export type Order = "score" | "round_score" | "stage_score";

/** An entry's place; none for who isn't in the round, and before the first points. */
export function placeOf(row: Row, order: Order): number | undefined {
	if (order === "score") return row.rank || undefined;
	const round = inRound(row);
	return (
		(order === "round_score" ? round?.roundRank : round?.stageRank) || undefined
	);
}

const idOf = (row: Row) => entryOf(row)?.id ?? 0;

/**
 * The entries by their places; who has none stays behind them. Those who share one keep the order given,
 * unless they have come together only since: then the first to enter stands first, as on the server.
 */
export function ranked(
	rows: readonly Row[],
	order: Order,
	{ hasChanged = false } = {},
): Row[] {
	return rows.toSorted((one, other) => {
		const [a, b] = [placeOf(one, order), placeOf(other, order)];
		if (hasChanged && a && a === b) return idOf(one) - idOf(other);
		return (a ?? Number.MAX_VALUE) - (b ?? Number.MAX_VALUE);
	});
}

/** Who shares a page's last place, as a text: the next page may have more of them, who stand before these. */
export function endOf(rows: readonly Row[], order: Order): string {
	const places = rows.map((row) => placeOf(row, order));
	const sharing = rows.filter((_, index) => places[index] === places.at(-1));
	return [places.at(-1), ...sharing.map(idOf)].join();
}

/**
 * Whether the places of a page's entries say that somebody else belongs on it: one is left out, or one
 * belongs further ahead. `before` is how many entries stand on the pages before it.
 */
export const hasMoved = (places: readonly number[], before: number): boolean =>
	places.some((place, index) => place > before + index + 1 || place <= before);

/** The players whose matches are still to come. */
export function remainingPlayers(row: Row): number {
	const squad = entryOf(row)?.remainingPlayersCount ?? 0;
	const { activePlayersCount = 0, finishedPlayersCount = 0 } =
		inRound(row) ?? {};
	return squad - activePlayersCount - finishedPlayersCount;
}

const orDash = (value: Value): Value => (Number(value) ? value : "-");

/** What each column says of an entry; `isOwn` in the list of the user's own entries. */
const values = {
	finished: (row: Row) => inRound(row)?.finishedPlayersCount ?? 0,
	active: (row: Row) => inRound(row)?.activePlayersCount ?? 0,
	remaining: remainingPlayers,
	gwPoints: (row: Row, isOwn: boolean) => {
		const score = inRound(row)?.roundScore ?? 0;
		return isOwn ? score : orDash(score);
	},
	stagePoints: (row: Row) => orDash(inRound(row)?.currentStageScore),
	groupScore: (row: Row) => (inRound(row) ? "" : entryOf(row)?.groupScore),
	playoffScore: (row: Row) => (inRound(row) ? "" : entryOf(row)?.playoffScore),
	questionScore: (row: Row) =>
		inRound(row) ? "" : entryOf(row)?.questionScore,
	totalPoints: (row: Row) => row.seasonScore,
	playerPoints: (row: Row, isOwn: boolean) => {
		const points = inRound(row)?.pointsPerPlayer;
		return isOwn ? (points ?? 0) : orDash(points);
	},
	penalty: (row: Row) => -(inRound(row)?.penalty ?? 0) || 0,
} satisfies Record<string, (row: Row, isOwn: boolean) => Value>;

export type Column = keyof typeof values;

export const figureOf = (column: Column, row: Row, isOwn: boolean): Value =>
	values[column](row, isOwn);

/** The columns that say something in this tournament. */
export function columnsOf(tournament?: Tournament): Column[] {
	if (!tournament) return [];
	const { hasTransferPenalty, isComposite, isForecast, stages } = tournament;
	const hasPlayers = !isForecast;
	const applies: Partial<Record<Column, boolean>> = {
		finished: hasPlayers,
		active: hasPlayers,
		remaining: hasPlayers,
		playerPoints: hasPlayers,
		gwPoints: isComposite,
		stagePoints: Boolean(stages),
		penalty: hasTransferPenalty && isComposite,
	};
	return (Object.keys(values) as Column[]).filter(
		(column) => applies[column] ?? true,
	);
}
