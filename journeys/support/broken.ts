import type { Page } from "@playwright/test";

/** What becomes of a request: it is never answered, or with an empty object, or refused. */
export type Answer = "nothing" | "{}" | "500";

/** A request that is broken, as `reads` names it. */
export interface Fault {
	read: string;
	answer: Answer;
}

declare global {
	/** What the page has asked the services for. */
	var askedFor: Set<string>;
	/** What is broken in it. */
	var fault: Fault | undefined;
}

/**
 * Notes what a page reads from the services, and lets `breakRead` break one of these requests; called
 * before the page is opened. This happens in the page: led through here, its requests would go without the
 * browser's cache, which takes most of the time.
 */
export const watchReads = (page: Page, services: string) =>
	page.addInitScript((services) => {
		const platformFetch = globalThis.fetch.bind(globalThis);
		globalThis.askedFor = new Set();
		// No test can move the clock of the platform's own.
		AbortSignal.timeout = (milliseconds) => {
			const controller = new AbortController();
			setTimeout(
				() => controller.abort(new DOMException("Too late", "TimeoutError")),
				milliseconds,
			);
			return controller.signal;
		};
		globalThis.fetch = (input, options) => {
			const { method, url } = new Request(input, options);
			if (method !== "GET" || !url.startsWith(services))
				return platformFetch(input, options);
			// The same request for several records is one.
			const name = url.slice(services.length + 1).replace(/\d+/g, "#");
			globalThis.askedFor.add(name);
			const { answer, read } = globalThis.fault ?? {};
			if (name !== read) return platformFetch(input, options);
			if (answer === "{}") return Promise.resolve(Response.json({}));
			if (answer === "500")
				return Promise.resolve(
					Response.json({ error: "server.failed" }, { status: 500 }),
				);
			return new Promise((_, reject) => {
				const signal = options?.signal;
				signal?.addEventListener("abort", () => reject(signal.reason));
			});
		};
	}, services);

/** Breaks one request from the next time on that the page is opened, or none. */
export const breakRead = (page: Page, fault?: Fault) =>
	page.addInitScript((fault) => {
		globalThis.fault = fault;
	}, fault);

/** What the page has read so far, such as "game/tournaments/#?". */
export const reads = (page: Page): Promise<string[]> =>
	page.evaluate(() => [...globalThis.askedFor]);
