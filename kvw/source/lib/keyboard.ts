/** Whether a key presses the control that listens, and not something inside it. */
export const isPress = (event: KeyboardEvent): boolean =>
	(event.key === "Enter" || event.key === " ") &&
	event.target === event.currentTarget;

/**
 * Whether a key belongs to an input method, which accepts a word with Enter and gives it up with Escape. Its code
 * tells so in all browsers. A phone's own Enter may come while the last word is still being composed.
 */
export const isForWord = ({ keyCode }: KeyboardEvent): boolean =>
	keyCode === 229;

/** Whether Enter hands in what was typed into a field of one line. */
export const isHandedIn = (event: KeyboardEvent): boolean =>
	event.key === "Enter" &&
	!isForWord(event) &&
	!event.repeat &&
	event.target instanceof HTMLInputElement;
