import emitter from "../../kvw/source/services/emitter";
import { walkthrough } from "../../kvw/source/services/walkthrough";
import { startTour } from "./follow-tour";
import steps from "./steps";

/** The app's guided tour. Once this module is there, the tour hears `walkthrough:start` on any page. */
export const { restartTour, runTour } = walkthrough(steps);

emitter.off("walkthrough:start", startTour);
