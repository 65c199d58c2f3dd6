/** Seconds. */
const FIRST_WAIT = 5;
const LONGEST_WAIT = 30;

const pause = (milliseconds: number) =>
	new Promise<unknown>((resolve) => {
		setTimeout(resolve, milliseconds);
		// Whoever is back from a tunnel needn't wait.
		globalThis.addEventListener?.("online", resolve, { once: true });
	});

/**
 * Asks until there is an answer, for what a page can't do without. It waits longer each time, and each
 * page for a time of its own: a hundred thousand that ask at once keep a service from starting.
 */
export async function keepTrying<T>(
	ask: () => Promise<T>,
	failed: (failure: unknown) => void,
): Promise<T> {
	for (let wait = FIRST_WAIT; ; wait = Math.min(2 * wait, LONGEST_WAIT)) {
		try {
			return await ask();
		} catch (failure) {
			failed(failure);
		}
		await pause(wait * (500 + 500 * Math.random()));
	}
}
