const TAKEN =
	"calc(var(--action-bar-height) + var(--window-bottom-reserved, env(safe-area-inset-bottom)))";

/**
 * For a bar that stands at the end of narrow windows: toasts leave its place free, and so does whatever is
 * scrolled to. The function that it gives ends that.
 */
export function takeWindowEnd(): () => void {
	const { style } = document.documentElement;
	style.setProperty("--notification-bottom", TAKEN);
	return () => style.removeProperty("--notification-bottom");
}
