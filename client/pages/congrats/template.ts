import { $ } from "../../../kvw/source/lib/template";
import { logInAndPlace } from "../../services/bet-as-guest";
import { entitle } from "../../services/heading";
import css from "../page.css?inline";
import type { CongratsPage } from "./congrats.page";

export default (page: CongratsPage) => {
	const { round, t, team, tournament } = page;
	entitle(page, t("routes.fantasy-team"), tournament?.name);
	return [
		$("style", {}, [css]),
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
