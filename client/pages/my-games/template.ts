/*
 * Draws what the user has played: tabs for those who have betting, a button for each play type of
 * the tab, and the history of the type shown. `shownType` settles that type once for each drawing,
 * so the pressed button and the history below it agree. Clicks go back to the page, through
 * `page.tab` and `page.choose`.
 */
import { $, type VNode } from "../../../kvw/source/lib/template";
import { config } from "../../../kvw/source/services/config";
import { taskFailure } from "../../../kvw/source/services/loading/task";
import { heading } from "../../services/heading";
import type { MyGamesPage, PlayType } from "./my-games.page";
import css from "./style.css?inline";

/**
 * One name leads to two texts: "games" reads `tabs.games` and `tab_games`. Tabs and play types
 * both come through here, so a new one of either needs both keys.
 */
const label = (page: MyGamesPage, name: string): VNode[] => [
	$("span", { class: "label" }, [page.t(`tabs.${name}`)]),
	$("small", {}, [page.t(`tab_${name}`)]),
];

const tabs = (page: MyGamesPage) =>
	$("kv-tabs", { "bottom-bordered": true }, [
		["games", "betting"].map((tab) =>
			$(
				"kv-tab",
				{
					key: tab,
					active: tab === page.tab,
					"(click)": () => {
						// This sets the tab alone. `playTypeTab` may still hold a type of the
						// other tab, which `shownType` passes over: "fantasy" under "betting"
						// gives "moxley".
						page.tab = tab;
					},
				},
				[$("span", { class: "content" }, label(page, tab))],
			),
		),
	]);

/** What was chosen in another tab gives way to the first of this one. */
const shownType = ({ playTypes, playTypeTab }: MyGamesPage): PlayType =>
	playTypes.includes(playTypeTab) ? playTypeTab : (playTypes[0] ?? "fantasy");

const history = (page: MyGamesPage, type: PlayType): VNode => {
	switch (type) {
		case "prediction":
			return $("kv-my-predictions");
		case "moxley":
			return $("kv-my-bets");
		case "moxleyExchange":
			return $("kv-my-moxley-exchange", {
				"(show:pool)": ({ bet }) => page.visitPool(bet),
			});
		// Serves "fantasy", which is also what `shownType` falls back to when the tab has no play
		// types.
		default:
			return $("kv-my-games", { financial: config.currency });
	}
};

export default (page: MyGamesPage) => {
	const shown = shownType(page);
	return [
		$("style", {}, [css]),
		heading(page, page.t("@header.routes.my-games"), { isHidden: true }),
		page.hasBetting && tabs(page),
		$("div", { class: "types" }, [
			page.playTypes.map((type) =>
				$(
					"kv-button",
					{
						key: type,
						primary: true,
						accent: type === shown,
						"aria-pressed": String(type === shown),
						"(click)": () => page.choose(type),
					},
					[$("span", { class: "content" }, label(page, type))],
				),
			),
		]),
		page.brand.failure && taskFailure(page.brand),
		$("kv-loading", { key: shown }, [history(page, shown)]),
	];
};
