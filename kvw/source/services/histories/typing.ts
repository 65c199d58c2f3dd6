import type { ComponentElement } from "../../lib/component/element";

const PAUSE = 1000;

/** Whether nothing more has been typed for a second, unless told otherwise; ask at each input. */
export const typingEnds = async (
	list: ComponentElement,
	milliseconds = PAUSE,
): Promise<boolean> => {
	const pause = new Promise<true>((resolve) =>
		setTimeout(() => resolve(true), milliseconds),
	);
	return Boolean(await list.latest("typing", pause));
};
