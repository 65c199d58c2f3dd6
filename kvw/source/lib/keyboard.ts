/** Whether a key presses the control that listens, and not something inside it. */
export const isPress = (event: KeyboardEvent): boolean =>
	(event.key === "Enter" || event.key === " ") &&
	event.target === event.currentTarget;
