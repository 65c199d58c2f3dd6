import type { Key } from "../../recording";
import type { Playback } from "../playback";

/** The shortcut keys that were let go, in the corner of the page. A key goes when it is pressed again. */
export class Keys {
	readonly #player: Playback;
	readonly #pad: HTMLElement;
	readonly #keys = new Set<string>();
	#isPending = false;

	constructor(player: Playback, container: HTMLElement) {
		this.#player = player;
		this.#pad = player.document.createElement("div");
		this.#pad.style.cssText = "position: fixed; right: 0; bottom: 0";
		container.append(this.#pad);
	}

	keyup({ value }: Key): this {
		this.#draw();
		this.#keys.add(value);
		return this;
	}

	keydown({ value }: Key): this {
		this.#draw();
		this.#keys.delete(value);
		return this;
	}

	#draw() {
		if (this.#isPending) return;
		this.#isPending = true;
		const { context, document } = this.#player;
		this.#pad.replaceChildren();
		context.requestAnimationFrame(() => {
			for (const key of this.#keys) {
				const button = document.createElement("button");
				button.textContent = key;
				this.#pad.append(button);
			}
			this.#isPending = false;
		});
	}
}
