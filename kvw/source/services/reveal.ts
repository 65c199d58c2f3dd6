/** Brings the start of an element into sight. The page glides there, unless less motion is asked for. */
export function reveal(element?: Element | null): void {
	const isCalm = matchMedia("(prefers-reduced-motion: reduce)").matches;
	element?.scrollIntoView({
		behavior: isCalm ? "instant" : "smooth",
		block: "start",
	});
}
