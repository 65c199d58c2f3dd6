/*
 * Draws the chosen match, or the live feed of the round, with the bet slip after it. `results`
 * first asks `chosen`, which picks a loader, a panel suited to the season or the feed, and then
 * adds `betSlip`. The screen holds the state for all of this, and takes back whether the slip was
 * left open.
 */
import { $, type Child } from "../../lib/template";
import type { RealMatch } from "../../models/real-match";
import type { Season } from "../../models/season";
import device from "../../services/page/screen";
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
	// A match with batches 1 and 2 gets two elements, keyed by match id and batch, so that they
	// don't share a key.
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
	screen.hasSlip &&
	$("kv-bet-slip", {
		key: "slip",
		class: "slip",
		preventBgScroll: true,
		startClosed: device.isMobile || device.isLow || !screen.isSlipOpen,
		season: screen.season,
		"(betslip:toggle)": ({ open }) => {
			// No render follows: the value counts when `startClosed` is next worked out.
			screen.isSlipOpen = open;
		},
		...sharedSlip(screen),
	});

function chosen(screen: LiveResults, season: Season): Child {
	const { match } = screen;
	// An address knows no more than its number.
	if (match && !match.status) return $("kv-loader");
	if (match) return panel(screen, season, match);
	return screen.isLiveFeed && liveFeed(screen);
}

/** What happens in the chosen match, or in the whole round, and what has been picked anywhere. */
export const results = (screen: LiveResults, season: Season): Child => [
	chosen(screen, season),
	betSlip(screen),
];
