/*
 * Draws the price section of the player profile: the present prices, and below them an accordion
 * with their history as a graph or a table. All state lives on the profile; the functions here
 * read it, and their handlers call its setters, which render again. The table is built from the
 * models on every render, while the graph element gets its points from the profile's drawPrices
 * and not through this template.
 */
import { $, type Child, type VNode } from "../../lib/template";
import type { RealMatch } from "../../models/real-match";
import type { Season } from "../../models/season";
import screen from "../../services/page/screen";
import type { PlayerProfile } from "./player-profile";
import { type PriceChange, priceRows } from "./price-list";

/**
 * How many of the last rounds each toggle shows. Without a number it is all of them, which is also
 * how the profile starts, so the third toggle is checked at first.
 */
const ranges = [
	["first", 7],
	["second", 14],
	["third", undefined],
] as const;

const MARGINS = JSON.stringify({ top: 25, right: 25, bottom: 25, left: 38 });

// --- graph -----------------------------------------------------------------------------------

const legend = (name: string, text: string): VNode =>
	$("span", { class: ["legend", name] }, [text]);

/**
 * The points are missing here on purpose of order: the graph must exist before it can be filled,
 * so it reports that it is attached and the profile then finds it in its shadow root and hands it
 * the series. When it reports a load error, the alert takes its place.
 */
const graph = (profile: PlayerProfile): VNode => {
	const { hasGraphFailed, hideGameweekPrices, seasonPrices, t } = profile;
	return $("div", { class: "graph" }, [
		$("div", { class: "legends" }, [
			!hideGameweekPrices && legend("single", t("price_legend.single")),
			seasonPrices.length > 0 && legend("multi", t("price_legend.multi")),
		]),
		hasGraphFailed
			? $("p", { class: "soft", role: "alert" }, [t("graph.load_error")])
			: $("kv-multi-line-graph", {
					width: 450,
					height: 150,
					"transition-duration": 100,
					margins: MARGINS,
					"x-axis-prefix": t("graph.x_axis_prefix"),
					"y-axis-suffix": t("graph.y_axis_suffix"),
					"(multiLineGraph:attached)": () => profile.drawPrices(),
					"(multiLineGraph:loadError)": () => profile.failGraph(),
				}),
	]);
};

// --- list ------------------------------------------------------------------------------------

const inMillions = (price: number) => (price ? `${price}M` : "");

/**
 * Names the other team, while home or away is told from the side of the player's own team. Where
 * the match gives no opponent the cell stays empty.
 */
function opponent(profile: PlayerProfile, match: RealMatch): Child {
	const { realTeamMembership, t } = profile;
	const own = realTeamMembership?.realTeam;
	const team = match.opponent(own);
	if (!team) return undefined;
	// Compares the objects themselves and not their ids, so it relies on both relations giving the
	// same team instance.
	const side = own === match.homeTeam ? "home" : "away";
	return [
		$("img", { src: team.icon, alt: "" }),
		$("span", { class: "team" }, [screen.isDevice ? team.short : team.name]),
		match.sport !== "golf" && ` (${t(side)})`,
	];
}

/**
 * Up and down share one arrow and differ by class and label. Without a change there is no icon, as
 * in the first row, which has no match before it.
 */
const changeIcon = (t: PlayerProfile["t"], change?: PriceChange): Child =>
	change &&
	$("kv-icon", {
		class: ["price-change", change],
		name: change === "same" ? "ui--normal" : "ui--arrow",
		role: "img",
		"aria-label": t(`price_change.${change}`),
	});

/**
 * Each optional column is decided by the same condition in the head and in the rows; changing one
 * alone would shift the cells. A price of 0 means that there was none, and leaves its cell blank.
 */
function list(profile: PlayerProfile): VNode {
	const { gameweekPrices, hideGameweekPrices, seasonPrices, t, whiteLabel } =
		profile;
	const hasSeason = seasonPrices.length > 0;
	const format = screen.isDevice ? "DD/MM/YYYY" : "DD/MM/YYYY HH:mm";
	const head = (name: string) =>
		$("th", { class: name, scope: "col" }, [t(name)]);
	return $("div", { class: "price-list", tabindex: 0 }, [
		$("table", {}, [
			$("thead", {}, [
				$("tr", { class: ["tab-header_live", whiteLabel?.name] }, [
					head("time"),
					head("name"),
					!hideGameweekPrices && head("price_single"),
					hasSeason && head("price_multi"),
					$("td"),
				]),
			]),
			$("tbody", {}, [
				priceRows(profile.realMatches, gameweekPrices, seasonPrices).map(
					({ match, roundPrice, seasonPrice, change }) =>
						$("tr", { key: match.id }, [
							$("td", { class: "time" }, [
								`${t("gameweek_short")}${match.gameweek}`,
								$("small", {}, [`(${match.startTime?.format(format)})`]),
							]),
							$("td", { class: "name" }, [opponent(profile, match)]),
							!hideGameweekPrices &&
								$("td", { class: "price_single" }, [inMillions(roundPrice)]),
							hasSeason &&
								$("td", { class: "price_multi" }, [inMillions(seasonPrice)]),
							$("td", { class: "change" }, [changeIcon(t, change)]),
						]),
				),
			]),
		]),
	]);
}

