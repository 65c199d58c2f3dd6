import { join } from "node:path";
import {
	type BrowserContext,
	test as base,
	expect,
	type Page,
} from "@playwright/test";
import { freePort, startServices } from "../../scripts/services.mjs";
import { serveSite } from "../../scripts/site.mjs";
import { Control, type Session, type TokenAge } from "./control";
import { closeTour, useSession } from "./people";
import { Services } from "./services";
import { slowDown } from "./slowness";
import { bareKeys } from "./texts";

export { expect } from "@playwright/test";
export type { Control } from "./control";

interface Stage {
	site: string;
	/** Root of the services, as "http://localhost:4100". */
	services: string;
	control: Control;
}

interface Journey {
	/** The guided tour waits for whoever signs in: `test.use({ hasTour: true })`. */
	hasTour: boolean;
	control: Control;
	/** Lets the services be slow, fail or talk nonsense: `await services.slow("/game/*", 2000)`. */
	services: Services;
	/**
	 * Signs the browser in, before a page is opened: `await signIn("anna@example.com")`. The token
	 * can be made older, and end sooner.
	 */
	signIn: (email: string, token?: TokenAge) => Promise<Session>;
	/**
	 * A page in a browser of its own, for somebody who is signed in, or for a guest. Pages that are at work
	 * side by side need one each: some browsers draw nothing on a page that lies behind another one.
	 */
	openAs: (email?: string) => Promise<Page>;
	/** What has gone wrong so far, on the pages of all browsers. */
	failures: string[];
	/**
	 * Names what this journey means to go wrong; anything else that fails ends it. Requests read
	 * "POST /auth/auth 422", the console "error: …".
	 */
	expectFailure: (what: string | RegExp) => void;
}

/**
 * A journey through the built site. Each worker has a site and services of its own; each journey
 * begins with fresh sample data and a match day that stands still. It fails, whatever it
 * checks itself, when a request fails, an error reaches the console or a text is missing.
 */
export const test = base.extend<Journey, { stage: Stage }>({
	stage: [
		// biome-ignore lint/correctness/noEmptyPattern: the runner reads the names from a pattern
		async ({}, use) => {
			const port = await freePort();
			const control = await freePort();
			const site = await serveSite({
				folder: join(process.env.JOURNEYS_FOLDER ?? "", "site"),
				services: port,
			});
			const services = await startServices({
				port,
				control,
				site: site.url,
				speed: 0,
			});
			await use({
				site: site.url,
				services: `http://localhost:${port}`,
				control: new Control(`http://127.0.0.1:${control}`),
			});
			await services.stop();
			site.close();
		},
		{ scope: "worker" },
	],
	baseURL: ({ stage }, use) => use(stage.site),
	hasTour: [false, { option: true }],
	context: async ({ context, hasTour, stage }, use) => {
		await slowDown(context);
		if (!hasTour) await closeTour(context, stage.site);
		await use(context);
	},

	control: async ({ stage: { control } }, use) => {
		await control.reset();
		await use(control);
	},

	services: ({ control, expectFailure }, use) =>
		use(new Services(control, expectFailure)),

	signIn: ({ context, hasTour, stage }, use) =>
		use(async (email, token = {}) => {
			const user = await stage.control.signIn(email, token);
			await useSession(context, stage.site, user, { hasTour });
			return user;
		}),

	// biome-ignore lint/correctness/noEmptyPattern: the runner reads the names from a pattern
	failures: ({}, use) => use([]),

	openAs: async ({ stage, browser, baseURL, failures }, use) => {
		const contexts: BrowserContext[] = [];
		await use(async (email) => {
			const context = await browser.newContext({ baseURL });
			contexts.push(context);
			await slowDown(context);
			listen(context, failures);
			if (email) {
				const user = await stage.control.signIn(email);
				await useSession(context, stage.site, user);
			} else await closeTour(context, stage.site);
			return context.newPage();
		});
		for (const context of contexts) {
			failures.push(...(await missingTexts(context)));
			await context.close();
		}
	},

	expectFailure: [
		async ({ context, control: _, failures }, use) => {
			const expected: (string | RegExp)[] = [];
			listen(context, failures);
			await use((what) => expected.push(what));
			failures.push(...(await missingTexts(context)));
			expect(
				[...new Set(failures)].filter(
					(failure) => !expected.some((what) => fits(failure, what)),
				),
				"Nothing may fail but what expectFailure names",
			).toEqual([]);
		},
		{ auto: true },
	],
});

const fits = (failure: string, what: string | RegExp) =>
	typeof what === "string" ? failure.includes(what) : what.test(failure);

/** The texts that the context's pages lack as they stand. */
async function missingTexts(context: BrowserContext): Promise<string[]> {
	const keys = await Promise.all(context.pages().map(bareKeys));
	return keys.flat().map((key) => `no text: ${key}`);
}

/** Collects what goes wrong on the context's pages. */
function listen(context: BrowserContext, failures: string[]): void {
	const name = (url: string) => new URL(url).pathname;
	context.on("response", (response) => {
		if (response.status() >= 400)
			failures.push(
				`${response.request().method()} ${name(response.url())} ${response.status()}`,
			);
	});
	context.on("requestfailed", (request) => {
		const reason = request.failure()?.errorText;
		// A page that is left behind ends its requests.
		if (reason !== "net::ERR_ABORTED")
			failures.push(`${request.method()} ${name(request.url())} ${reason}`);
	});
	context.on("weberror", (error) =>
		failures.push(`error: ${error.error().stack}`),
	);
	context.on("console", (message) => {
		// Failed requests are listed above, with their addresses.
		if (
			message.type() === "error" &&
			!message.text().startsWith("Failed to load resource")
		)
			failures.push(`error: ${message.text()}`);
	});
}
