import { $, type Child } from "../../lib/template";
import type { Season } from "../../models/season";
import {
	chooseLiveFeed,
	chooseMatch,
	chooseRound,
	chooseSeason,
	chooseSport,
} from "./choices";
import type { LiveResults } from "./live-results";

/** Their rounds are known by the day on which they are held. */
const heldInADay = ["curling", "biathlon", "ski_jump", "cc_ski"];

export const sports = (screen: LiveResults): Child => {
	const { season, sport, sportCounts } = screen;
	if (!season || !sportCounts || Object.keys(sportCounts).length < 2)
		return undefined;
	return $("kv-sport-selector", {
		"[sport]": sport,
		"[sports]": sportCounts,
		"(sportChanged)": (event) => chooseSport(screen, event.sport),
	});
};

const leagues = (screen: LiveResults): Child =>
	Boolean(screen.seasons && screen.seasons.length > 1) &&
	$("kv-seasons-pane", {
		"[season]": screen.season,
		sport: screen.sport,
		context: "live",
		// The pane has none to tell of where a sport has no league.
		"(seasonChanged)": ({ season }) => season && chooseSeason(screen, season),
	});

/** A cycling round is a stage, which has a way to go. */
function stage({ overallMatch, round, t }: LiveResults): Child {
	const { distance, name, startTime } = overallMatch ?? {};
	return [
		$("h2", { class: "section-title" }, [t("stage", { stage: round })]),
		name && $("span", { class: "place" }, [name]),
		$("span", { class: "soft" }, [
			[distance && `${distance} km`, startTime?.format("DD.MM.YY HH:mm")]
				.filter(Boolean)
				.join(" · "),
		]),
	];
}

const rounds = (screen: LiveResults, season: Season): Child =>
	$("kv-gameweeks", {
		omitLabel: true,
		sectionize: true,
		gwAsDate: screen.gwAsDate,
		customMatches: heldInADay.includes(season.sport ?? ""),
		gameweeks: JSON.stringify(season.rounds ?? []),
		"[gameweek]": screen.coming ?? screen.round,
		currentGameweek: season.currentRound,
		"[season]": season,
		"(gameweekChanged)": ({ gameweek }) => chooseRound(screen, gameweek),
	});

/** What there is to choose: it stays, also where a round or a league has no matches. */
export function panes(screen: LiveResults, season: Season): Child {
	const { coming, match, round, sport, t } = screen;
	return [
		leagues(screen),
		$("section", { class: "card fixtures", "data-start": "" }, [
			$("header", {}, [
				season.sport === "cycling"
					? stage(screen)
					: $("h2", { class: "section-title" }, [t("gameweeks")]),
			]),
			rounds(screen, season),
			$("kv-fixtures", {
				season,
				round: coming ?? round,
				sport,
				"[match]": match,
				"[fakeMatch]": screen.isLiveFeed,
				"(matchChanged)": (event) => chooseMatch(screen, event.match),
				"(change:fake-match)": () => chooseLiveFeed(screen),
				// A round that could not be loaded before has its match to open.
				"(load)": () => screen.settle(),
			}),
		]),
	];
}
