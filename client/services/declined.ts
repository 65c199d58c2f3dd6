/** Somebody has closed the log-in, and hasn't pressed anything since: whatever asks for it now does so by itself. */
let isDeclined = false;

export const hasDeclined = () => isDeclined;

export function decline(): false {
	isDeclined = true;
	const presses = new AbortController();
	for (const press of ["pointerdown", "keydown", "click", "input"])
		addEventListener(
			press,
			() => {
				isDeclined = false;
				presses.abort();
			},
			{ capture: true, signal: presses.signal },
		);
	return false;
}
