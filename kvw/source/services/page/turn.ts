const ask = (name: string, options: LockOptions): Promise<() => void> =>
	new Promise((begin, giveUp) => {
		const { signal } = options;
		const hold = () => new Promise<void>(begin);
		const free = () => {
			if (signal?.aborted) giveUp(signal.reason);
			else begin(() => {});
		};
		if (navigator.locks)
			navigator.locks.request(name, options, hold).catch(free);
		else free();
	});

/**
 * Waits until no other tab does what has this name; the result lets the next one do so. It fails when `signal`
 * ends the wait before that: the other tab may sleep. Browsers without locks, or without site data, wait for
 * nobody.
 */
export const turn = (name: string, signal?: AbortSignal): Promise<() => void> =>
	ask(name, signal ? { signal } : {});

/** Takes the turn from the tab that has it, for what may be done twice. Whoever comes next waits for this one. */
export const takeTurn = (name: string): Promise<() => void> =>
	ask(name, { steal: true });
