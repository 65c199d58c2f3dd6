/*
 * Hands the page's team, tournament and round to the congratulation organism, and passes a slip it
 * attempts to save to `logInAndPlace`.
 */
import { $ } from "../../../kvw/source/lib/template";
import { logInAndPlace } from "../../services/bet-as-guest";
import { heading } from "../../services/heading";
import css from "../page.css?inline";
import type { CongratsPage } from "./congrats.page";

export default (page: CongratsPage) => {
	const { round, t, team, tournament } = page;
	// The tournament may be missing, and the heading then gets no detail.
	const detail = tournament?.name;
	return [
		$("style", {}, [css]),
		heading(page, t("routes.fantasy-team"), { isHidden: true, detail }),
		$("kv-loading", {}, [
			$("kv-congrats", {
				team,
				tournament,
				round,
				"(attempt:saveSlip)": (event) => logInAndPlace(t, event),
			}),
		]),
	];
};
