/**
 * Waits until no other tab does what has this name; the result lets the next one do so. Browsers without
 * locks, or without site data, wait for nobody.
 */
export const turn = (name: string): Promise<() => void> =>
	new Promise((begin) => {
		const hold = () => new Promise<void>(begin);
		const free = () => begin(() => {});
		if (navigator.locks) navigator.locks.request(name, hold).catch(free);
		else free();
	});
