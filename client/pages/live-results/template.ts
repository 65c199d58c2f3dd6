/*
 * Passes the page's choice down to the live results and takes the loaded one back through
 * `page.follow`, which keeps the address in step. A slip attempted there goes to `logInAndPlace`
 * with the page's texts.
 */
import { $ } from "../../../kvw/source/lib/template";
import { logInAndPlace } from "../../services/bet-as-guest";
import { heading } from "../../services/heading";
import css from "../page.css?inline";
import type { LiveResultsPage } from "./live-results.page";

export default (page: LiveResultsPage) => [
	$("style", {}, [css]),
	heading(page, page.t("@header.routes.live-results"), { isHidden: true }),
	$("kv-loading", {}, [
		$("kv-live-results", {
			// An address may say nothing, also while the page shows.
			sport: page.sport ?? "cricket",
			season: page.season,
			round: page.round,
			match: page.match,
			"(match:loaded)": (event) => page.follow(event),
			"(attempt:saveSlip)": (event) => logInAndPlace(page.t, event),
		}),
	]),
];
