/*
 * Draws the exchange. `layout` frames a given pane and list with the heading, the failure of the
 * leagues' request and a notice for when there are no leagues, and the page of a single book uses
 * it too. The default export fills it with the pane and the short list of the chosen league.
 */
import { $, type Child } from "../../../kvw/source/lib/template";
import { taskFailure } from "../../../kvw/source/services/loading/task";
import { heading } from "../../services/heading";
import type { ExchangePage } from "./exchange-page";
import type { MoxleyExchangePage } from "./moxley-exchange.page";
import css from "./style.css?inline";

/** The leagues beside what belongs to the chosen one. */
export const layout = (page: ExchangePage, pane: Child, list: Child) => [
	$("style", {}, [css]),
	heading(page, page.t("@header.routes.moxley-exchange"), { isHidden: true }),
	$("div", { class: "parts" }, [
		pane,
		$("div", { class: "books", "(attempt:submit)": () => page.logIn() }, [
			taskFailure(page.leagues),
			page.isEmpty &&
				!page.leagues.failure &&
				$("div", { class: "empty card" }, [
					$("kv-icon", { name: "ui--search" }),
					$("p", {}, [page.t("@moxley_exchanges.nothing")]),
				]),
			list && $("kv-loading", {}, [list]),
		]),
	]),
];

/**
 * `round` and `match` are derived from `season`, so one assignment to `page.season` changes all
 * three. Without a season or a round the list is `false`, and the pane stands alone.
 */
export default (page: MoxleyExchangePage) => {
	const { match, round, season, sport } = page;
	return layout(
		page,
		$("kv-seasons-pane", {
			"[season]": season,
			sport,
			context: "moxley_exchanges",
			"(seasonChanged)": (event) => {
				// Taken over as it comes: no book ties this page to a league, as it does in
				// `choose` of the page with the details.
				page.season = event.season;
			},
			"(seasons:loaded)": (event) => page.setSeasons(event),
		}),
		Boolean(season && round) &&
			$("kv-moxley-exchanges", { season, match, round, short: true }),
	);
};
