/*
 * Draws the lobby from the state of the `Tournaments` component and holds none itself: posters,
 * sports and create buttons on top, the categories below, then the leagues, the list and the side
 * card. Handlers write the user's choice back to the component or call its methods, and a new
 * render shows the result. The list's `load` event is the hinge, since `takeTable` draws from it
 * the leagues for the left pane and the tournament for the card. Each part copes with data that
 * has not come yet.
 */
import { $, type VNode } from "../../lib/template";
import { moduleFailure } from "../../services/loading/load-failure";
import { taskFailure } from "../../services/loading/task";
import screen from "../../services/page/screen";
import { entryLink } from "../../services/tournaments/tournament-links";
import type { TournamentList } from "../tournament-list/tournament-list";
import css from "./style.css?inline";
import type { Tournaments } from "./tournaments";

/**
 * The route is both the key and the address, so the `h2h` button stays the same node when its text
 * changes with the role.
 */
const create = (lobby: Tournaments, route: string, text: string): VNode =>
	$("kv-button", { key: route, accent: true, href: lobby.link(route) }, [
		lobby.t(text),
	]);

/**
 * These are drawn twice, on top through `allButtons` and again beside the categories, so both
 * copies are in the tree at any width.
 */
const usualButtons = (lobby: Tournaments): VNode[] => [
	create(lobby, "create-tournament", "blurb_button"),
	create(lobby, "h2h", lobby.isAdmin ? "blurb_draft" : "blurb_h2h"),
];

function allButtons(lobby: Tournaments): VNode[] {
	const { isAdmin, isTester, whiteLabel } = lobby;
	// Until the viewer's answer is in, both roles and `whiteLabel` are missing, so a tester first
	// sees the usual buttons and the other three join them later. An ordinary user gets none of
	// the three, even where the feature is enabled.
	const hasForecasts =
		(isAdmin || isTester) && whiteLabel?.isFeatureEnabled("predictionGames");
	return [
		...usualButtons(lobby),
		...(hasForecasts
			? [
					create(lobby, "create-predictions", "blurb_predictions"),
					create(lobby, "create-pickem", "blurb_pickem"),
					create(lobby, "create-guess-score", "blurb_guess-score"),
				]
			: []),
		...(isAdmin ? [create(lobby, "create-dreamteam", "blurb_dreamteam")] : []),
	];
}

/**
 * The key is the lobby's own name for a category, such as `adminCreated`. `isTab`, `tabCount` and
 * `setTab` translate it to the server's `admin_created`; a key they can't translate makes `setTab`
 * choose the first category.
 */
const tab = (lobby: Tournaments, key: string): VNode => {
	const count = lobby.tabCount(key);
	// A count that is unknown or 0 gives `false` and so no bubble; without `Boolean` the 0 itself
	// would be handed on as a child.
	const bubble =
		Boolean(count) && $("kv-bubble", { subtle: !screen.isDevice }, [count]);
	return $(
		"kv-tab",
		{
			key,
			class: key,
			active: lobby.isTab(key),
			"(click)": () => lobby.setTab(key),
		},
		[
			$("div", { class: "category" }, [
				$("span", { class: "label" }, [
					screen.isMobile && bubble,
					lobby.t(key),
					!screen.isMobile && bubble,
				]),
				$("span", { class: "blurb" }, [lobby.t(`category_blurbs.${key}`)]),
			]),
		],
	);
};

/**
 * It looks open as long as a filter is in force, even with the selects folded away, while
 * `aria-expanded` speaks of the selects alone.
 */
const filterButton = (lobby: Tournaments): VNode =>
	$(
		"button",
		{
			type: "button",
			class: {
				plain: true,
				filter: true,
				open: lobby.filtersOpen || lobby.hasFiltered,
			},
			"aria-label": lobby.t("status_filter"),
			"aria-expanded": String(lobby.filtersOpen),
			"(click)": () => {
				// This is a plain field and no attribute, hence the explicit render, which also
				// switches `filter-closed` on the list.
				lobby.filtersOpen = !lobby.filtersOpen;
				lobby.render();
			},
		},
		[$("kv-icon", { name: "ui--filtering" })],
	);

