import { beforeAll, vi } from "vitest";
import { cdp } from "vitest/browser";

/** On a busy machine a frame may take longer than the second that these wait by default. */
const TIMEOUT = 10_000;

const { waitFor, waitUntil } = vi;
vi.waitFor = (callback, options = TIMEOUT) => waitFor(callback, options);
vi.waitUntil = (callback, options = TIMEOUT) => waitUntil(callback, options);

// The pointer still lies where the tests of another file have left it, above whatever comes there.
beforeAll(() =>
	cdp().send("Input.dispatchMouseEvent", { type: "mouseMoved", x: -1, y: -1 }),
);
