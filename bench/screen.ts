import type { Page } from "playwright-core";

/** A heavy screen, whose speed `npm run bench` shows. */
export interface Screen {
	address: string;
	/** What people have come for. */
	content: string;
	/** What is drawn again while they are there. */
	changes?: Record<string, Change>;
}

export interface Change {
	/** Brings the screen to where the change begins. */
	prepare(page: Page): Promise<void>;
	/** Makes the change, and gives the time of each frame until it shows. */
	run(page: Page): Promise<number[]>;
}

interface Wish {
	/** What is pressed. */
	press: string;
	/** So many of these are wanted then. */
	list: string;
	count: number;
}

/**
 * Presses something and takes the time of each frame, in ms, until a list has the length wanted. The
 * selectors lead through shadow roots: "kv-tournaments kv-tab.pickem".
 */
export const pressAndDraw = (page: Page, wish: Wish): Promise<number[]> =>
	page.evaluate(async ({ press, list, count }) => {
		// The page gets this function alone, so its helpers live in here as methods.
		const look = {
			all(path: string): Element[] {
				return path
					.split(" ")
					.reduce<Element[]>(
						(roots, selector) =>
							roots.flatMap((root) => [
								...(root.shadowRoot ?? root).querySelectorAll(selector),
							]),
						[document.documentElement],
					);
			},
		};
		(look.all(press)[0] as HTMLElement).click();
		const times: number[] = [];
		while (look.all(list).length !== count) {
			const time = await new Promise<number>((resolve) =>
				requestAnimationFrame(() => {
					const begin = performance.now();
					// The message arrives when the frame is painted.
					const { port1, port2 } = new MessageChannel();
					port1.onmessage = () => resolve(performance.now() - begin);
					port2.postMessage("");
				}),
			);
			times.push(time);
		}
		return times;
	}, wish);
