/*
 * Draws the pick'em component from its getters, and hands clicks and events back to its methods,
 * which change the state it is drawn from. Once the rows have loaded, the default export lays out
 * the ticket, with the settings of the chosen mode above the rows, and beside it the summary and
 * the side panels. Nothing is kept here: number, picks, open panel and busy state are read from
 * the game on each draw.
 */
import type { Answer } from "../../lib/model";
import { $, type Child, type VNode } from "../../lib/template";
import type { PickemCollection } from "../../models/pickem-collection";
import type { Tournament } from "../../models/tournament";
import { show, taskFailure } from "../../services/loading/task";
import { deadEnd, isUnknownGame } from "../../services/tournaments/dead-end";
import { boxes } from "./boxes";
import { checklist, nextStep } from "./checklist";
import type { PickemGames } from "./pickem-games";
import { sizes, types } from "./picks";
import css from "./style.css?inline";

const title = ({ t, tournament }: PickemGames): VNode =>
	$("header", {}, [
		$("h2", { class: "title" }, [t("type_pickem")]),
		$("p", { class: "soft" }, [t("select_winner")]),
		tournament?.endTime &&
			$("kv-count-down", { time: tournament.endTime.valueOf() }),
	]);

/**
 * A press goes through selectSystem, which keeps the picks but sets the number anew: 1 when it is
 * to be chosen, or what the picks come to, so that rows of 3, 1 and 2 picks give 6.
 */
const modes = (game: PickemGames): VNode =>
	$("div", { class: "modes" }, [
		$("span", { class: "section-title" }, [game.t("select_method")]),
		$(
			"div",
			{ class: "tabs" },
			game.selectionSystems.map((system) =>
				$(
					"kv-tab",
					{
						key: system,
						class: { active: system === game.system },
						rounded: true,
						"(click)": () => game.selectSystem(system),
					},
					[game.t(system)],
				),
			),
		),
	]);

/**
 * Shared by both modes. The button shows an icon alone, so its text is given as label and title.
 */
const reset = (game: PickemGames): VNode =>
	$(
		"kv-button",
		{
			class: "reset",
			bordered: true,
			"aria-label": game.t("reset_selected"),
			title: game.t("reset_selected"),
			"(click)": () => game.resetPicks(),
		},
		[$("kv-icon", { name: "betslip--del" })],
	);

/** The number of combinations is chosen, and the rows can be filled to fit it. */
const bySystem = (game: PickemGames): Child => [
	$("div", { class: "size" }, [
		$("span", { class: "section-title" }, [game.t("select_type")]),
		$(
			"kv-select",
			{
				noblank: true,
				value: game.type,
				label: game.type,
				"aria-label": game.t("select_type"),
				"(change)": (event) => game.setType(event),
			},
			game.pickTypes.map((size) =>
				$("option", { key: size, value: size }, [size]),
			),
		),
	]),
	$("div", { class: "tools" }, [
		$(
			"kv-button",
			{ primary: true, "(click)": () => game.pickemAutocomplete() },
			[$("kv-icon", { name: "ui--bolt" }), game.t("autocomplete")],
		),
		reset(game),
	]),
];

/** The picks make the number of combinations. */
const freely = (game: PickemGames): Child => [
	$("div", { class: "size" }, [
		$("span", { class: "section-title" }, [game.t("system_title")]),
		$("kv-pickem-system", { points: game.points }, [
			$("span", { slot: "left", class: "fade" }),
			$("span", { slot: "right", class: "fade" }),
		]),
	]),
	$("div", { class: "tools" }, [
		$(
			"ul",
			{ class: "counters" },
			sizes.map((size) =>
				$("li", { key: size }, [
					$("span", { class: "soft" }, [game.t(types[size])]),
					$("b", {}, [game.countSelect[size]]),
					boxes(size),
				]),
			),
		),
		reset(game),
	]),
];

/**
 * Picks go round in a circle: a row gets its list in selected, reports a change with its id and
 * assertions, and manipulatePlayers stores that and draws again. Keys are the collections' ids,
 * while the number shown is the place in the list, from 1. A row that nobody has touched gets an
 * empty list, and one without shares gets no selected-assertions.
 */
