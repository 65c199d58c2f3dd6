/*
 * Keeps one marker over the replayed page and slides it to where each recorded pointer event took
 * place. Every event goes through the same move, which turns a share of the target's box into
 * pixels; pressing and letting go then switch the ring.
 */
import type { Press } from "../../recording";
import type { Playback } from "../playback";

/** How long the marker takes from one place to the next at the usual speed, in ms. */
const DURATION = 150;

/** Marks where the pointer was, with a ring while it was pressed. */
export class Cursor {
	readonly #player: Playback;
	readonly #marker: HTMLElement;

	constructor(player: Playback, container: HTMLElement) {
		this.#player = player;
		this.#marker = player.document.createElement("span");
		this.#marker.textContent = "x";
		this.#marker.style.cssText =
			"position: absolute; top: 0; left: 0; color: red; border: 0; border-radius: 50%; font-weight: 800; pointer-events: none";
		this.#follow();
		container.append(this.#marker);
	}

	#follow() {
		// Worked out anew for each move, so a changed speed counts from the next one: 600 ms at
		// 0.25, 37 ms at 4.
		const duration = Math.trunc(DURATION / this.#player.speed);
		this.#marker.style.transition = `transform ${duration}ms linear`;
	}

	#moveTo({ value }: Press, target: Node | undefined) {
		// Without an element there is no box to measure, so the marker stays where it was.
		if (target?.nodeType !== Node.ELEMENT_NODE) return;
		const box = (target as Element).getBoundingClientRect();
		const own = this.#marker.getBoundingClientRect();
		// The place is a share of the box, so it holds if the element has another size here. With
		// left 100, width 200, a share of 0.25 and a marker 10 wide, x is 100 + 50 - 5 = 145.
		const x = box.left + value.x * box.width - own.width / 2;
		const y = box.top + value.y * box.height - own.height / 2;
		this.#follow();
		this.#marker.style.transform = `translate(${x}px, ${y}px) scale(1)`;
	}

	move(change: Press, target: Node | undefined) {
		this.#moveTo(change, target);
	}

	pointerdown(change: Press, target: Node | undefined) {
		this.#moveTo(change, target);
		this.#marker.style.border = "thin solid red";
	}

	pointerup(change: Press, target: Node | undefined) {
		this.#moveTo(change, target);
		this.#marker.style.border = "0";
	}
}
