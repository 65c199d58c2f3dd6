import type { ComponentElement } from "../../lib/component/element";
import type { VNode } from "../../lib/template";
import { RealMatch } from "../../models/real-match";
import emitter from "../emitter";
import { loadAfresh } from "../loading/lists";
import { loadFailure } from "../loading/load-failure";
import type { Translate } from "../texts/translation";

/**
 * An element that shows a part of one match: its events, its players, its line-ups. One request serves
 * all parts in the page, so that a failure meets them all.
 */
export interface MatchPart extends ComponentElement {
	match: RealMatch | undefined;
	load(): unknown;
}

/** Loads at each visit, after a long break, and when somebody tries again beside any part of the match. */
export function loadMatchPart(part: MatchPart): void {
	loadAfresh(part, () => part.load());
	part.listen(emitter, "match:again", (match) => {
		if (match === part.match) part.load();
	});
}

/** Loads all parts of a match again; their failure is forgotten first. */
function tryAgain(match: RealMatch | undefined): void {
	RealMatch.clearHTTPCache();
	emitter.emit("match:again", match);
}

/** Says that a part could not be loaded, with the way to try again. */
export const matchFailure = (
	part: MatchPart & { t: Translate },
	key?: string,
): VNode => loadFailure(part, () => tryAgain(part.match), key);
