import { play, record } from "../../../../zx-record";
import { isRecording } from "../../../../zx-record/is-recording";
import type { Playback } from "../../../../zx-record/play/playback";
import type { Recording } from "../../../../zx-record/recording";
import {
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { notifyFailure } from "../../services/overlays/notify";
import { type Translate, Translation } from "../../services/texts/translation";
import template from "./template";

/**
 * Testers and administrators record with it what they do on a page, and play it back: from here, or from a
 * file that the player has saved.
 */
@Component("kv")
@Template(template)
@Translation("records")
export class Record extends ComponentElement {
	declare t: Translate;

	/** Ends the recording that is under way. */
	playing?: (() => Recording) | undefined;
	/** The recording at hand. */
	recording?: Recording | undefined;
	type?: "tab" | "popup";
	/** The player that was opened last. */
	player?: Playback | undefined;

	/** Who signs out leaves nothing to the next user. */
	override detached() {
		this.playing?.();
		this.playing = undefined;
		this.recording = undefined;
		this.player = undefined;
	}

	record() {
		this.playing = record();
		this.render();
	}

	stop() {
		this.recording = this.playing?.();
		this.playing = undefined;
		this.render();
	}

	/** Takes the recording that a file holds. Any other file changes nothing. */
	async load(file?: File) {
		if (!file) return;
		try {
			const text = await this.latest("file", file.text());
			const recording: unknown = text && JSON.parse(text);
			if (isRecording(recording)) this.recording = recording;
		} catch (error) {
			console.warn(error);
		}
		this.render();
	}

	play() {
		if (!this.recording) return;
		try {
			this.player = play(this.recording, { type: this.type });
		} catch (error) {
			notifyFailure(error);
		}
		this.render();
	}

	close() {
		this.player?.context.close?.();
		this.player = undefined;
		this.recording = undefined;
		this.render();
	}
}

export default factory(Record);

declare global {
	interface HTMLElementTagNameMap {
		"kv-record": Record;
	}
}
