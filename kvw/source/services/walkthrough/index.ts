import type { ComponentClass } from "../../lib/component/attributes";
import type { ComponentElement } from "../../lib/component/element";
import { config } from "../config";
import emitter from "../emitter";
import type { TourStep } from "./progress";
import { Tour, type TourControls } from "./tour";

export type { TourButton, TourStep } from "./progress";
export { Tour, type TourControls } from "./tour";

/** The page has one. */
let tour: Tour | undefined;

const run = () => tour?.run();
const restart = () => tour?.restart();
const pause = () => tour?.pause();

/** Listens from now on, as long as the page lives: once, however often it is asked for. */
const hear = (name: keyof BusMessages, answer: () => unknown) =>
	emitter.off(name, answer).on(name, answer);

function join(steps: readonly TourStep[]): TourControls {
	tour ??= new Tour(steps);
	hear("walkthrough:start", restart);
	hear("walkthrough:stop", pause);
	return tour.controls;
}

/**
 * Joins the guided tour, and gives its controls; none where the configuration's `walkthrough` is off.
 * Whoever joins first brings the steps.
 *
 * The tour is a module to be loaded when somebody needs it: most visits do without.
 */
export const walkthrough = (
	steps: readonly TourStep[],
): Partial<TourControls> => (config.walkthrough ? join(steps) : {});

/**
 * Has a page join the guided tour whenever it is attached. By then the tour's controls are members of the
 * page, which declares those that it uses.
 */
export default function Walkthrough(steps: readonly TourStep[]) {
	return <C extends ComponentClass>(
		declared: C,
		_context: ClassDecoratorContext<C>,
	): void => {
		const page = declared.prototype as ComponentElement;
		const { attached } = page;
		page.attached = function (this: ComponentElement) {
			Object.assign(this, join(steps));
			hear("walkthrough:run", run);
			if (config.walkthroughAutoStart) hear("loading:loaded", run);
			attached?.call(this);
		};
	};
}
