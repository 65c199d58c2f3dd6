/*
 * Checks that `nextFrame` calls back without an animation frame while the page is hidden, and
 * hands over to `requestAnimationFrame` after a `visibilitychange`.
 */
import { expect, test, vi } from "vitest";

test("a page opened in the background is drawn, and from the first look on in its frames", async () => {
	const page = Object.assign(new EventTarget(), { hidden: true });
	vi.stubGlobal("document", page);
	const request = vi.fn();
	vi.stubGlobal("requestAnimationFrame", request);
	// Imported after the stubs because the module reads `document` once, on loading.
	const { nextFrame } = await import("./next-frame");
	await new Promise<void>((drawn) => nextFrame(drawn));
	expect(request).not.toHaveBeenCalled();

	page.dispatchEvent(new Event("visibilitychange"));
	const draw = () => {};
	nextFrame(draw);
	expect(request).toHaveBeenCalledWith(draw);
	vi.unstubAllGlobals();
});
