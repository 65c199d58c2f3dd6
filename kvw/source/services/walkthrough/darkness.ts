const RING = 4;
const RADIUS = 8;

/** A rectangle with round corners, as a path. */
function shape({ height, left, top, width }: DOMRect): string {
	const r = Math.min(RADIUS, width / 2, height / 2);
	const corner = (x: number, y: number) => `a${r} ${r} 0 0 1 ${x} ${y}`;
	const [across, down] = [width - 2 * r, height - 2 * r];
	return [
		`M${left + r} ${top}h${across}${corner(r, r)}`,
		`v${down}${corner(-r, r)}h${-across}${corner(-r, -r)}`,
		`v${-down}${corner(r, -r)}z`,
	].join("");
}

/** What covers the page, and lets neither light nor pointer through. */
export function darkness(): HTMLElement {
	const cover = document.createElement("div");
	cover.className = "overlay";
	Object.assign(cover.style, {
		position: "fixed",
		inset: "0",
		zIndex: "10",
		background: "var(--backdrop)",
	});
	return cover;
}

/**
 * Leaves an element in the light, with a ring around it. It is a hole in the cover, since elements whose
 * surroundings are a layer of their own can't rise above it.
 */
export function lighten(cover: HTMLElement, element: Element): void {
	const place = element.getBoundingClientRect();
	const { left, top, width, height } = place;
	const whole = `M0 0H${innerWidth}V${innerHeight}H0z`;
	cover.style.clipPath = `path(evenodd, "${whole}${shape(place)}")`;
	const ring = cover.firstElementChild ?? document.createElement("div");
	Object.assign((ring as HTMLElement).style, {
		position: "absolute",
		left: `${left - RING}px`,
		top: `${top - RING}px`,
		width: `${width + 2 * RING}px`,
		height: `${height + 2 * RING}px`,
		boxSizing: "border-box",
		border: `${RING}px solid var(--surface-raised)`,
		borderRadius: `${RADIUS + RING}px`,
	});
	cover.append(ring);
}
