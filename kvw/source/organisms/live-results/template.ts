import { $ } from "../../lib/template";
import type { LiveResults } from "./live-results";
import { panes, sports } from "./panes";
import { results } from "./results";
import { statistics } from "./statistics";
import css from "./style.css?inline";

const failure = (screen: LiveResults) =>
	$("div", { class: "failure", role: "alert" }, [
		$("kv-icon", { name: "ui--warning" }),
		screen.t("failed"),
		$("kv-button", { bordered: true, "(click)": () => screen.load() }, [
			screen.t("@failure.again"),
		]),
	]);

export default (screen: LiveResults) => {
	const { season } = screen;
	return [
		$("style", {}, [css]),
		$("div", { class: "top" }, [
			$("kv-posters", { name: screen.localName }),
			sports(screen),
		]),
		screen.hasFailed && failure(screen),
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
