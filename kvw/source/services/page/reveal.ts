/**
 * Brings the start of an element into sight, or with "nearest" as much of it as is missing. The page
 * glides there, unless less motion is asked for.
 */
export function reveal(
	element?: Element | null,
	block: ScrollLogicalPosition = "start",
): void {
	const isCalm = matchMedia("(prefers-reduced-motion: reduce)").matches;
	element?.scrollIntoView({
		behavior: isCalm ? "instant" : "smooth",
		block,
	});
}
