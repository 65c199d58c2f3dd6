import { vi } from "vitest";

/** On a busy machine a frame may take longer than the second that these wait by default. */
const TIMEOUT = 10_000;

const { waitFor, waitUntil } = vi;
vi.waitFor = (callback, options = TIMEOUT) => waitFor(callback, options);
vi.waitUntil = (callback, options = TIMEOUT) => waitUntil(callback, options);