/** Its place is kept until the table knows what there is to choose. */
const leagues = (lobby: Tournaments): VNode =>
	$("aside", { class: "leagues" }, [
		lobby.seasons && [
			$("kv-seasons-pane", {
				simple: true,
				"prepend-empty": true,
				"[season]": lobby.season,
				"[seasons]": lobby.seasons,
				sport: lobby.sport,
				tab: lobby.tab,
				context: "tournaments",
				"[customTotal]": lobby.customTotalLeagues,
				"(seasonChanged)": (event) => {
					// Nothing more is needed here: `season` is an attribute, and its change makes
					// the component look up the league's sport and tell the host.
					lobby.season = event.season;
				},
			}),
			filterButton(lobby),
		],
	]);

const list = (lobby: Tournaments) =>
	$("kv-loading", { class: "list", "data-start": "", shaped: true }, [
		$("kv-tournament-list", {
			class: { "filter-closed": !lobby.filtersOpen },
			sport: lobby.sport ?? "football",
			season: lobby.season,
			status: lobby.tournamentSelect ?? "open",
			tab: lobby.tab ?? "admin_created",
			"(load)": (event) => lobby.takeTable(event.target as TournamentList),
			"(select:tournament)": ({ tournament, tournaments }) => {
				// Both are kept, because `satellite` looks up the card's satellite tournament by
				// id among the tournaments of this page.
				lobby.selectTournament = tournament;
				lobby.tournaments = tournaments;
				lobby.render();
			},
			"(preview:tournament)": ({ tournament, tournaments }) =>
				lobby.preview(tournament, tournaments),
			"(filtersChanged)": (event) => lobby.filter(event),
			"(seasonChanged)": ({ season }) => {
				lobby.season = season;
			},
		}),
	]);

/** The shape of the details, until they and a tournament to show are there. */
const expected = $("div", { class: "shape", "aria-hidden": "true" }, [
	...["The tournament's name", "₹1,000", "Starts", "Entry", "Teams"].map(
		(text) => $("span", { key: text, class: "skeleton" }, [text]),
	),
]);

function details(lobby: Tournaments): VNode {
	const { cardObstacle, satellite, selectTournament: tournament } = lobby;
	// The obstacle comes first: after a failed load `isCardHere` is still false, so the next check
	// would show the skeleton for good and no way to try again.
	if (cardObstacle)
		return moduleFailure(lobby, () => lobby.loadCard(), cardObstacle);
	if (!tournament || !lobby.isCardHere) return expected;
	return $("kv-tournament-info-preview", {
		tournament,
		"[satellite]": satellite,
		round: tournament.currentGameweek,
	});
}

/**
 * Both buttons are for admins only and don't exclude each other: joining needs the status
 * `waiting`, editing one of the statuses in `Tournament.statuses`.
 */
const card = (lobby: Tournaments) => {
	const { selectTournament: tournament, t } = lobby;
	return $("aside", { class: { card: true, vacant: !tournament } }, [
		$("header", {}, [
			$("h2", { class: "section-title" }, [t("tournament_info")]),
			tournament &&
				lobby.canJoin &&
				$("kv-button", { accent: true, href: entryLink(tournament) }, [
					t("join"),
				]),
			tournament &&
				lobby.canEdit &&
				$(
					"kv-button",
					{
						primary: true,
						href: lobby.editLink(tournament),
					},
					[t("edit")],
				),
		]),
		$("kv-loading", { shaped: true }, [details(lobby)]),
	]);
};

export default (lobby: Tournaments) => [
	$("style", {}, [css]),
	$("div", { class: "top" }, [
		$("kv-posters", { name: lobby.localName, interval: 3000 }),
		$(
			"kv-sport-selector",
			{
				groupsEnabled: true,
				"[sport]": lobby.sport,
				"[sports]": lobby.tournamentSports,
				"(sportChanged)": ({ sport }) => lobby.setSport(sport),
			},
			[$("div", { class: "create" }, allButtons(lobby))],
		),
		taskFailure([lobby.counts, lobby.who]),
	]),
	$("div", { class: "categories" }, [
		$("kv-tabs", { class: { uncounted: !lobby.tournamentTabs } }, [
			$(
				"i-scroll",
				{ direction: "horizontal" },
				lobby.tabChoices.map((key) => tab(lobby, key)),
			),
		]),
		$("div", { class: "create narrow" }, usualButtons(lobby)),
	]),
	$("div", { class: "main" }, [
		leagues(lobby),
		lobby.hasSport && list(lobby),
		lobby.hasCard && card(lobby),
	]),
];
