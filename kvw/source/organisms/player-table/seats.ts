/**
 * Gives each player of a page the number of his row, since a row is costly to make and cheap to fill.
 * Whoever is still there keeps his own; newcomers take over the rows that others have left. It costs
 * more to move a row than to fill it anew: where most are new, all take the rows as they stand.
 */
export function seats<Player>(
	players: readonly Player[],
	before: ReadonlyMap<Player, number>,
): Map<Player, number> {
	const staying = players.filter((player) => before.has(player));
	const isOther = staying.length < players.length / 2;
	const kept = new Map(
		(isOther ? [] : staying).map((player) => [player, before.get(player)]),
	);
	const rows = isOther ? [...before.values()].slice(0, players.length) : [];
	const taken = new Set([...rows, ...kept.values()]);
	const free = [
		...rows,
		...[...players.keys()].filter((number) => !taken.has(number)),
	];
	return new Map(
		players.map((player) => [
			player,
			kept.get(player) ?? (free.shift() as number),
		]),
	);
}
