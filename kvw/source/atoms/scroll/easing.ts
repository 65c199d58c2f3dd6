/** How much of its way a movement has done when this much of its time is over, both from 0 to 1. */
export type Easing = (time: number) => number;

/** Starts at full speed and comes to rest, as things do that are let go. */
export const easeOut: Easing = (time) => 1 - (1 - time) ** 3;

/** Overshoots its end by a tenth and settles. */
export const elastic: Easing = (time) =>
	1 - 2 ** (-10 * time) * Math.cos(3 * Math.PI * time);
