import type { Stage } from "./stage";

const PAUSE = 20;

/**
 * Calls back once the player's page is there. A window that already showed one forgets its listeners on the
 * way to the next, so that somebody has to look.
 */
export function whenReady(
	stage: Stage,
	isOpening: boolean,
	callback: () => void,
) {
	const before = isOpening ? stage.document : undefined;
	let isDone = false;
	const isThere = () => {
		const { document } = stage;
		return document !== before && document?.readyState === "complete";
	};
	const look = () => {
		if (isDone || (stage as Window).closed) return;
		if (isThere()) {
			isDone = true;
			callback();
		} else if (isOpening) setTimeout(look, PAUSE);
	};
	stage.addEventListener("load", look);
	look();
}
