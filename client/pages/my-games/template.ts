import { $, type VNode } from "../../../kvw/source/lib/template";
import { config } from "../../../kvw/source/services/config";
import type { MyGamesPage } from "./my-games.page";
import css from "./style.css?inline";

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
						page.tab = tab;
					},
				},
				[$("span", { class: "content" }, label(page, tab))],
			),
		),
	]);

const history = (page: MyGamesPage): VNode => {
	const type = page.playTypes.includes(page.playTypeTab)
		? page.playTypeTab
		: "fantasy";
	switch (type) {
		case "prediction":
			return $("kv-my-predictions" as "div");
		case "moxley":
			return $("kv-my-bets" as "div");
		case "moxleyExchange":
			return $("kv-my-moxley-exchange" as "div", {
				"(show:pool)": ({ bet }) => page.visitPool(bet),
			});
		default:
			return $("kv-my-games", { financial: config.currency });
	}
};

export default (page: MyGamesPage) => [
	$("style", {}, [css]),
	page.hasBetting && tabs(page),
	$("div", { class: "types" }, [
		page.playTypes.map((type) =>
			$(
				"kv-button",
				{
					key: type,
					primary: true,
					accent: type === page.playTypeTab,
					"aria-pressed": String(type === page.playTypeTab),
					"(click)": () => page.choose(type),
				},
				[$("span", { class: "content" }, label(page, type))],
			),
		),
	]),
	$("kv-loading", { key: page.playTypeTab }, [history(page)]),
];
