import type { Ladder, Ladders, PointsTable, PositionPoints } from "./points";
import type { PositionName } from "./positions";

export const standardLadder = [
	100, 80, 60, 50, 40, 36, 32, 28, 24, 21, 18, 15, 12, 10, 8, 7, 6, 5, 4,
] as const;

export const shortLadder = [25, 20, 15, 12, 10, 9, 8, 7, 6, 3] as const;

export const linearLadder10 = [10, 9, 8, 7, 6, 5, 4, 3, 2, 1] as const;

/** "1", "2" … up to the length of the ladder. */
type Place<L extends Ladder> = Exclude<
	Extract<keyof (readonly [0, ...L]), `${number}`>,
	"0"
>;

type PlaceKey<L extends Ladders> = {
	[K in keyof L & string]: `${K}${Place<L[K]>}`;
}[keyof L & string];

/** Adds an entry for every place of every ladder: `rank1`, `rank2` … */
export function withPlaces<P extends PointsTable, L extends Ladders>(
	points: P,
	ladders: L,
) {
	const places = Object.entries(ladders).flatMap(([ladder, list]) =>
		list.map((all, index) => [`${ladder}${index + 1}`, { all }]),
	);
	return { ...points, ...Object.fromEntries(places) } as P &
		Readonly<Record<PlaceKey<L>, PositionPoints>>;
}

/** Gives each role its multiple of what an event is worth. */
export function byRole<P extends PointsTable>(
	table: P,
	roles: { readonly [R in PositionName]?: number },
) {
	const entries = Object.entries(table).map(([key, entry]) => {
		const worth = typeof entry === "number" ? entry : (entry.all ?? 0);
		const points = Object.entries(roles).map(([role, times]) => [
			role,
			times * worth,
		]);
		return [key, Object.fromEntries(points)];
	});
	return Object.fromEntries(entries) as Readonly<
		Record<keyof P & string, PositionPoints>
	>;
}

/**
 * Adds what a team's manager earns: points for the first places of the main
 * ranking and for nothing else.
 */
export function withManager<T extends Readonly<Record<string, PositionPoints>>>(
	table: T,
	places: Ladder,
): T {
	const managed = places.map((manager, index) => {
		const key = `rank${index + 1}`;
		return [key, { ...table[key], manager }];
	});
	return { ...table, ...Object.fromEntries(managed) };
}