// --- history ---------------------------------------------------------------------------------

const typeSwitch = (profile: PlayerProfile): VNode =>
	$(
		"div",
		{ class: "types" },
		(["graph", "list"] as const).map((type) =>
			$(
				"button",
				{
					key: type,
					class: ["plain", { selected: profile.historyType === type }],
					type: "button",
					"aria-label": profile.t(`history_type.${type}`),
					"aria-pressed": String(profile.historyType === type),
					"(click)": () => profile.setHistoryType(type),
				},
				[$("kv-icon", { name: `ui--${type}` })],
			),
		),
	);

/**
 * A toggle is checked when its size equals the profile's range. Choosing 7 draws the last seven
 * points of each line.
 */
const rangeToggles = (profile: PlayerProfile): VNode =>
	$(
		"div",
		{ class: "ranges", role: "radiogroup" },
		ranges.map(([name, size]) =>
			$(
				"kv-toggle",
				{
					key: name,
					type: "radio",
					"radio-text": true,
					checked: profile.range === size,
					"(toggle)": () => profile.setRange(size),
				},
				[profile.t(`price_range_toggles.${name}`)],
			),
		),
	);

/**
 * Racing seasons have the graph alone: the chosen history type is ignored and the switch is left
 * out. For the others the ranges go with the graph, since the table lists every match.
 */
function history(profile: PlayerProfile, { isRacing }: Season): VNode {
	const isGraph = isRacing || profile.historyType === "graph";
	return $("div", { class: "history" }, [
		$("div", { class: "options" }, [
			isGraph ? rangeToggles(profile) : $("span"),
			!isRacing && typeSwitch(profile),
		]),
		isGraph ? graph(profile) : list(profile),
	]);
}

/**
 * The history is built only while the accordion is open. Opening it therefore creates the graph,
 * which then asks for its points; a drawPrices call before that finds no graph and does nothing.
 */
const accordion = (profile: PlayerProfile, season: Season): VNode => {
	const { isHistoryOpen, t } = profile;
	return $(
		"kv-accordion",
		{
			open: isHistoryOpen,
			"(openChanged)": ({ open }: { open: boolean }) =>
				profile.setHistoryOpen(open),
		},
		[
			$("div", { slot: "header", class: "opener" }, [
				t(isHistoryOpen ? "graph.accordion_close" : "graph.accordion_open"),
				$("kv-icon", { class: { open: isHistoryOpen }, name: "ui--expand" }),
			]),
			isHistoryOpen && history(profile, season),
		],
	);
};

// --- now -------------------------------------------------------------------------------------

/** What the player costs now, and how that came about. */
export function prices(profile: PlayerProfile, season: Season): Child {
	const { currentGameweekPrice, currentSeasonPrice, gameweekPrices } = profile;
	const { hideGameweekPrices, t, whiteLabel } = profile;
	// Nothing to tell: no round prices, and a season price that is absent or 0.
	if (gameweekPrices.length === 0 && !currentSeasonPrice) return undefined;
	// The name is a text key. The season decides how the number is written, with horses as a case
	// of their own.
	const box = (name: string, value: number) =>
		$("div", {}, [
			$("dt", {}, [t(name)]),
			$("dd", { class: "amount" }, [
				t("price_value", {
					price: season.formatPrice(value, season.isHorses),
				}),
			]),
		]);
	// Some brands keep the past to themselves.
	const hasHistory = !["sorvint", "velmara"].includes(whiteLabel?.name ?? "");
	// The round's box needs both prices and a brand that shows them. A brand that hides them still
	// gets the section and its accordion, even if no box is left in the list.
	return $("section", { class: "prices" }, [
		$("dl", { class: "now" }, [
			gameweekPrices.length > 0 &&
				!hideGameweekPrices &&
				box("price_single", currentGameweekPrice),
			currentSeasonPrice !== undefined &&
				box(
					season.sport === "cycling" ? "price" : "price_multi",
					currentSeasonPrice,
				),
		]),
		hasHistory && accordion(profile, season),
	]);
}
