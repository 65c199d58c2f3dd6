import { clear } from "idb-keyval";
import { beforeAll, vi } from "vitest";
import { cdp } from "vitest/browser";

/** On a busy machine a frame takes seconds, and a part that is loaded when it is needed many more. */
const TIMEOUT = 30_000;

const { waitFor, waitUntil } = vi;
vi.waitFor = (callback, options = TIMEOUT) => waitFor(callback, options);
vi.waitUntil = (callback, options = TIMEOUT) => waitUntil(callback, options);

/** A page that is going may never answer. */
const briefly = (work: Promise<unknown>) =>
	Promise.race([work, new Promise((resolve) => setTimeout(resolve, 2000))]);

// Each file begins like a first visit, without what others have stored, and with the pointer away:
// it still lies where they have left it, above whatever comes there.
localStorage.clear();
sessionStorage.clear();
await briefly(clear());
const away = { type: "mouseMoved", x: -1, y: -1 } as const;
await briefly(cdp().send("Input.dispatchMouseEvent", away));

// Nothing waits for the socket's library but tests, which speak for the server at once.
beforeAll(async () => {
	await import("socket.io-client");
});
