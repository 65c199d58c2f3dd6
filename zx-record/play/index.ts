import type { Recording } from "../recording";
import { Playback, type PlayOptions } from "./playback";

/** Opens a player for a recording: in a new tab unless its options say otherwise. */
export const play = (recording: Recording, options?: PlayOptions): Playback =>
	new Playback(recording, options);
