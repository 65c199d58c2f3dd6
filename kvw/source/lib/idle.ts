/** The longest that idle work waits on a busy page. */
const TIMEOUT = 500;

/** Fulfils when the browser has nothing else to do; for what nobody is waiting for. */
export const idle = (): Promise<true> =>
	new Promise((resolve) => {
		const done = () => resolve(true);
		// Safari can't tell.
		if ("requestIdleCallback" in globalThis)
			requestIdleCallback(done, { timeout: TIMEOUT });
		else setTimeout(done);
	});
