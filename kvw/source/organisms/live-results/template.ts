import { $, type Child } from "../../lib/template";
import type { Season } from "../../models/season";
import { loadFailure } from "../../services/loading/load-failure";
import type { LiveResults } from "./live-results";
import { panes, sports } from "./panes";
import { results } from "./results";
import { statistics } from "./statistics";
import css from "./style.css?inline";

/** What a match loads keeps nobody from the other matches. */
const apart = (name: string, content: Child) =>
	$("kv-loading", { class: name, shaped: true }, [
		$("div", { class: "parts" }, [content]),
	]);

/** The chosen match, and what its players do in it. */
function match(screen: LiveResults, season: Season): Child {
	const players = statistics(screen, season);
	return $("div", { class: "match" }, [
		apart("results", results(screen, season)),
		players && apart("players", players),
	]);
}

export default (screen: LiveResults) => {
	const { season } = screen;
	return [
		$("style", {}, [css]),
		$("div", { class: "top" }, [
			$("kv-posters", { name: screen.localName }),
			sports(screen),
		]),
		// What was there before stays in use.
		!screen.seasons &&
			screen.leagues.state === "failed" &&
			loadFailure(screen, () => screen.load()),
		season?.sport &&
			$(
				"div",
				{ class: { columns: true, wide: season.isGolf || season.isHorses } },
				[panes(screen, season), match(screen, season)],
			),
	];
};
