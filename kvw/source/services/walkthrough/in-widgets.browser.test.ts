/*
 * Checks in a real page when a widget joins the guided tour and when the guide appears, by calling
 * one element's join under changing settings.
 */
import "../../lib/model/testing";
import { expect, onTestFinished, test, vi } from "vitest";
import { page } from "vitest/browser";
import { config } from "../config";
import { joinTour } from "./in-widgets";
import type { TourWidget } from "./widgets";

const guide = () => document.querySelector("kv-guide");

test("a widget leads through the tour where the host's pages leave it to that", async () => {
	await page.viewport(1280, 800);
	location.hash = "#!/tournaments";
	const widget: TourWidget & { runTour?: unknown } =
		document.createElement("div");
	const start = Promise.resolve();
	const settings = { walkthrough: true, walkthroughDontStartInWidgets: true };
	Object.assign(config, settings);
	onTestFinished(() => {
		config.walkthrough = false;
		location.hash = "";
	});
	// Had this call joined, its resolved start would bring up the guide, and the check for none
	// would fail.
	joinTour(widget, start);
	config.walkthroughDontStartInWidgets = false;
	// Without a start the widget gains its controls, but nothing runs.
	joinTour(widget);
	await vi.waitUntil(() => widget.runTour);
	expect(guide()).toBeNull();
	joinTour(widget, start);
	await vi.waitUntil(guide);
	expect(guide()?.titleStep).toBe("title_0");
});
