/*
 * Draws the operator's list: two strips of tabs, then a card for each book with its actions and a
 * table of its outcomes. One array of columns gives both the head and the cells, and below an
 * outcome's row its slips and its price history can be opened. What lies open is kept in the
 * component's sets. Typed prices are held by the bookmaking services until they are saved, so this
 * code reads them through priceOf and isChanged, not from the odds.
 */
import { $, type Child } from "../../lib/template";
import type { Book } from "../../models/book";
import type { Odds } from "../../models/odds";
import { isChanged, priceOf, type } from "../../services/bookmaking/typed";
import { show } from "../../services/loading/task";
import type { OddsList } from "./odds-list";
import { priceHistory } from "./price-history";
import css from "./style.css?inline";

/**
 * These are the values that the component loads by, as well as the keys of their texts, those of
 * the tabs with "tabs." before them.
 */
const tabs = ["upcoming", "running", "ended"];
const games = ["duel", "pivot", "range", "match"];

const strip = (
	list: OddsList,
	name: "game" | "tab",
	values: readonly string[],
	prefix = "",
) =>
	$(
		"kv-tabs",
		{ "bottom-bordered": name === "tab", secondary: name === "game" },
		values.map((value) =>
			$(
				"kv-tab",
				{
					key: value,
					active: value === list[name],
					"(click)": () => {
						// Setting the property is enough: the component answers a change of game
						// or tab by clearing the list and loading anew.
						list[name] = value;
					},
				},
				[list.t(prefix + value)],
			),
		),
	);

/** Each column with its title's key, if it has one. */
const columns: readonly [
	name: string,
	title: string | undefined,
	content: (list: OddsList, odds: Odds) => Child,
][] = [
	["team", undefined, team],
	["match", undefined, match],
	["target", undefined, target],
	["price", "average_odds", price],
	["stake", "total_stake", (_, { totalStake }) => totalStake.toFixed(2)],
	["loss", "potential_loss", (_, odds) => signed(odds.potentialLoss)],
	["liability", "liability", (_, odds) => signed(odds.liability)],
	["bets", undefined, bets],
];

/**
 * Zero counts as positive. This may be a const although columns stands above it, because the
 * functions there call it only when the list is drawn.
 */
const signed = (amount: number) =>
	$("span", { class: amount < 0 ? "negative" : "positive" }, [
		amount.toFixed(2),
	]);

/**
 * Has to stay a function declaration, like match, target, price and bets: columns names them while
 * the module loads, when a const further down could not be read yet.
 */
function team({ t }: OddsList, odds: Odds): Child {
	const { isHome, realMatch, realTeam } = odds;
	// An outcome without a team, such as a draw, leaves this cell empty.
	if (!realTeam) return undefined;
	const other = realMatch?.opponent(realTeam);
	return [
		$("img", { src: realTeam.icon, alt: "" }),
		$("div", {}, [
			$("strong", {}, [realTeam.name]),
			other &&
				$("div", { class: "soft" }, [
					t(`opponent.${isHome ? "home" : "away"}`, { name: other.name }),
				]),
		]),
	];
}

/**
 * The match's season goes before the outcome's own, which serves when there is no match.
 */
function match({ t }: OddsList, { realMatch, season }: Odds): Child {
	return $("div", {}, [
		(realMatch?.season ?? season)?.name,
		realMatch && [
			$("div", { class: "soft" }, [realMatch.startTime?.format("lll")]),
			$("span", { class: "round" }, [`${t("gw")} ${realMatch.gameweek}`]),
		],
	]);
}

function target(list: OddsList, odds: Odds): Child {
	const { realMatch, realPlayer, realTeam, result, stats } = odds;
	// The most precise name wins: the player's, then the team's, and with neither the outcome is a
	// draw.
	const name = realPlayer?.fullName ?? realTeam?.name ?? list.t("draw");
	const isConfirmed = realMatch?.status === "confirmed";
	// Appears once the match has started, with a dash until there is a result. It stays a warning
	// until the match is confirmed, as the result may still change.
	const bubble =
		realTeam &&
		realMatch?.isStarted &&
		$("kv-bubble", { info: isConfirmed, warning: !isConfirmed }, [
			String(result ?? "–"),
		]);
	// The bubble becomes a button only when there are stats to open.
	return [
		$("span", {}, [name]),
		bubble && stats
			? $(
					"button",
					{
						class: "plain",
						type: "button",
						"(click)": () => list.showStats(odds),
					},
					[bubble],
				)
			: bubble,
	];
}

