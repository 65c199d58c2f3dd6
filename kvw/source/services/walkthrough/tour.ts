import { config } from "../config";
import emitter from "../emitter";
import screen from "../page/screen";
import {
	checkURL,
	getFromStore,
	setStoreStatus,
	setStoreStep,
	type TourStep,
} from "./progress";
import { Stage } from "./stage";

/** What whoever joins the tour can do with it. */
export interface TourControls {
	runTour(): boolean;
	restartTour(): boolean;
	pauseTour(): boolean;
	playTour(): boolean;
	prevTour(): boolean;
	nextTour(): boolean;
	getCurrentStepTour(): TourStep | undefined;
}

/**
 * The guided tour: it leads new players from the lobby to their first team, one step at a time. How far
 * they are is stored, so that it goes on where the next step's page is opened.
 *
 * Every operation gives false when it could do nothing.
 */
export class Tour extends Stage {
	static readonly className = "Tour";
	static readonly checkURL = checkURL;
	static readonly getFromStore = getFromStore;
	static readonly setStoreStatus = setStoreStatus;
	static readonly setStoreStep = setStoreStep;

	constructor(steps: readonly TourStep[]) {
		super(steps);
		// A step goes with its page.
		emitter.on("route:changed", () => {
			const step = this.getStepItem(this.stepIndex);
			if (step && !checkURL(step.patternURL)) this.clear();
		});
	}

	get isStart(): boolean {
		return getFromStore()?.status === "start";
	}

	get isStarted(): boolean {
		return this.isStart || getFromStore()?.status === "in-progress";
	}

	get isFinished(): boolean {
		return getFromStore()?.status === "finished";
	}

	/** Shows the stored step if it belongs to this page. One that is there already stands still. */
	run(): boolean {
		if (screen.isDevice || !config.walkthrough) return false;
		if (!getFromStore()) return this.restart();
		if (!this.isStarted) return false;
		if (this.isStart) setStoreStep(0);
		const isDue = this.checkStep();
		const step = this.getStepItem(this.stepIndex);
		if (isDue && step && this.isShown(step)) return true;
		this.clear();
		if (isDue) this.render();
		return isDue;
	}

	/** Whether the stored step is to be shown here. Past the last one the tour has ended. */
	checkStep(): boolean {
		const number = getFromStore()?.stepIndex ?? 0;
		const step = this.getStepItem(number);
		if (!step && number >= this.steps.length) setStoreStatus("finished");
		if (!step || !checkURL(step.patternURL)) return false;
		setStoreStatus("in-progress");
		this.stepIndex = number;
		return true;
	}

	/** Begins at the first step, also for who has seen them all. */
	restart(): boolean {
		if (!config.walkthrough) return false;
		setStoreStatus("start");
		return this.run();
	}

	continue(): boolean {
		if (!config.walkthrough) return false;
		setStoreStatus("in-progress");
		return this.run();
	}

	/** Ends the tour until it is restarted or continued. */
	pause(): boolean {
		if (!config.walkthrough) return false;
		setStoreStatus("stop");
		this.clear();
		return true;
	}

	next(): boolean {
		return this.#go(this.stepIndex + 1);
	}

	prev(): boolean {
		return this.#go(Math.max(0, this.stepIndex - 1));
	}

	#go(number: number): boolean {
		if (!config.walkthrough) return false;
		this.clear();
		this.stepIndex = number;
		setStoreStep(number);
		return this.run();
	}

	/** Presses the link in the step's element, or the element itself, and goes on. */
	targetEelement(): boolean {
		if (!config.walkthrough) return false;
		const element = this.focusElement;
		// Or a press on it might go on by itself.
		this.clear();
		(element?.shadowRoot?.querySelector("a") ?? element)?.click();
		return this.next();
	}

	get controls(): TourControls {
		return {
			runTour: () => this.run(),
			restartTour: () => this.restart(),
			pauseTour: () => this.pause(),
			playTour: () => this.continue(),
			prevTour: () => this.prev(),
			nextTour: () => this.next(),
			getCurrentStepTour: () => this.getStepItem(this.stepIndex),
		};
	}
}
