import { $ } from "../../lib/template";
import type { TournamentFlag } from "./index";
import css from "./style.css?inline";

export default ({ tournament }: TournamentFlag) => {
	const seasons = tournament?.seasons ?? [];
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
