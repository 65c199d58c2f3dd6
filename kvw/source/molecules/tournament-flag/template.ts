/*
 * Draws a cup for a tournament over several seasons, or else the picture of its only one.
 */
import { $ } from "../../lib/template";
import css from "./style.css?inline";
import type { TournamentFlag } from "./tournament-flag";

export default ({ tournament }: TournamentFlag) => {
	const seasons = tournament?.seasons ?? [];
	// Without a tournament or seasons this is undefined, and the frame stays empty.
	const [season] = seasons;
	return [
		$("style", {}, [css]),
		$("div", { class: "flags" }, [
			seasons.length > 1
				? $("kv-icon", { class: "flag", name: "cups--multiple_v2" })
				: season &&
					$("img", {
						class: "flag",
						src: season.thumb,
						alt: season.name ?? "",
						title: season.name,
					}),
		]),
	];
};
