const A_SECOND = 1000;

/**
 * Waits for something that the screen can do without, but no longer than a second, or as long as
 * `patience` says. A loading area does so with `this.update(briefly(load))`, which merges nothing.
 */
export const briefly = (
	load: Promise<unknown>,
	patience = A_SECOND,
): Promise<object> =>
	Promise.race([
		load,
		new Promise((resolve) => setTimeout(resolve, patience)),
	]).then(() => ({}));
