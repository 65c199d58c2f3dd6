/**
 * Waits until no other tab does what has this name; the result lets the next one do so. It fails when `signal`
 * ends the wait before that. Browsers without locks, or without site data, wait for nobody.
 */
export const turn = (name: string, signal?: AbortSignal): Promise<() => void> =>
	new Promise((begin, giveUp) => {
		const hold = () => new Promise<void>(begin);
		const free = () => {
			if (signal?.aborted) giveUp(signal.reason);
			else begin(() => {});
		};
		const options = signal ? { signal } : {};
		if (navigator.locks)
			navigator.locks.request(name, options, hold).catch(free);
		else free();
	});
