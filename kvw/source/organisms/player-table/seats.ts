/**
 * Gives each player of a page the number of his row. Whoever is still there keeps his own; newcomers
 * take over the rows that others have left, since a row is costly to make and cheap to change.
 */
export function seats<Player>(
	players: readonly Player[],
	before: ReadonlyMap<Player, number>,
): Map<Player, number> {
	const taken = new Set(players.map((player) => before.get(player)));
	const free = [...players.keys()].filter((number) => !taken.has(number));
	return new Map(
		players.map((player) => [
			player,
			before.get(player) ?? (free.shift() as number),
		]),
	);
}
