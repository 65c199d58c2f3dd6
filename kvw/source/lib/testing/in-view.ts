/** Whether all of an element can be seen. */
export function isInView(element?: Element | null): boolean {
	const box = element?.getBoundingClientRect();
	if (!box?.width) return false;
	const { clientHeight, clientWidth } = document.documentElement;
	return (
		box.left >= 0 &&
		box.top >= 0 &&
		box.right <= clientWidth &&
		box.bottom <= clientHeight
	);
}
