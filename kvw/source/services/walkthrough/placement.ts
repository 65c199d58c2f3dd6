/** Between the guide box and the element that it points at. */
const MARGIN = 15;

export interface Size {
	width: number;
	height: number;
}

interface Box extends Size {
	left: number;
	top: number;
}

export interface Placement {
	top: number;
	left: number;
	/** The side of the guide box that faces the element, and the end of it where the arrow is. */
	name: string;
}

/**
 * Where a guide box has room beside an element: above it if possible, then below, right and left of it.
 * All are measured in the window.
 */
export function placementOf(
	element: Box,
	guide: Size,
	view: Size,
): Placement | undefined {
	const { height, left, top, width } = element;
	const [right, bottom] = [left + width, top + height];
	const [x, y] = [left + width / 2, top + height / 2];
	const [w, h] = [guide.width + MARGIN, guide.height + MARGIN];
	const fitsAcross = (edge: number) => edge > 0 && edge < view.width;
	const fitsDown = (edge: number) => edge > 0 && edge < view.height;

	const above = { has: top - h > 0, top: top - h };
	const below = { has: bottom + h < view.height, top: bottom };
	const beside = { has: right + w < view.width, left: right + MARGIN };
	const before = { has: left - w > 0, left: left - w };
	const toRight = { has: fitsAcross(x + w), left: x };
	const toLeft = { has: fitsAcross(x - w), left: x - w };
	const upwards = { has: fitsDown(y - h), top: y - h };
	const downwards = { has: fitsDown(y + h), top: y + MARGIN };

	const places = [
		[above, toRight, "bottom-left"],
		[above, toLeft, "bottom-right"],
		[below, toRight, "top-left"],
		[below, toLeft, "top-right"],
		[upwards, beside, "left-bottom"],
		[downwards, beside, "left-top"],
		[upwards, before, "right-bottom"],
		[downwards, before, "right-top"],
	] as const;
	const place = places.find(([down, across]) => down.has && across.has);
	if (!place) return undefined;
	const [down, across, name] = place;
	return { top: down.top, left: across.left, name };
}
