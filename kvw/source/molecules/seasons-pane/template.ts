/*
 * Turns the state of a seasons pane into nodes: a bar with the chosen season, a backdrop and the
 * panel with one row per season. It holds no state itself; clicks go back to the pane through
 * `toggleExpand` and `changeSeason`, which change it and render again. Parts that don't apply are
 * left as `false`, `null` or `undefined` in the child lists.
 */
import { $, type VNode } from "../../lib/template";
import type { Season } from "../../models/season";
import screen from "../../services/page/screen";
import { allLeagues } from "../../services/tournaments/all-leagues";
import type { SeasonsPane } from "./seasons-pane";
import css from "./style.css?inline";

const bubble = (
	count: number | string | undefined,
	look: "subtle" | "positive" | "info",
): VNode =>
	$(
		"kv-bubble",
		{
			info: look === "info",
			positive: look === "positive",
			subtle: look === "subtle",
		},
		[count],
	);

/** Live matches, or open markets on the exchange's pages. */
function countBubble(pane: SeasonsPane, season: Season) {
	// The context picks both the source of the number and its colour. A count of 0 yields `false`
	// instead of a bubble.
	const isExchange = pane.context === "moxley_exchanges";
	const count = isExchange
		? pane.exchangeCount(season)
		: pane.liveMatches(season);
	return count >= 1 && bubble(count, isExchange ? "info" : "positive");
}

function tournamentBubble(pane: SeasonsPane, season: Season) {
	// Only the bubble goes in the live context; the pane still sorts its rows by these counts.
	if (pane.context === "live") return null;
	// The entry for all leagues has a negative id and no count of its own, so it shows the host's
	// `customTotal`, such as "5", when there is one.
	const count = season.id > 0 ? pane.tournamentCount(season) : pane.customTotal;
	return Boolean(count) && bubble(count, "subtle");
}

/**
 * `allLeagues` is one shared object, so comparing identity is enough. The empty `alt` keeps the
 * image silent to screen readers, as the name stands beside it.
 */
const picture = (season: Season): VNode =>
	season === allLeagues
		? $("kv-icon", { class: "picture", name: "cups--multiple" })
		: $("img", { class: "picture", src: season.icon, alt: "" });

const row = (pane: SeasonsPane, season: Season): VNode => {
	// Compares objects, not ids: a copy of the chosen season would not be marked.
	const isActive = season === pane.season;
	return $(
		"button",
		{
			key: season,
			type: "button",
			class: { plain: true, season: true, active: isActive },
			title: pane.leagueName(season),
			"aria-pressed": String(isActive),
			"(click)": () => pane.changeSeason(season),
		},
		[
			picture(season),
			$("span", { class: "name" }, [pane.leagueName(season)]),
			countBubble(pane, season),
			tournamentBubble(pane, season),
		],
	);
};

export default (pane: SeasonsPane) => {
	// `expanded` alone doesn't tell whether a narrow screen shows the open list. False means
	// closed without `tablet-fixed` and open with it, so the dialog role and the close button
	// follow `isLayer`. `seasons` is the whole loaded set and only decides whether the scroll area
	// exists; its rows come from `getSeasons`, which may be empty for a sport.
	const { context, expanded, season, seasons, t, tabletFixed } = pane;
	// Shared by the bar, the backdrop, the close button and the header. It flips the state, so the
	// same handler opens and closes.
	const toggle = () => pane.toggleExpand();
	return [
		$("style", {}, [css]),
		// A list that was open at first and is closed without a choice can be opened again.
		(season || tabletFixed) &&
			$(
				"button",
				{
					type: "button",
					class: "plain bar",
					"aria-expanded": String(pane.isLayer),
					"(click)": toggle,
				},
				[
					season && picture(season),
					$("span", { class: "name" }, [
						season ? pane.leagueName(season) : t("header"),
					]),
					season &&
						pane.liveMatches(season) >= 1 &&
						bubble(pane.liveMatches(season), "positive"),
					$("kv-icon", { name: "ui--right" }),
				],
			),
		tabletFixed &&
			!expanded &&
			$("div", { class: "backdrop", "(click)": toggle }),
		$(
			"div",
			{
				class: {
					panel: true,
					contracted: expanded,
					live: context === "live",
				},
				role: pane.isLayer ? "dialog" : undefined,
				tabindex: pane.isLayer ? -1 : undefined,
				"aria-label": pane.isLayer ? t("header") : undefined,
			},
			[
				pane.isLayer &&
					$(
						"button",
						{
							type: "button",
							class: "plain close",
							"aria-label": t("@modal.close"),
							"(click)": toggle,
						},
						[$("kv-icon", { name: "ui--cross" })],
					),
				$(
					"button",
					{
						type: "button",
						class: "plain header",
						"aria-expanded": String(!expanded),
						"(click)": toggle,
					},
					[
						$("span", { class: "name" }, [t("header")]),
						$("kv-icon", { name: "ui--arrow" }),
					],
				),
				seasons.length > 0 &&
					$(
						"i-scroll",
						{ direction: "vertical", disabled: !screen.isDevice },
						pane.getSeasons.map((entry) => row(pane, entry)),
					),
			],
		),
	];
};
