/*
 * Draws the page of one book by handing two parts to the shared `layout`: the pane of leagues and
 * the list of exchanges. What happens in the pane goes back to the page, through `choose` and
 * `setSeasons`.
 */
import { $ } from "../../../kvw/source/lib/template";
import type { SeasonsPane } from "../../../kvw/source/molecules/seasons-pane/seasons-pane";
import { layout } from "../moxley-exchange/template";
import type { MoxleyDetailsExchangePage } from "./moxley-exchange-details.page";

/**
 * While `hasBooks` is false, that `false` takes the place of the list, and `layout` leaves out its
 * loading frame as well.
 */
export default (page: MoxleyDetailsExchangePage) => {
	const { book, match, round, season, sport } = page;
	return layout(
		page,
		$("kv-seasons-pane", {
			"[season]": season,
			sport,
			context: "moxley_exchanges",
			// Each choice is told to the books, which lead to those of the other league.
			"[short]": false,
			"(seasonChanged)": (event) =>
				page.choose(event.target as SeasonsPane, event.season),
			"(seasons:loaded)": (event) => page.setSeasons(event),
		}),
		page.hasBooks &&
			$("kv-moxley-exchanges", { season, book, match, round, filter: true }),
	);
};
