import type { ComponentElement } from "../../kvw/source/lib/component";
import emitter from "../../kvw/source/services/emitter";
import screen from "../../kvw/source/services/page/screen";
import { localStore } from "../../kvw/source/services/page/storage";
import { current } from "./auth.service";

/** Who has closed the tour or seen all of it needs its module no more, unless he starts it again. */
const isOver = () =>
	/"(stop|finished)"/.test(localStore.getItem("walkthrough") ?? "");

/** Hears the start of the tour in its place, until its module is there. */
export const startTour = () =>
	import("./tour").then((tour) => tour.restartTour?.(), console.warn);

emitter.on("walkthrough:start", startTour);

/** The tour leads to a first team. Affiliates can't enter one; administrators neither, but they look after its texts. */
export const isForTour = (user = current()): boolean =>
	Boolean(user && user.role !== "affiliate");

/** Call it when a page is attached that has steps of the guided tour: whoever is signed in sees them there. */
export function followTour(page: ComponentElement): void {
	if (!isForTour()) return;
	page.listen(emitter, "loading:loaded", () => {
		// The page is whole without it.
		if (!screen.isDevice && !isOver())
			import("./tour").then((tour) => tour.runTour?.(), console.warn);
	});
}
