import { clamp } from "./util";

/** How much of its way a movement has done when this much of its time is over, both from 0 to 1. */
export type Easing = (time: number) => number;

export const linear: Easing = (time) => time;

/** Starts at full speed and comes to rest, as things do that are let go. */
export const easeOut: Easing = (time) => 1 - (1 - time) ** 3;

/** Overshoots its end by a tenth and settles. */
export const elastic: Easing = (time) =>
	1 - 2 ** (-10 * time) * Math.cos(3 * Math.PI * time);

interface Animation {
	/** In ms. Those who ask for less motion see the end at once. */
	time: number;
	easing?: Easing;
	/** Called in each frame with how much of the way is done. */
	draw: (part: number) => void;
	done?: () => void;
}

/** For what style sheets can't move. The result stops it. */
export function animate({
	time,
	easing = linear,
	draw,
	done,
}: Animation): () => void {
	const isCalm = matchMedia("(prefers-reduced-motion: reduce)").matches;
	const start = performance.now();
	const step = (now: number) => {
		const passed = time > 0 && !isCalm ? clamp((now - start) / time, 0, 1) : 1;
		draw(passed < 1 ? easing(passed) : 1);
		if (passed < 1) frame = requestAnimationFrame(step);
		else done?.();
	};
	let frame = requestAnimationFrame(step);
	return () => cancelAnimationFrame(frame);
}
