/**
 * For a bar that stands at the end of narrow windows: toasts leave its place free, and so does whatever is
 * scrolled to. The function that it gives ends that.
 */
export function takeWindowEnd(height = "var(--action-bar-height)"): () => void {
	const { style } = document.documentElement;
	const below = "var(--window-bottom-reserved, env(safe-area-inset-bottom))";
	style.setProperty("--notification-bottom", `calc(${height} + ${below})`);
	return () => style.removeProperty("--notification-bottom");
}
