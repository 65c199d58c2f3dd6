import { walkthrough } from "../../kvw/source/services/walkthrough";
import steps from "./steps";

/** The app's guided tour. Once this module is there, the tour hears `walkthrough:start` on any page. */
export const { runTour } = walkthrough(steps);
