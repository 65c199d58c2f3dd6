import type { BrowserContext } from "@playwright/test";

/** Each frame is drawn so many milliseconds late, as on a busy phone: answers come in between. */
export const slowFrames = (context: BrowserContext, delay: number) =>
	context.addInitScript((delay) => {
		const frame = requestAnimationFrame.bind(window);
		window.requestAnimationFrame = (callback) =>
			frame(() => setTimeout(() => callback(performance.now()), delay));
	}, delay);

/** Each answer comes up to so many milliseconds late, and so in another order. */
export const slowAnswers = (context: BrowserContext, most: number) =>
	context.addInitScript((most) => {
		const ask = fetch.bind(window);
		window.fetch = async (...values) => {
			const answer = await ask(...values);
			await new Promise((go) => setTimeout(go, Math.random() * most));
			return answer;
		};
	}, most);

/**
 * Makes all journeys of a run as slow as the environment says, which shows what hangs on luck:
 *
 *     SLOW_FRAMES=150 npx playwright test
 *     SLOW_ANSWERS=1000 npx playwright test
 */
export async function slowDown(context: BrowserContext): Promise<void> {
	const { SLOW_FRAMES, SLOW_ANSWERS } = process.env;
	if (SLOW_FRAMES) await slowFrames(context, Number(SLOW_FRAMES));
	if (SLOW_ANSWERS) await slowAnswers(context, Number(SLOW_ANSWERS));
}
