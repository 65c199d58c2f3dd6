const A_SECOND = 1000;

/**
 * What a loading area waits for when something loads that the screen can do without: the load, but
 * no longer than a second. `this.update(briefly(load))` merges nothing.
 */
export const briefly = (load: Promise<unknown>): Promise<object> =>
	Promise.race([
		load,
		new Promise((resolve) => setTimeout(resolve, A_SECOND)),
	]).then(() => ({}));
