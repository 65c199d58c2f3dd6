/** Whether a key presses the control that listens, and not something inside it. */
export const isPress = (event: KeyboardEvent): boolean =>
	(event.key === "Enter" || event.key === " ") &&
	event.target === event.currentTarget;

/** Whether Enter hands in what was typed into a field of one line. */
export const isHandedIn = (event: KeyboardEvent): boolean =>
	event.key === "Enter" &&
	!event.isComposing &&
	!event.repeat &&
	event.target instanceof HTMLInputElement;
