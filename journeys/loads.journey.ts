import type { BrowserContext, Page } from "@playwright/test";
import { type Answer, breakRead, reads } from "./support/broken";
import { expect, test } from "./support/journey";
import { pages } from "./support/pages";
import { storageOf } from "./support/people";
import { faults, look, type Sight } from "./support/sight";

const ANSWERS: Answer[] = ["nothing", "{}", "500"];

/** How many pages a test has open side by side: each waits for a while. */
const LANES = 3;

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

for (const { name, address, main, email } of pages)
	for (const answer of ANSWERS)
		test(`${name} says what it lacks when a request is answered with ${answer}`, async ({
			browser,
			stage,
			control,
		}) => {
			const { site, services } = stage;
			const newLane = async () =>
				browser.newContext({
					baseURL: site,
					reducedMotion: "reduce",
					// A page may renew its session, which ends the one before: lanes can't share one.
					...(email && {
						storageState: storageOf(site, await control.signIn(email)),
					}),
				});
			const lanes = await Promise.all(Array.from({ length: LANES }, newLane));

			const open = async (lane: BrowserContext, read?: string) => {
				const page = await lane.newPage();
				const errors = listen(page);
				if (answer === "nothing") await page.clock.install();
				await breakRead(page, { services, read, answer });
				await page.goto(address);
				return { page, errors };
			};
			const openWhole = async (lane: BrowserContext) => {
				const { page } = await open(lane);
				await page.locator(main).first().waitFor();
				await page.waitForLoadState("networkidle");
				const whole = { sight: await look(page), reads: await reads(page) };
				await page.close();
				return whole;
			};
			const [first] = lanes as [BrowserContext];
			const whole = await openWhole(first);
			const isOurs = (read: string) =>
				!TEXTS.test(read) && (FRAMED.includes(name) || !FRAME.test(read));
			const waiting = whole.reads.filter(isOurs);
			// Each of them has as long as a journey.
			test.setTimeout(60_000 * (1 + waiting.length));

			const found: Record<string, string[]> = {};
			const work = async (lane: BrowserContext) => {
				for (let read = waiting.pop(); read; read = waiting.pop()) {
					const { page, errors } = await open(lane, read);
					await waitForRead(page, read);
					if (answer === "nothing") await page.clock.fastForward(PATIENCE);
					let wrong = await judge(page, whole.sight);
					// Time goes on: the whole page may have changed, too.
					if (wrong.length)
						wrong = await judge(page, (await openWhole(lane)).sight);
					wrong.push(...errors);
					if (wrong.length) found[`${name}, ${answer}: ${read}`] = wrong;
					await page.close();
				}
			};
			await Promise.all(lanes.map(work));

			const known = Object.keys(gaps).filter((gap) =>
				gap.startsWith(`${name}, ${answer}: `),
			);
			const gone = known.filter((gap) => !found[gap]);
			for (const gap of known) delete found[gap];
			expect(found).toEqual({});
			expect(gone, "Gaps that are no more").toEqual([]);
		});

/** What the page's own code throws. */
function listen(page: Page): string[] {
	const errors: string[] = [];
	page.on("pageerror", (error) => errors.push(`throws ${error}`));
	page.on("console", (message) => {
		if (message.type() === "error" && THROWN.test(message.text()))
			errors.push(`throws ${message.text()}`);
	});
	return errors;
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
async function judge(page: Page, whole: Sight): Promise<string[]> {
	let found: string[] = [];
	const count = async () => {
		found = faults(await look(page), whole);
		return found.length;
	};
	await expect
		.poll(count)
		.toBe(0)
		.catch(() => {});
	return found;
}
