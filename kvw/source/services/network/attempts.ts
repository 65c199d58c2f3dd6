/** What each failed request was to do. */
const failed = new WeakMap<object, string>();

const begun = new EventTarget();

/** Sends a request. `what` is the same whenever people try the same again. */
export async function attempt<T>(
	what: string,
	send: () => Promise<T>,
): Promise<T> {
	begun.dispatchEvent(new Event(what));
	try {
		return await send();
	} catch (error) {
		failed.set(Object(error), what);
		throw error;
	}
}

/** Calls back once what has failed is tried again. */
export function whenTriedAgain(failure: unknown, callback: () => void): void {
	const what = failed.get(Object(failure));
	if (what) begun.addEventListener(what, callback, { once: true });
}
