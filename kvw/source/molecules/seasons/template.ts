/*
 * Draws the strip as a scrolling line of buttons, one per season from `getSeasons`, and sends a
 * click back to `changeSeason`. Nothing but the style appears until seasons are loaded, not even
 * the entry for all leagues.
 */
import { $ } from "../../lib/template";
import type { Season } from "../../models/season";
import { allLeagues } from "../../services/tournaments/all-leagues";
import type { Seasons } from "./seasons";
import css from "./style.css?inline";

/**
 * `shown` lets a name be told apart from just the seasons in the strip. `data-season` must keep
 * holding the id, because `scrollToSeason` finds the chosen row by it.
 */
const row = (list: Seasons, season: Season, shown: readonly Season[]) => {
	const isActive = season === list.season;
	// This entry has only an icon, so it needs the `aria-label` as its name.
	const isAll = season === allLeagues;
	const count = list.liveMatches(season);
	return $(
		"button",
		{
			key: season,
			type: "button",
			class: { plain: true, season: true, active: isActive },
			"data-season": season.id,
			"aria-pressed": String(isActive),
			"aria-label": isAll ? list.t("league_all") : undefined,
			"(click)": () => list.changeSeason(season),
		},
		[
			isAll
				? $("kv-icon", { class: "picture", name: "cups--multiple" })
				: $("img", { class: "picture", src: season.icon, alt: "" }),
			!isAll && season.nameAmong(shown),
			count >= 1 && $("kv-bubble", { positive: true }, [count]),
		],
	);
};

export default (list: Seasons) => [
	$("style", {}, [css]),
	list.seasons.length > 0 &&
		$(
			"i-scroll",
			{ direction: "horizontal" },
			list.getSeasons.map((season, _, shown) => row(list, season, shown)),
		),
];
