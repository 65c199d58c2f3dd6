export type PointerInput = MouseEvent | TouchEvent;

/** A place in the window. */
export interface Point {
	clientX: number;
	clientY: number;
}

/** Where the mouse, or the finger that moved, is. */
export function pointer(event: PointerInput): Point {
	return "changedTouches" in event ? (event.changedTouches[0] as Touch) : event;
}
