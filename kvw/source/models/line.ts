import { exact, toNumber, whole } from "./rounding";

/**
 * Lines are stored as whole numbers, and read half a unit below them, where no result can lie: 3 is "over
 * 2.5", and -1 a handicap of -1.5. Points of some sports are counted in fractions, and stored multiplied by
 * their factor.
 */

/** The line that people read. A form may have left the stored one as text. */
export function shownLine(stored: unknown, factor = 1): number | undefined {
	const line = toNumber(stored);
	return line === undefined ? undefined : exact((line - 0.5) / factor);
}

/** What is stored for a line that somebody has typed as it is read. A whole one becomes the half below it. */
export function storedLine(shown: number, factor = 1): number {
	const units = exact(shown * factor);
	return whole(units < 0 ? units + 0.5 : units);
}
