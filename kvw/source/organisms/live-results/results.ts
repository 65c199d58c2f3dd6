import { placed } from "../../lib/placed";
import { $, type Child } from "../../lib/template";
import type { RealMatch } from "../../models/real-match";
import type { Season } from "../../models/season";
import { sharedSlip } from "../../services/shared-slip";
import type { LiveResults } from "./live-results";
import { stageSummary } from "./stage-summary";

function liveFeed(screen: LiveResults): Child {
	const { overallMatch, round, season } = screen;
	return [
		overallMatch && stageSummary(screen, overallMatch),
		$("kv-fake-match", { season, round }),
	];
}

function panel(screen: LiveResults, season: Season, match: RealMatch): Child {
	const shared = { match, season, ...sharedSlip(screen) };
	if (season.isDuel) return $("kv-results", { key: match.id, ...shared });
	if (season.isHorses)
		return match.batches.map((batch, index) =>
			$("kv-batched-results", {
				key: `${match.id} ${batch}`,
				batch,
				index,
				...shared,
			}),
		);
	return $("kv-individual-results", { key: match.id, ...shared });
}

const betSlip = (screen: LiveResults): Child =>
	Boolean(screen.slip?.bets.length) &&
	placed("kv-bet-slip", {
		class: { slip: true, open: screen.isSlipOpen },
		dark: true,
		preventBgScroll: true,
		season: screen.season,
		userData: screen.userData,
		...sharedSlip(screen),
	});

/** What happens in the chosen match, or in the whole round. */
export function results(screen: LiveResults, season: Season): Child {
	const { match } = screen;
	// An address knows no more than its number.
	if (match && !match.status) return $("kv-loader");
	if (match) return [panel(screen, season, match), betSlip(screen)];
	return screen.isLiveFeed && liveFeed(screen);
}
