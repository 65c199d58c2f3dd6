/** The fraction that the operator takes from a buy-in of at least this amount. */
const RAKE_TIERS: readonly (readonly [buyIn: number, fraction: number])[] = [
	[5000, 0.03],
	[500, 0.05],
	[200, 0.07],
	[80, 0.085],
];
const RAKE_DEFAULT = 0.1;
const RAKE_H2H = 0.05;

export function rakeFraction(
	buyIn: number,
	maxFantasyTeams?: number | string,
): number {
	// A form gives it as it was typed.
	if (Number(maxFantasyTeams) === 2) return RAKE_H2H;
	return RAKE_TIERS.find(([least]) => least <= buyIn)?.[1] ?? RAKE_DEFAULT;
}
