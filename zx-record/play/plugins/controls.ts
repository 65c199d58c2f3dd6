/*
 * Builds a bar of controls and ties it to the player in both directions: clicks, drags and choices
 * become calls on the player, and the fractions it reports move the slider back. The position is
 * kept here in the slider's value alone, so playing starts from whatever the slider shows. Whether
 * something is playing is asked of the player each time.
 */
import type { Playback } from "../playback";
import css from "./controls.css?inline";

const PLAY = "▶";
const PAUSE = "▋▋";
const SPEEDS = ["0.25", "0.5", "1", "2", "4"];
/**
 * The slider counts whole steps up to this, the player fractions from 0 to 1: step 37 stands for
 * 0.37.
 */
const END = 100;

/** The bar at the bottom of the page: play and pause, the way through the recording, speed, and the file. */
export class Controls {
	readonly #player: Playback;
	readonly #bar: HTMLElement;
	readonly #toggle: HTMLInputElement;
	readonly #slider: HTMLInputElement;

	constructor(player: Playback, container: HTMLElement) {
		this.#player = player;
		// The bar has to exist before the first control, since each one is appended to it as it is
		// made. The order of those calls is the order on the page.
		this.#bar = player.document.createElement("footer");
		this.#bar.className = "playback-controls";
		this.#toggle = this.#add("input", "toggle", { type: "button" });
		this.#toggle.value = PLAY;
		this.#slider = this.#add("input", "progress", {
			type: "range",
			min: "0",
			max: String(END),
			step: "1",
		});
		this.#slider.value = "0";
		this.#addSpeed();
		this.#addDownload();
		this.#showState();

		const style = player.document.createElement("style");
		style.textContent = css;
		container.append(style, this.#bar);

		this.#toggle.addEventListener("click", () => this.#press());
		this.#slider.addEventListener("input", () => player.seek(this.#position));
		player.progress((fraction) => this.#progress(fraction));
	}

	#add<Tag extends keyof HTMLElementTagNameMap>(
		tag: Tag,
		name: string,
		attributes: Record<string, string> = {},
	): HTMLElementTagNameMap[Tag] {
		const element = this.#player.document.createElement(tag);
		element.className = name;
		for (const [attribute, value] of Object.entries(attributes))
			element.setAttribute(attribute, value);
		this.#bar.append(element);
		return element;
	}

	#addSpeed() {
		const select = this.#add("select", "speed");
		for (const speed of SPEEDS) {
			const option = this.#player.document.createElement("option");
			option.textContent = speed;
			select.append(option);
		}
		// Set once the options are in: a select can only take a value that one of them has.
		select.value = "1";
		select.addEventListener("change", () => {
			this.#player.speed = Number(select.value);
		});
	}

	#addDownload() {
		// The file holds the recording as it is now, when the bar is built.
		const file = new Blob([JSON.stringify(this.#player.recording)], {
			type: "application/json",
		});
		const link = this.#add("a", "download", { download: "recording.json" });
		link.href = URL.createObjectURL(file);
		link.textContent = "💾";
	}

	get #position(): number {
		return Number(this.#slider.value) / END;
	}

	#showState() {
		this.#bar.classList.toggle("playing", !this.#player.stopped);
	}

	#progress(fraction: number) {
		// A value set by code fires no "input" event, so this doesn't lead back into a seek.
		this.#slider.value = String(Math.trunc(fraction * END));
		// Anything below 1 truncates to 0 and plays on: 0.999 shows step 99, and 1 stops the
		// player.
		if (Math.trunc(fraction) !== 0) {
			this.#toggle.value = PLAY;
			this.#player.stop();
		}
		this.#showState();
	}

	#press() {
		const player = this.#player;
		if (player.stopped) {
			// From the end, playing begins anew. The slider goes back first because the position
			// is read from it again for the call below.
			if (this.#position === 1) this.#slider.value = "0";
			this.#toggle.value = PAUSE;
			player.play(this.#position);
		} else {
			this.#toggle.value = PLAY;
			player.stop();
		}
	}
}
