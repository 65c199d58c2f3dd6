import type { RealMatch } from "../../models/real-match";
import matchStatus from "../match-status/match-status";

/** The card of a match under the pointer, as large as in its list. */
export function dragImage(match: RealMatch, source: Element): HTMLElement {
	const image = matchStatus({ match });
	image.style.cssText = `
		z-index: var(--layer-popover);
		width: ${source.clientWidth}px;
		border-radius: var(--radius-md);
		background: var(--surface-raised);
		box-shadow: var(--shadow-menu);
	`;
	return image;
}
