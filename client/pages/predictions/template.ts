/*
 * Puts the forecast wizard into a page-wide loading element and routes its events to methods of
 * the page. The token runs in a circle: the wizard reports a new one, follow stores it on the
 * page, and the next render passes it down again.
 */
import { $ } from "../../../kvw/source/lib/template";
import { entitle } from "../../services/heading";
import css from "../page.css?inline";
import type { PredictionsPage } from "./predictions.page";

export default (page: PredictionsPage) => {
	const { t, tournament } = page;
	// The wizard has the same as its heading.
	const name = tournament?.isGuessScore
		? "prediction-questions"
		: "predictions_game";
	// Called for its effect alone; nothing of it enters the tree below.
	entitle(page, t(`@prediction_games.${name}`), tournament?.name);
	return [
		$("style", {}, [css]),
		$("kv-loading", { page: true }, [
			$("kv-prediction-games", {
				season: page.season,
				tournament: page.tournament,
				team: page.team,
				context: page.context ?? "new",
				token: page.token,
				pending: true,
				"(token:update)": (event) => page.follow(event),
				"(attempt:submit)": (event) => page.loginAndSubmit(event),
				"(failed:prediction)": (event) => page.toCashier(event),
				"(saved:prediction)": (event) => page.toDashboard(event),
			}),
		]),
	];
};
