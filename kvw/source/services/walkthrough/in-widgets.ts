import { config } from "../config";
import type { TourWidget } from "./widgets";

/**
 * Where the host's pages leave the guided tour to their widgets, an element joins it, with the controls as
 * members of its own. The tour runs once the element has started, if that is given and hasn't failed.
 */
export function joinTour(
	element: TourWidget,
	start?: Promise<unknown> | false,
): void {
	if (config.walkthrough && !config.walkthroughDontStartInWidgets)
		import("./widgets").then((it) => it.join(element, start), console.warn);
}
