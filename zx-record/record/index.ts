import type { Recording } from "../recording";
import { Recorder } from "./recorder";

let running: Recorder | undefined;

/**
 * Records what happens on the page, or in a part of it, until the function it gives is called. That one
 * returns the recording. There is one at a time: a new one ends the one before.
 */
export function record({
	root = document,
}: {
	root?: Node;
} = {}): () => Recording {
	running?.stop();
	const recorder = new Recorder(root);
	running = recorder;
	return () => recorder.stop();
}
