import steps from "../helpers/kelvane";
import { walkthrough } from ".";

export interface TourWidget extends HTMLElement {
	/** Why it could not start. */
	failure?: unknown;
}

/** What `joinTour` does where there is a tour to join. */
export async function join(
	element: TourWidget,
	start?: Promise<unknown> | false,
): Promise<void> {
	const { runTour } = Object.assign(element, walkthrough(steps));
	if (!start) return;
	await start;
	if (!element.failure) runTour?.();
}
