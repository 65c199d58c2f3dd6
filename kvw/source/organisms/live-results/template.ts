import { $ } from "../../lib/template";
import { loadFailure } from "../../services/load-failure";
import type { LiveResults } from "./live-results";
import { panes, sports } from "./panes";
import { results } from "./results";
import { statistics } from "./statistics";
import css from "./style.css?inline";

export default (screen: LiveResults) => {
	const { season } = screen;
	return [
		$("style", {}, [css]),
		$("div", { class: "top" }, [
			$("kv-posters", { name: screen.localName }),
			sports(screen),
		]),
		screen.hasFailed && loadFailure(screen, () => screen.load()),
		season?.sport &&
			$(
				"div",
				{ class: { main: true, wide: season.isGolf || season.isHorses } },
				[
					panes(screen, season),
					$("div", { class: "results" }, [results(screen, season)]),
				],
			),
		season?.sport && statistics(screen, season),
	];
};
