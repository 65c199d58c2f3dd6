import type { BrowserContext, Page } from "@playwright/test";
import {
	type Answer,
	breakRead,
	type Fault,
	reads,
	watchReads,
} from "./support/broken";
import { expect, test } from "./support/journey";
import { pages } from "./support/pages";
import { useSession } from "./support/people";
import { faults, look, type Sight } from "./support/sight";

const ANSWERS: Answer[] = ["nothing", "{}", "500"];

/** How many pages a test has open side by side: each waits for a while. */
const LANES = 3;

/** So long a known gap may take to be none. */
const FOR_GAPS = 3000;

/** People are told after half a minute without an answer. */
const PATIENCE = 35_000;

/** Without texts no page can say anything: `ground.journey.ts` shows what happens then. */
const TEXTS = /translations/;

/** What the frame around the pages asks for is broken here alone. */
const FRAMED = ["about", "cashier", "phone-lobby"];
const FRAME =
	/^(auth\/ping|game\/notifications\/count|wallet\/v#\/accounts\/my)\?$/;

/** What a page's own code throws when it has expected something else. Failed requests may be logged. */
const THROWN = /(Type|Reference|Range)Error/;

/** What shows no word, and why. Whoever mends it takes out its line. */
const gaps: Record<string, string> = {
	"identity, {}: wallet/v#/account_verifications/status?":
		"This is how the wallet says that somebody is new",
};

/**
 * A browser that somebody has open. It loads the page again and again, which takes much less than a new
 * one each time.
 */
class Lane {
	#errors: string[] = [];

	constructor(
		readonly page: Page,
		readonly address: string,
		readonly main: string,
	) {
		listen(page, this.#errors);
	}

	async #open(fault?: Fault) {
		const { page } = this;
		await breakRead(page, fault);
		await page.clock.setSystemTime(new Date());
		this.#errors.length = 0;
		await page.goto(this.address);
	}

	/** The page with all that it asks for. */
	async openWhole(): Promise<{ sight: Sight; reads: string[] }> {
		const { main, page } = this;
		await this.#open();
		await page.locator(main).first().waitFor();
		await page.waitForLoadState("networkidle");
		return { sight: await look(page), reads: await reads(page) };
	}

	/** What is wrong with the page that lacks an answer, beside the whole one. */
	async judge(fault: Fault, whole: Sight, timeout?: number): Promise<string[]> {
		const { page } = this;
		await this.#open(fault);
		await waitForRead(page, fault.read);
		if (fault.answer === "nothing") await page.clock.fastForward(PATIENCE);
		const wrong = await judge(page, whole, timeout);
		wrong.push(...this.#errors);
		// Nothing of this visit is known to the next one.
		await page.evaluate(() => sessionStorage.clear());
		return wrong;
	}
}

for (const { name, address, main, email } of pages)
	test(`${name} says what it lacks when a request fails`, async ({
		browser,
		stage,
		control,
	}) => {
		const { site, services } = stage;
		const contexts: BrowserContext[] = [];
		const openLane = async () => {
			const context = await browser.newContext({
				baseURL: site,
				reducedMotion: "reduce",
			});
			contexts.push(context);
			// A page may renew its session, which ends the one before: lanes can't share one.
			if (email) await useSession(context, site, await control.signIn(email));
			const page = await context.newPage();
			// What a page suggests by chance is the same at each visit.
			await page.addInitScript(() => {
				Math.random = () => 0.5;
			});
			await page.clock.install();
			await watchReads(page, services);
			return new Lane(page, address, main);
		};
		const lanes = await Promise.all(Array.from({ length: LANES }, openLane));
		const [first] = lanes as [Lane];
		const whole = await first.openWhole();
		const isOurs = (read: string) =>
			!TEXTS.test(read) && (FRAMED.includes(name) || !FRAME.test(read));
		const waiting = whole.reads
			.filter(isOurs)
			.flatMap((read) => ANSWERS.map((answer): Fault => ({ read, answer })));
		// Each of them has as long as a journey.
		test.setTimeout(60_000 * (1 + waiting.length));

		const found: Record<string, string[]> = {};
		const work = async (lane: Lane) => {
			for (let fault = waiting.pop(); fault; fault = waiting.pop()) {
				const what = `${name}, ${fault.answer}: ${fault.read}`;
				const isKnown = what in gaps;
				const timeout = isKnown ? FOR_GAPS : undefined;
				let wrong = await lane.judge(fault, whole.sight, timeout);
				// Time goes on: the whole page may have changed, too.
				if (wrong.length && !isKnown)
					wrong = await lane.judge(fault, (await lane.openWhole()).sight);
				if (wrong.length) found[what] = wrong;
			}
		};
		await Promise.all(lanes.map(work));
		// Left open, dozens of pages would be at work behind the next journeys.
		for (const context of contexts) await context.close();

		const known = Object.keys(gaps).filter((gap) =>
			gap.startsWith(`${name}, `),
		);
		const gone = known.filter((gap) => !found[gap]);
		for (const gap of known) delete found[gap];
		expect(found).toEqual({});
		expect(gone, "Gaps that are no more").toEqual([]);
	});

/** What the page's own code throws. */
function listen(page: Page, errors: string[]): void {
	page.on("pageerror", (error) => errors.push(`throws ${error}`));
	page.on("console", (message) => {
		if (message.type() === "error" && THROWN.test(message.text()))
			errors.push(`throws ${message.text()}`);
	});
}

/** Waits until a page has asked for something. Some it only needs when another answer comes late. */
async function waitForRead(page: Page, read: string): Promise<void> {
	await page.waitForLoadState("networkidle");
	const isAsked = async () => (await reads(page)).includes(read);
	await expect
		.poll(isAsked, { timeout: 5000 })
		.toBe(true)
		.catch(() =>
			test.info().annotations.push({ type: "not read", description: read }),
		);
}

/** What is wrong with the page for good. */
async function judge(
	page: Page,
	whole: Sight,
	timeout?: number,
): Promise<string[]> {
	let found: string[] = [];
	const count = async () => {
		found = faults(await look(page), whole);
		return found.length;
	};
	await expect
		.poll(count, { timeout })
		.toBe(0)
		.catch(() => {});
	return found;
}