function rows(
	game: PickemGames,
	collections: readonly PickemCollection[],
	shares: Record<string, object> = {},
): VNode {
	return $(
		"ol",
		{ class: "rows", inert: game.isBusy },
		collections.map((collection, index) =>
			$("li", { key: collection.id }, [
				$("b", { class: "number soft" }, [index + 1]),
				$("kv-pickem-players-collection", {
					collection,
					selected: game.playersCollection[collection.id] ?? [],
					"selected-assertions":
						shares[collection.id] && JSON.stringify(shares[collection.id]),
					"(manipulate:pickem-player)": (event) =>
						game.manipulatePlayers(event),
				}),
			]),
		),
	);
}

const button = (game: PickemGames): VNode => {
	const { allRowsPicked, countRows, t } = game;
	// With 2 of 3 rows picked the bar reads 2/3. With one pick in each of the three and 4
	// combinations chosen, it says instead that two rows lack a second pick.
	const isFilled = allRowsPicked.length === countRows;
	// As long as some rows are empty, their number says it.
	const obstacle = isFilled && nextStep(game);
	return $("kv-action-bar", {}, [
		obstacle
			? $("div", { key: "obstacle", class: "progress" }, [obstacle])
			: $("div", { key: "rows", class: "progress" }, [
					$("span", {}, [t("picked_rows")]),
					$("b", {}, [`${allRowsPicked.length}/${countRows}`]),
				]),
		$(
			"kv-button",
			{
				slot: "action",
				class: "submit",
				"super-accent": true,
				disabled: !game.canSubmit || game.isBusy,
				loading: game.isBusy,
				"(click)": () => game.submit(),
			},
			[game.money(game.ticketCost, "pickem_games.submit_ticket")],
		),
	]);
};

/**
 * A name here is also the key of the panel's text, its class and the value of openAccordion, so a
 * new panel needs a text of the same name. They are drawn in this order.
 */
const panels: Readonly<
	Record<string, (tournament: Tournament, game: PickemGames) => Child>
> = {
	fixtures: (tournament) =>
		$("kv-fixtures", {
			tournament,
			round: tournament.currentGameweek,
			"disable-select": true,
		}),
	overview: (tournament) =>
		$("kv-dashboard-tournament-info", { tournament, "no-header": true }),
	scoring: ({ sport }) => $("kv-sport-rules-general", { sport }),
};

/**
 * Only the open panel has its content built; the others have an empty body. As openAccordion holds
 * a single name, opening one panel closes the one before.
 */
const sidePanels = (game: PickemGames, tournament: Tournament): VNode =>
	$(
		"div",
		{ class: "panels card" },
		Object.entries(panels).map(([name, content]) =>
			$(
				"kv-accordion",
				{
					key: name,
					class: name,
					"[open]": game.openAccordion === name,
					"(openChanged)": (event) => game.setAccordion(name, event),
				},
				[
					$("div", { class: "head", slot: "header" }, [
						game.t(name),
						$("kv-icon", { class: "arrow", name: "ui--right" }),
					]),
					$("div", { class: "body" }, [
						game.openAccordion === name && content(tournament, game),
					]),
				],
			),
		),
	);

/** What is picked stays as it is while the ticket is on its way. */
const picking = (
	game: PickemGames,
	{ pickemAssertionSelected, pickemCollections = [] }: Answer,
): Child => [
	$("div", { class: ["settings", game.system], inert: game.isBusy }, [
		modes(game),
		game.system === "free" ? freely(game) : bySystem(game),
	]),
	taskFailure(game.fixtures),
	rows(game, pickemCollections, pickemAssertionSelected?.assertions),
];

/**
 * A closed game loses its rows, checklist and button, but keeps the prize pool and the side
 * panels.
 */
export default (game: PickemGames) => {
	const { isClosed, tournament } = game;
	// Comes before show, so that an unknown game gets a page of its own; other failures are left
	// to show.
	if (isUnknownGame(game.rows.failure))
		return [$("style", {}, [css]), deadEnd(game, "no_such_game")];
	return [
		$("style", {}, [css]),
		show(
			game.rows,
			(answer) =>
				tournament && [
					$("section", { class: "ticket card" }, [
						title(game),
						isClosed
							? deadEnd(game, "@tournament.closed")
							: picking(game, answer),
					]),
					$("aside", {}, [
						$("section", { class: "summary card" }, [
							$("h3", { class: "section-title" }, [
								$("kv-icon", { name: "cups--1" }),
								game.t("current_prize_pool"),
								$("b", { class: "figure" }, [game.money(tournament.prizePool)]),
							]),
							!isClosed && [checklist(game), button(game)],
						]),
						sidePanels(game, tournament),
					]),
				],
			{ waiting: () => $("kv-loader") },
		),
	];
};
