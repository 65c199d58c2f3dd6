export type PointerInput = MouseEvent | TouchEvent;

/** Where the mouse, or the finger that moved, is in the window. */
export function pointer(event: PointerInput): {
	clientX: number;
	clientY: number;
} {
	return "changedTouches" in event ? (event.changedTouches[0] as Touch) : event;
}
