import { $ } from "../../../kvw/source/lib/template";
import { heading } from "../../services/heading";
import css from "./style.css?inline";
import type { TournamentsPage } from "./tournaments.page";

const ALL_SEASONS = -1;

export default (page: TournamentsPage) => [
	$("style", {}, [css]),
	heading(page, page.t("routes.tournaments"), { isHidden: true }),
	$("kv-loading", {}, [
		$("kv-tournaments", {
			// The lobby opens on it; which sport is chosen then is its own affair.
			sport: "cricket",
			tab: page.tab,
			season: page.season === "all" ? ALL_SEASONS : page.season,
			"[tournamentSelect]": page.select,
			"(stateChanged)": (event) => page.onFiltering(event),
		}),
		$("kv-scroll-button"),
	]),
];
