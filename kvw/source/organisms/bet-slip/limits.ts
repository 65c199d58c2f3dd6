/**
 * Constants that bound a stake, and cap what can be won.
 */
export const STAKE = { least: 1, most: 1000 };
export const MOST_TO_WIN = 10_000;
