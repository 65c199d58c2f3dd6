/*
 * Draws the progress, name, seasons and badges of one tournament. Without a tournament there is
 * just the style, and absent seasons or an absent start time leave out their own part, so the
 * header can be drawn before everything has loaded.
 */
import { $ } from "../../lib/template";
import css from "./style.css?inline";
import type { TournamentInfoSmall } from "./tournament-info-small";

export default ({ tournament }: TournamentInfoSmall) => {
	const style = $("style", {}, [css]);
	if (!tournament) return [style];
	const { gameType, matchCollection, name, seasons } = tournament;
	return [
		style,
		seasons &&
			seasons.length > 0 &&
			$("div", { class: "flags" }, [
				seasons.length > 1 &&
					$("kv-icon", { class: "cup", name: "cups--multiple_v2" }),
				matchCollection?.startTime &&
					$("kv-tournament-progress", { tournament }),
			]),
		$("div", { class: "names" }, [
			$("b", {}, [name]),
			(seasons ?? []).map(({ displayName }) =>
				$("div", { class: "season" }, [displayName]),
			),
			gameType !== "cc_ski" && $("kv-tournament-labels", { tournament }),
		]),
	];
};
