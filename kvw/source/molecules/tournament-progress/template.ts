/*
 * Draws the radial progress bar of a tournament with its status and the time from now to its
 * relevant moment. Nothing but the style is returned until the seasons are known.
 */
import { $ } from "../../lib/template";
import { serverNow } from "../../services/network/server-time";
import css from "./style.css?inline";
import type { TournamentProgress } from "./tournament-progress";

export default (badge: TournamentProgress) => {
	const { dates, modified, t, tournament } = badge;
	const style = $("style", {}, [css]);
	const seasons = tournament?.seasons;
	if (!seasons) return [style];
	const { progress, relevantTime, status } = tournament;
	// Undefined when the list is empty, in which case neither icon nor image is drawn. With
	// several seasons the cup icon takes the place of the image.
	const [season] = seasons;
	// What is called off has nothing to wait for.
	const time = status === "cancelled" ? undefined : relevantTime;
	return [
		style,
		$("div", { class: ["progress", status] }, [
			$("kv-progress-bar-radial", { percent: progress, modified }),
			$("div", { class: "text" }, [
				seasons.length > 1
					? $("kv-icon", { name: "cups--multiple_v2" })
					: season && $("img", { src: season.thumb, alt: "" }),
				$("strong", {}, [status && t(status)]),
				time && $("span", {}, [dates(time).from(serverNow())]),
			]),
		]),
	];
};
