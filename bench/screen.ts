import type { Page } from "playwright-core";
import type { World } from "../sandbox/frame/world";

/** A heavy screen, whose speed `npm run bench` shows. */
export interface Screen {
	address: string | ((world: World) => string);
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
	/** What is pressed … */
	press?: string;
	/** … or the field that this is typed into. */
	type?: readonly [field: string, text: string];
	/** So many of these are wanted then. */
	list: string;
	count: number;
}

/**
 * Does something and takes the time of each frame, in ms, until a list has the length wanted. The first
 * time holds what the press itself takes. The selectors lead through shadow roots:
 * "kv-tournaments kv-tab.pickem".
 */
export const actAndDraw = (page: Page, wish: Wish): Promise<number[]> =>
	page.evaluate(async ({ press, type, list, count }) => {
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
			frame(): Promise<number> {
				return new Promise((resolve) =>
					requestAnimationFrame(() => {
						const begin = performance.now();
						// The message arrives when the frame is painted.
						const { port1, port2 } = new MessageChannel();
						port1.onmessage = () => resolve(performance.now() - begin);
						port2.postMessage("");
					}),
				);
			},
		};
		const begin = performance.now();
		if (press) (look.all(press)[0] as HTMLElement).click();
		if (type) {
			const field = look.all(type[0])[0] as HTMLInputElement;
			field.value = type[1];
			field.dispatchEvent(
				new InputEvent("input", { bubbles: true, composed: true }),
			);
		}
		const own = performance.now() - begin;
		const times = [own + (await look.frame())];
		while (look.all(list).length !== count) times.push(await look.frame());
		// Elements inside those may follow, and so does the address.
		for (const _ of [1, 2]) times.push(await look.frame());
		return times;
	}, wish);
