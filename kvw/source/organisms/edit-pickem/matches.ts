/*
 * Draws the choice of a round and a match for a `MatchBuilder`, whose setters take the clicks and
 * whose `choice` task loads what follows from them.
 */
import { $, type Child } from "../../lib/template";
import { taskFailure } from "../../services/loading/task";
import "../../molecules/fixtures/fixtures";
import "../../molecules/gameweeks/gameweeks";
import "../../molecules/seasons-pane/seasons-pane";
import type { MatchBuilder } from "./match-builder";

/** The rounds of the season, and the matches of one. */
export function matches(builder: MatchBuilder): Child {
	const { coming, match, round, season, t } = builder;
	// A season may be there before its round is known; until then there is only room for a
	// failure. Later, `coming` marks the clicked round at once, while the fixtures keep the old
	// one until the answer is there.
	if (!season || round === undefined) return taskFailure(builder.choice);
	return $("section", { class: "card matches" }, [
		$("h3", { class: "section-title" }, [t("select_match")]),
		$("kv-gameweeks", {
			omitLabel: true,
			"[gameweeks]": season.rounds,
			currentGameweek: season.currentRound,
			"[gameweek]": coming ?? round,
			"(gameweekChanged)": ({ gameweek }) => builder.setRound(gameweek),
		}),
		taskFailure(builder.choice),
		$("kv-fixtures", {
			season,
			round,
			match,
			"(matchChanged)": (event) => builder.setMatch(event.match),
		}),
	]);
}
