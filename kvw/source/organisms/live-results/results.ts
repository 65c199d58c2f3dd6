import type { Child } from "../../lib/template";
import type { LiveResults } from "./live-results";
import { stageSummary } from "./stage-summary";

function liveFeed(screen: LiveResults): Child {
	const { overallMatch } = screen;
	return overallMatch && stageSummary(screen, overallMatch);
}

/** What happens in the chosen match, or in the whole round. */
export const results = (screen: LiveResults): Child =>
	screen.isLiveFeed && liveFeed(screen);