function price(list: OddsList, odds: Odds): Child {
	const { t } = list;
	// After the start the price can't be typed any more, and the average of the odds takes its
	// place.
	return [
		odds.realMatch?.isStarted
			? odds.averageOdds.toFixed(2)
			: $("kv-form-control", {
					type: "number",
					step: 0.01,
					"aria-label": t("odds"),
					"[value]": priceOf(odds) || undefined,
					"(valueChanged)": ({ value }) => {
						type(odds, { odds: Number(value) });
						// The typed price is kept outside the component, so it must be drawn again
						// for the save button to come or go.
						list.render();
					},
				}),
		$(
			"kv-button",
			{
				class: "small",
				secondary: true,
				"(click)": () => list.toggle(list.history, odds),
			},
			[t("history")],
		),
	];
}

function bets(list: OddsList, odds: Odds): Child {
	// Looked up by id and not by object, so that a reload leaves the slips open.
	const isOpen = list.show.has(odds.id);
	return $(
		"kv-button",
		{
			class: "small",
			primary: true,
			disabled: odds.bets.length === 0,
			"(click)": () => list.toggle(list.show, odds),
		},
		[list.t(isOpen ? "hide_bets" : "show_bets")],
	);
}

/**
 * The name is part of the key because both panels of an outcome can be open side by side and would
 * otherwise share its id.
 */
const panel = (name: string, odds: Odds, content: Child) =>
	$("div", { key: `${name} ${odds.id}`, class: name, role: "row" }, [
		$("div", { role: "cell" }, [content]),
	]);

function slips(odds: Odds): Child {
	// A slip with several bets on this outcome is listed once, and a bet without a slip is left
	// out.
	const all = new Set(odds.bets.flatMap(({ betSlip }) => betSlip ?? []));
	return [...all].map((slip) =>
		$("kv-bet-slip-details", { key: slip.id, slip }),
	);
}

function history({ t }: OddsList, odds: Odds): Child {
	const cell = (name: string, content: Child) =>
		$("kv-col", { role: "cell", header: t(name) }, [content]);
	// The price can serve as a row's key, since priceHistory gives each price only once.
	return [
		$("h4", { class: "section-title" }, [t("history")]),
		$("kv-table", { role: "table", "aria-label": t("history") }, [
			$(
				"header",
				{ role: "row" },
				["odds", "time"].map((name) =>
					$("kv-col", { key: name, role: "columnheader" }, [t(name)]),
				),
			),
			priceHistory(odds).map((past) =>
				$("kv-row", { key: past.odds, role: "row" }, [
					cell("odds", past.odds.toFixed(2)),
					cell("time", past.time?.format("lll")),
				]),
			),
		]),
	];
}

/**
 * The panels are rows of the same table, directly after the outcome they belong to, with the slips
 * before the prices.
 */
const outcome = (list: OddsList, odds: Odds): Child => [
	$(
		"kv-row",
		{ key: odds.id, role: "row" },
		columns.map(([name, title, content]) =>
			$(
				"kv-col",
				{
					key: name,
					class: name,
					role: "cell",
					header: title && list.t(title),
				},
				[content(list, odds)],
			),
		),
	),
	list.show.has(odds.id) && panel("slips", odds, slips(odds)),
	list.history.has(odds.id) && panel("history", odds, history(list, odds)),
];

function block(list: OddsList, book: Book): Child {
	const { isBusy, t } = list;
	// All actions of all books are disabled while one is under way, as the component ignores a
	// second one until the first has ended. The component also tells of failures, so the promise
	// is dropped here.
	const action = (key: string, look: object, press: () => unknown) =>
		$(
			"kv-button",
			{
				key,
				class: "small",
				disabled: isBusy,
				...look,
				"(click)": () => void press(),
			},
			[t(key)],
		);
	// Saving is offered only while a typed price differs from the saved one. A book has either the
	// button to enable it or the one to disable it.
	return $("fieldset", { key: book.id, class: "card" }, [
		$("legend", {}, [
			isChanged(book) &&
				action("save", { success: true }, () => list.save(book)),
			book.disabled
				? action("enable", { success: true }, () => list.toggleBook(book))
				: action("disable", { warning: true }, () => list.toggleBook(book)),
			action("remove", { danger: true }, () => list.removeBook(book)),
		]),
		$("kv-table", { role: "table", "aria-label": t(String(list.game)) }, [
			$(
				"header",
				{ role: "row" },
				columns.map(([name, title]) =>
					$(
						"kv-col",
						{ key: name, class: name, role: title ? "columnheader" : "cell" },
						[title && t(title)],
					),
				),
			),
			book.odds.map((odds) => outcome(list, odds)),
		]),
	]);
}

/**
 * Books of an exchange are loaded with the others but left out here.
 */
export default (list: OddsList) => [
	$("style", {}, [css]),
	strip(list, "tab", tabs, "tabs."),
	strip(list, "game", games),
	show(
		list.list,
		({ books }) =>
			books
				.filter(({ isExchange }) => !isExchange)
				.map((book) => block(list, book)),
		{ waiting: () => $("kv-loader") },
	),
];
